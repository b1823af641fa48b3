/*
 * Reads the catalogue of physics profiles when the service is initialised and finds profiles in it
 * by id. The static lookup goes through the running service to the node, which does the search.
 */
#include "game/vehicles/setup/VehicleSettingsProfiles.h"

#include "game/common/catalogues/Catalogue.h"
#include "game/common/catalogues/Item.h"
#include "game/vehicles/setup/VehicleSettingsProfile.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(VehicleSettingsProfilesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(vehicleSettings);
}

DESCRIBE(VehicleSettingsProfiles) {
    c.Base<Nembrio::CoreService>();
}

Ref<VehicleSettingsProfile> VehicleSettingsProfilesConfigNode::GetProfile(std::string_view profileKey) const {
    return Lotmark::FindByID(vehicleSettings, profileKey);
}

void VehicleSettingsProfiles::Initialize() {
    config = Lotmark::ReadCatalogueNode<VehicleSettingsProfilesConfigNode>();
}

Ref<VehicleSettingsProfile> VehicleSettingsProfiles::GetSettingsProfile(std::string_view settingsProfileKey) {
    // Gives null both when no node was read and when the id is unknown, so callers must test the
    // result.
    return Current().config ? Current().config->GetProfile(settingsProfileKey) : nullptr;
}

} // namespace Kordyn
