/*
 * Builds the list of profiles from the configured definitions and searches it by key or by
 * identifier. Initialize replaces the whole list, so before it runs the lookups find nothing.
 */
#include "framework/data/profiles/Profiles.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(ProfileDefinition) {
    c.Base<Described>();
    c.FIELD(key).FIELD(uniqueIdentifier);
}

void Profiles::Initialize(const std::vector<Ref<ProfileDefinition>>& definitions) {
    profiles.assign(definitions.begin(), definitions.end());
    // After this method there is at least one profile; with no definitions,
    // GetProfile("DefaultProfile") finds the one made here.
    if (!profiles.empty()) return;
    Ref<ProfileDefinition> only = Make<ProfileDefinition>();
    only->key = "DefaultProfile";
    profiles.push_back(only);
}

std::vector<std::string> Profiles::GetProfilesKeys() const {
    std::vector<std::string> keys;
    for (const Ref<IProfile>& profile : profiles) keys.push_back(profile->Key());
    return keys;
}

Ref<IProfile> Profiles::GetProfile(std::string_view key) const {
    // A linear search in the order of the definitions, so of two equal keys the earlier wins.
    auto found = std::ranges::find(profiles, key, &IProfile::Key);
    return found == profiles.end() ? nullptr : *found;
}

Ref<IProfile> Profiles::GetProfileByIdentifier(std::string_view identifier) const {
    auto found = std::ranges::find(profiles, identifier, &IProfile::UniqueIdentifier);
    return found == profiles.end() ? nullptr : *found;
}

} // namespace Nembrio::Data
