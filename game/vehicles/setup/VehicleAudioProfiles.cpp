/*
 * Reads the catalogue of audio profiles when the service is initialised, and finds profiles in it
 * by id through the running service.
 */
#include "game/vehicles/setup/VehicleAudioProfiles.h"

#include "game/common/catalogues/Catalogue.h"
#include "game/common/catalogues/Item.h"
#include "game/vehicles/setup/VehicleAudioProfile.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(VehicleAudioProfilesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(audioProfiles);
}

DESCRIBE(VehicleAudioProfiles) {
    c.Base<Nembrio::CoreService>();
}

// Keeps the order of the list and any repeated ids. Every entry is dereferenced, so the list must
// hold no null Ref.
std::vector<std::string> VehicleAudioProfilesConfigNode::GetAudioProfileKeys() const {
    std::vector<std::string> keys;
    for (const Ref<VehicleAudioProfile>& profile : audioProfiles) keys.push_back(profile->id);
    return keys;
}

void VehicleAudioProfiles::Initialize() {
    config = Lotmark::ReadCatalogueNode<VehicleAudioProfilesConfigNode>();
}

Ref<VehicleAudioProfile> VehicleAudioProfiles::GetAudioProfile(std::string_view audioProfileKey) {
    // Null stands for two cases: no node was read, or no profile has this id.
    return Current().config ? Lotmark::FindByID(Current().config->audioProfiles, audioProfileKey) : nullptr;
}

} // namespace Kordyn
