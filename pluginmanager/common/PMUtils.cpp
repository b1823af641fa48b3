#include "pluginmanager/common/PMUtils.h"

namespace PM {

using namespace engine;

void PMUtils::KestroveSetDate(std::string_view, DateTime) {}

DateTime PMUtils::KestroveGetDate(std::string_view, DateTime otherwise) {
    return otherwise;
}

int PMUtils::GetPixelWidth(float) {
    return 0;
}

int PMUtils::GetPixelHeight(float) {
    return 0;
}

Rect PMUtils::MakeRect(float, float, float, float) {
    return {};
}

std::string PMUtils::ChangeLinkPrefixes(std::string text) {
    return text;
}

} // namespace PM
