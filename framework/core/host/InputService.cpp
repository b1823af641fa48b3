#include "framework/core/host/InputService.h"

#include "engine/scene/Scene.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ILoggerConfiguratorService.h"

namespace Nembrio::Input {

using namespace engine;

DESCRIBE(InputConfig) {
    c.Base<Config::ConfigNode>().FIELD(createEventSystem);
}

DESCRIBE(InputService) {
    c.Base<CoreService, IInputService>();
    c.With(RequiredServices{ClassOf<Logging::ILoggerConfiguratorService>()});
}

void InputService::Initialize() {
    if (!Core::Config()->GetDeserializedPropertyTree<InputConfig>(InputConfig::ConfigKey)->createEventSystem)
        return;
    Handle<engine::SceneObject> object = Core::Scene()->Create("Event System");
    object->KeepForGood();
    eventSystem = object->Add<engine::EventDispatcher>();
}

void InputService::Deinitialize() {
    if (eventSystem) eventSystem->Object().DestroyNow(); // the next one may come in this frame
}

} // namespace Nembrio::Input
