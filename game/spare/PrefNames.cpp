/*
 * Searches the configured lists for elements that contain given text and returns them as
 * "list.element". Both lookups walk the lists in their configured order: one stops at the first
 * hit, the other ranks elements by how many keywords they contain.
 */
#include "game/spare/PrefNames.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"

namespace Prefs {

using namespace engine;

DESCRIBE(PrefList) {
    c.FIELD(key).FIELD(elements);
}
DESCRIBE(PrefNamesConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(elements).FIELD(useShortName);
}

namespace {

// Returns a copy, so a caller's loop doesn't depend on the config node staying alive.
std::vector<PrefList> PrefLists() {
    return Core::Config()->GetDeserializedPropertyTree<PrefNamesConfig>(PrefNamesConfig::configKey)->elements;
}

bool Mentions(const std::string& element, const std::string& part) {
    return FindIgnoringCase(element, part) != std::string::npos;
}

} // namespace

std::string PrefNames::TryGetValue(const std::string& key) {
    for (const PrefList& list : PrefLists()) {
        for (const std::string& element : list.elements) {
            if (Mentions(element, key)) return list.key + "." + element;
        }
    }
    return "";
}

// Elements with one hit pile up, newest first, until one has two or more. From then on only the
// front entry is replaced, also on a tie. Leaving out list names, keywords "a" and "b" over the
// elements "a", "b", "ab", "ba" give "ba", "b", "a".
std::vector<std::string> PrefNames::TryGetValues(const std::vector<std::string>& keywords) {
    std::vector<std::string> found;
    std::ptrdiff_t best = 1;
    for (const PrefList& list : PrefLists()) {
        for (const std::string& element : list.elements) {
            auto count = std::ranges::count_if(
                keywords, [&](const std::string& keyword) { return Mentions(element, keyword); });
            if (count < best) continue;
            if (best > 1) found.erase(found.begin()); // it takes the place of the best so far
            found.insert(found.begin(), list.key + "." + element);
            best = count;
        }
    }
    if (!found.empty()) Nembrio::Log::InfoFormat("<color=orange>BEST MATCH: {0}</color>", found.front());
    return found;
}

} // namespace Prefs
