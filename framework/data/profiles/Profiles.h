#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/config/ExternalUpdates.h"
#include "framework/core/services/IProfile.h"

namespace Nembrio::Data {

// A profile as the configuration gives it.
class ProfileDefinition : public engine::Described, public IProfile, public IKeyedEntry {
    DESCRIBED(ProfileDefinition)

public:
    std::string EntryKey() const override { return key; }
    const std::string& Key() const override { return key; }
    const std::string& UniqueIdentifier() const override { return uniqueIdentifier; }

    std::string key;
    std::string uniqueIdentifier; // stands before its storage keys: never change it
};

// The profiles of the game.
class Profiles {
public:
    // Without definitions there is one profile, whose identifier is empty.
    void Initialize(const std::vector<engine::Ref<ProfileDefinition>>& definitions);

    const std::vector<engine::Ref<IProfile>>& GetProfiles() const { return profiles; }
    std::vector<std::string> GetProfilesKeys() const;
    // The first that fits, or none.
    engine::Ref<IProfile> GetProfile(std::string_view key) const;
    engine::Ref<IProfile> GetProfileByIdentifier(std::string_view identifier) const;

private:
    std::vector<engine::Ref<IProfile>> profiles;
};

} // namespace Nembrio::Data
