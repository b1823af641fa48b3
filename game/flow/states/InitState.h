#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/ui/states/State.h"

namespace Lotmark {

// Says where the game goes once it has set itself up.
class InitializationConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(InitializationConfigNode)

public:
    static constexpr const char* key = "InitializationConfig";
    static engine::Ref<InitializationConfigNode> Config();
    std::string Key() const override { return key; }

    std::string stateAfterInitState;
};

// The first state: it sets the game up behind the loading window.
class InitState final : public Nembrio::States::State {
    DESCRIBED(InitState)

protected:
    void OnCreated() override;
    void OnActivated(const engine::Ref<State>& previousActiveState) override;
};

} // namespace Lotmark
