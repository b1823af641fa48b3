#pragma once

#include "game/ui/messages/MessageLabel.h"

namespace Lotmark {

// Draws an UpdatingBase: it follows the text and stays until it is hidden.
class UpdatingMessageLabel final : public MessageLabel {
    DESCRIBED(UpdatingMessageLabel)

protected:
    void ApplyMessage(const engine::Ref<MessageBase>& message) override;
    void DisplayMessage() override;
    void HandleAnimationFinished(const engine::Ref<MessageBase>&) override { following.End(); }

private:
    void MessageTextChanged(const std::string& text) { Text().SetTextDirectly(text); }

    engine::Subscription following;
};

} // namespace Lotmark
