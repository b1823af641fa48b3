#include "pluginmanager/config/AdSequenceReader.h"

#include "engine/base/Text.h"

namespace PM {

using namespace engine;

void AdSequenceReader::LoadAdSequence(std::string_view, std::string newVariant, PMSequenceType newType) {
    queue.clear();
    variant = std::move(newVariant);
    type = newType;
}

SharedAd AdSequenceReader::GetNextAd() {
    return PeekNextAd();
}

SharedAd AdSequenceReader::PeekNextAd() const {
    return queue.empty() ? std::make_shared<Ad>("") : queue.front();
}

void AdSequenceReader::SortByPriorities() {}

std::string AdSequenceReader::ToText() const {
    Texts names;
    for (const SharedAd& ad : queue) names.push_back(ad->Name());
    return Join(names, ";");
}

const std::set<std::string, std::less<>>& AdSequenceReader::UsedTags() {
    static std::set<std::string, std::less<>> tags;
    return tags;
}

} // namespace PM
