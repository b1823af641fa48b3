#include "game/ui/messages/MessagesWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MessagesWindow) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(displayTime);
}

Handle<MessagesWindow> MessagesWindow::Init() {
    auto window = Core::UI()->GetWindow<MessagesWindow>("UIMessages");
    if (window && window->IsHidden()) window->ShowWithoutTransition();
    return window;
}

void MessagesWindow::DisplayMessageForced(std::string_view predefinedMessageKey, const MessageBase& message) {
    Handle<engine::SceneObject> look = Object().Child(predefinedMessageKey);
    look->GetBelow<Nembrio::UI::Label>(true)->SetText(message.TextValue(), message.Params());
    RunningRoutine& showing = displayed[std::string(predefinedMessageKey)];
    showing.Stop();
    showing = Start(ShowForAWhile(look));
}

Routine MessagesWindow::ShowForAWhile(Handle<engine::SceneObject> look) {
    look->SetActive(true);
    co_await RealSeconds(displayTime);
    look->SetActive(false);
}

} // namespace Lotmark
