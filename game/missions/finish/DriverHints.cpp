/*
 * Turns hints into messages for MessagesWindow under a kind, which later names the message to
 * hide. Remind leaves it to the window's intervals whether its text shows, while Tell, AskToStop
 * and LetGo force theirs through. Without the UI or the window nothing is shown.
 */
#include "game/missions/finish/DriverHints.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/common/Moment.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/cameras/EndGameAnimation.h"

namespace Lotmark::DriverHints {

using namespace engine;

namespace {

Handle<MessagesWindow> Messages() {
    return Core::UI() ? Core::UI()->GetWindow<MessagesWindow>(MessagesWindow::defaultWindowKey) : nullptr;
}

Ref<MessageBase> Saying(std::string textKey, MessageBase::Strings textParams = {}) {
    auto message = Make<MessageBase>();
    message->SetText(std::move(textKey), std::move(textParams));
    return message;
}

} // namespace

void Remind(std::string_view kind, std::string textKey, std::vector<std::string> textParams) {
    if (OrbitingFollowCamera::EndGameAnimation::IsAnyPlaying()) return; // he reads how it ended
    const bool corrects = kind != "default";
    if (corrects && !Moment::PlayerDrives()) return;
    // Raised before the window is looked up, so listeners hear it without one, and before the text
    // is moved away below.
    if (corrects) Corrected.Raise(textKey, textParams);
    Handle<MessagesWindow> messages = Messages();
    if (!messages) return;
    Ref<MessageBase> message = Saying(std::move(textKey), std::move(textParams));
    message->priority = 1; // behind a hint of the road it would come when it is no longer true
    messages->DisplayMessageInIntervals(kind, message);
}

// Forced, since one that waited its turn would come when it is no longer true.
void Tell(std::string textKey) {
    if (auto messages = Messages()) messages->DisplayMessageForced("default", Saying(std::move(textKey)));
}

void AskToStop() {
    Tell("route.stopVehicle");
    // The counter has a kind of its own, so hiding it leaves the text.
    if (auto messages = Messages()) messages->DisplayMessageForced("counter", Make<UpdatingBase>());
}

void LetGo() {
    // The text to stop needs no hiding: the next one is forced into the same kind.
    HideCounter();
    Tell("route.youCanGo");
}

void HideHint() {
    if (auto messages = Messages()) messages->HideMessage("default");
}

void HideCounter() {
    if (auto messages = Messages()) messages->HideMessage("counter");
}

void SetWindowShown(std::string_view windowKey, bool shown) {
    Handle<Nembrio::UI::IWindow> window = Core::UI() ? Core::UI()->GetWindow(windowKey) : nullptr;
    // A window that is still opening counts as shown, so a call at each step doesn't open it
    // again.
    if (!window || shown == (window->IsVisible() || window->IsShowing())) return;
    shown ? window->Show() : window->Hide();
}

} // namespace Lotmark::DriverHints
