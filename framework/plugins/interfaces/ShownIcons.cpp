/*
 * Keeps one entry for each Show: after showing "a" twice, one Hide("a") removes the first entry
 * and IsShown stays true.
 */
#include "framework/plugins/interfaces/ShownIcons.h"

namespace Nembrio::Plugins {

void ShownIcons::Show(const std::string& variant) {
    shownVariants.push_back(variant);
    IconsShown.Raise(variant);
}

void ShownIcons::Hide(const std::string& variant) {
    std::string hidden = variant; // it may be the list's own entry
    auto entry = std::ranges::find(shownVariants, hidden);
    if (entry != shownVariants.end()) shownVariants.erase(entry);
    // Raised even when the list held no such entry.
    IconsHidden.Raise(hidden);
}

} // namespace Nembrio::Plugins
