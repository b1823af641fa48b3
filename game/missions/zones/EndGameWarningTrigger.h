#pragma once

#include "game/world/triggers/VehicleActionTrigger.h"

namespace Lotmark {

class MessageBase;
class MessagesWindow;

// Lies around an EndGameTrigger, and warns who comes close.
class EndGameWarningTrigger final : public VehicleActionTrigger {
    DESCRIBED(EndGameWarningTrigger)

public:
    std::string levelEndZoneWarningLocaleKey;

    void OnDestroyed() override;

private:
    void VehicleEnteredTrigger() override;

    engine::Handle<MessagesWindow> window;
    engine::Ref<MessageBase> warning; // the last one shown
};

} // namespace Lotmark
