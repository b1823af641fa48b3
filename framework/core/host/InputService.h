#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/CoreService.h"
#include "framework/core/services/IInputService.h"

namespace Nembrio::Input {

// The settings of the input service.
class InputConfig : public Config::ConfigNode {
    DESCRIBED(InputConfig)

public:
    static constexpr std::string_view ConfigKey = "inputConfig";
    std::string Key() const override { return std::string(ConfigKey); }

    bool createEventSystem = true; // false: the game brings a dispatcher of its own
};

// Keeps the dispatcher that brings pointers and keys to the windows of all scenes.
class InputService final : public CoreService, public IInputService {
    DESCRIBED(InputService)

public:
    engine::Handle<engine::EventDispatcher> EventSystem() const override { return eventSystem; }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    engine::Handle<engine::EventDispatcher> eventSystem;
};

} // namespace Nembrio::Input
