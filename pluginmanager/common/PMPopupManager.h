#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Tells how the player has answered popups and prompts.
class PMPopupManager : public engine::Component {
    DESCRIBED(PMPopupManager)

public:
    static engine::Handle<PMPopupManager> Instance(); // the last one made

    engine::Event<const std::string&> NativePopupActionEvent;  // the button's caption; empty when dismissed
    engine::Event<const std::string&> NativePromptAcceptEvent; // what was typed
    engine::Event<> NativePromptCancelEvent;

    void NativePopupAction(const std::string& button);
    void NativePromptAccept(const std::string& text);
    void NativePromptCancel();

    void OnCreated() override;
};

} // namespace PM
