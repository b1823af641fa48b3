/*
 * Loads, shows and hides the connection windows by key, and tells the player about the connection
 * once he can see the road. Show and Hide both ask IsUp first, so repeated calls do nothing more.
 */
#include "game/multiplayer/windows/ConnectionWindows.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/kit/KeyHint.h"
#include "game/common/Moment.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/LoadingCover.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Multiplayer {

using namespace engine;

namespace {

// The order matters: the state is tested before its members are read, and the messages window has
// to exist because TellOnTheRoad uses it without another check.
bool IsRoadInView() {
    Handle<GameplayState> state = GameplayState::Instance();
    return state && state->Vehicle() && state->messagesWindow && Moment::IsAtWheel() &&
           !Moment::isJointMission && !state->levelLoader->IsLoading() && !LoadingCover::IsUp() &&
           !ConnectionWindows::IsUp(ConnectionWindows::Reconnect);
}

// The texts may name the key that leads back into the room. Who plays by finger has none.
Ref<MessageBase> MessageOf(const std::string& textKey) {
    // Read when the message is about to appear, so the key named fits the device used last by
    // then.
    const InputDevice device = input.LastDevice();
    auto message = Make<MessageBase>();
    if (textKey == "room.unreachable" && device == InputDevice::Finger)
        message->SetText("room.unreachableTouched");
    else
        message->SetText(textKey, {Nembrio::UI::KeyHint::NameOf("Pause", device)});
    return message;
}

} // namespace

void ConnectionWindows::Show(std::string_view key) {
    if (IsUp(key)) return;
    if (!Core::UI()->GetWindow(key)) Core::UI()->LoadAndRegisterWindow("Multiplayer/" + std::string(key));
    Core::UI()->ShowWindow(key);
}

void ConnectionWindows::Hide(std::string_view key) {
    if (IsUp(key)) Core::UI()->HideWindow(key);
}

bool ConnectionWindows::IsUp(std::string_view key) {
    Handle<Nembrio::UI::IWindow> window = Core::UI()->GetWindow(key);
    if (!window) return false;
    bool isLeaving = window->IsHidden() || window->IsHiding() || window->IsRegisteredInHideQueue();
    // A window that is hiding but queued to show again counts as up. Without the second half, Show
    // would queue it twice and Hide would not stop it.
    return !isLeaving || window->IsRegisteredInShowQueue();
}

Routine ConnectionWindows::TellOnTheRoad(std::string textKey) {
    while (!IsRoadInView()) co_await NextFrame();
    GameplayState::Instance()->messagesWindow->DisplayMessageForced("offline", MessageOf(textKey));
}

} // namespace Lotmark::Multiplayer
