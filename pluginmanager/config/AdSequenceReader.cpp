/*
 * Turns a sequence text into a queue of Ad entries and hands them out in rotation. LoadAdSequence
 * fills the queue through Append, SortByPriorities puts it in order before a walk, and GetNextAd
 * moves entries from the front to the back until one is below its daily limit. The queued entries
 * share the reader's AdPlacement, which stays the same object through a new load, so impressions
 * go on counting.
 */
#include "pluginmanager/config/AdSequenceReader.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

namespace {

constexpr int mostCopies = 100; // of one entry

// Where an entry stands: forced ones as they were written, then by priority, then all others.
std::pair<int, int> Rank(const SharedAd& ad) {
    int priority = ad->Priority();
    if (priority == Ad::forced) return {Ad::forced, ad->Id()};
    // Entries without a priority tie, and stable_sort leaves them as the rotation put them:
    // "SS;AA#2;BB#1" becomes BB, AA, SS.
    return {priority == Ad::unordered ? std::numeric_limits<int>::max() : priority, 0};
}

} // namespace

void AdSequenceReader::LoadAdSequence(std::string_view text, std::string variant, PMSequenceType newType) {
    queue.clear();
    placement->variant = std::move(variant);
    type = newType;
    for (const std::string& part : Split(text, ";", EmptyParts::Drop)) {
        Texts countAndEntry = Split(part, "-");
        if (countAndEntry.size() > 2) continue;
        // "2-LB" makes two entries, each with its own id and daily count; a count that is no
        // number makes none.
        int count = countAndEntry.size() == 1 ? 1 : ParseInt(countAndEntry.front()).value_or(0);
        for (int i = 0; i < std::min(count, mostCopies); ++i) Append(countAndEntry.back());
    }
    PMLogger::Info([&] {
        return "Sequence " + std::string(text) + " is splitted to " + engine::ToText(Count()) + " parts";
    });
}

void AdSequenceReader::Append(std::string_view entry) {
    SharedAd ad = std::make_shared<Ad>(entry, placement);
    // Forced entries are taken only as a block at the start: in "SS;AA#0" the second one is
    // dropped.
    bool isTooLate = ad->Priority() == Ad::forced && !queue.empty() && queue.back()->Priority() != Ad::forced;
    if (!isTooLate) queue.push_back(std::move(ad));
}

SharedAd AdSequenceReader::GetNextAd() {
    if (queue.empty()) return PeekNextAd();
    for (int tried = 0; tried < Count(); ++tried) {
        std::rotate(queue.begin(), queue.begin() + 1, queue.end());
        if (!queue.back()->LimitReached()) return queue.back();
    }
    return std::make_shared<Ad>("Empty");
}

SharedAd AdSequenceReader::PeekNextAd() const {
    return queue.empty() ? std::make_shared<Ad>("") : queue.front();
}

void AdSequenceReader::SortByPriorities() {
    // Their priority of -2 would otherwise rank them before the forced ones at 0.
    std::erase_if(queue, [](const SharedAd& ad) { return ad->Priority() == Ad::wasForced; });
    std::stable_sort(queue.begin(), queue.end(),
                     [](const SharedAd& a, const SharedAd& b) { return Rank(a) < Rank(b); });
}

std::string AdSequenceReader::ToText() const {
    Texts names;
    for (const SharedAd& ad : queue) names.push_back(ad->Name());
    return Join(names, ";");
}

} // namespace PM
