/*
 * Describes the comfort point settings and reads them from the catalogue anew at each call of Get.
 */
#include "game/world/triggers/ComfortPointsConfig.h"

#include "game/common/catalogues/Catalogue.h"

namespace Lotmark {

DESCRIBE(ComfortPointsConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(invulnerabilityTime);
}

engine::Ref<ComfortPointsConfig> ComfortPointsConfig::Get() {
    return ReadCatalogueNode<ComfortPointsConfig>();
}

} // namespace Lotmark
