#pragma once

#include "game/ui/messages/MessageBase.h"
#include "game/ui/messages/MessageLabel.h"

namespace Milestones {

class MilestoneMessageBase final : public Lotmark::MessageBase {};

// Shows a notice of a milestone over the game, in words of its own.
class MilestoneMessage final : public Lotmark::MessageLabel {
    DESCRIBED(MilestoneMessage)

public:
    engine::Handle<Nembrio::UI::Label> button;
    std::string messageText, buttonText; // keys

protected:
    void ApplyMessage(const engine::Ref<Lotmark::MessageBase>& message) override;
};

} // namespace Milestones
