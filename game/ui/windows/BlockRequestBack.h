#pragma once

#include "engine/scene/Component.h"
#include "game/ui/windows/UIBackManager.h"

namespace Lotmark {

// While it is enabled, the back key presses its button.
//
//     <BlockRequestBack buttonToExecuteInstead="Box/Close"/>
class BlockRequestBack : public engine::Component {
    DESCRIBED(BlockRequestBack)

public:
    engine::Handle<Nembrio::UI::Button> buttonToExecuteInstead;
    engine::Handle<Nembrio::UI::Window> buttonToExecuteWindow; // none: the one on this object, if any
    bool performFullSimulation = false;
    Nembrio::Events::Event<> customEvents;

    const engine::Ref<BackRequestData>& RequestData();

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    void RenewRequest(); // from the fields; it keeps its place in the stack

private:
    engine::Ref<BackRequestData> requestData;
};

// A request whose button changes while the game runs.
class BlockRequestBackPublic final : public BlockRequestBack {
    DESCRIBED(BlockRequestBackPublic)

public:
    // With backToDefault, the present button comes back once the component is disabled.
    void ChangeButtonToExecute(engine::Handle<Nembrio::UI::Button> button, bool backToDefault = false);

    void OnDisabled() override;

private:
    std::optional<engine::Handle<Nembrio::UI::Button>> previousButtonCache;
};

} // namespace Lotmark
