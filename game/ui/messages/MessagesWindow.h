#pragma once

#include "framework/ui/windows/HudWindow.h"
#include "game/ui/messages/MessageBase.h"

namespace Lotmark {

// Shows short messages over the game. Each child is the look and place of one kind of message, by its name.
class MessagesWindow : public Nembrio::UI::HudWindow {
    DESCRIBED(MessagesWindow)

public:
    static engine::Handle<MessagesWindow> Init(); // the one of the loaded scenes, shown; none without one

    float displayTime = 1.5f; // seconds

    // In place of the message of that kind that still shows.
    void DisplayMessageForced(std::string_view predefinedMessageKey, const MessageBase& message);

private:
    engine::Routine ShowForAWhile(engine::Handle<engine::SceneObject> look);

    std::map<std::string, engine::RunningRoutine, std::less<>> displayed;
};

} // namespace Lotmark
