/*
 * Reads the configuration of customising from the catalogue when the service is initialised and
 * keeps it for its users.
 */
#include "game/garage/customizing/CustomizePartRarieties.h"

#include "game/common/catalogues/Catalogue.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CustomizePartRarieties) {
    c.Base<Nembrio::CoreService>();
}

void CustomizePartRarieties::Initialize() {
    config = ReadCatalogueNode<CustomizeConfigNode>();
}

} // namespace Lotmark::Garage
