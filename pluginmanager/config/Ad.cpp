#include "pluginmanager/config/Ad.h"

#include "pluginmanager/config/AdSequenceReader.h"

namespace PM {

Ad::Ad(std::string_view text, const AdSequenceReader* sequence) : name(text) {
    if (sequence) variant = sequence->Variant();
}

bool Ad::LimitReached() {
    return false;
}

void Ad::AdShowed() {}

void Ad::Clear() {
    name.clear();
}

} // namespace PM
