#pragma once

#include "game/ui/messages/MessageLabel.h"

namespace Lotmark {

// A label that counts game time and yields to the pause menu and the map. Its message keeps its place
// meanwhile, and starts anew afterwards.
class MessageLabelPausable : public MessageLabel {
    DESCRIBED(MessageLabelPausable)

public:
    virtual void CloseMessage() { StopAnimation(); }

    void OnCreated() override;

protected:
    engine::Routine DisplayingMessage() override;

private:
    void Hide();
    void Show();
};

} // namespace Lotmark
