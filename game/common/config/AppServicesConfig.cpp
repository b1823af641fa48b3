/*
 * Describes the settings for outside services and fetches them from the configuration by key; Get
 * asks anew on each call, so Core's configuration must be there.
 */
#include "game/common/config/AppServicesConfig.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AppServicesConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(reminderTitle).FIELD(feedbackAddress).FIELD(pictureAddress);
    c.FIELD(advertAfterMission);
}

Ref<AppServicesConfig> AppServicesConfig::Get() {
    return Core::Config()->GetDeserializedPropertyTree<AppServicesConfig>(configKey);
}

} // namespace Lotmark
