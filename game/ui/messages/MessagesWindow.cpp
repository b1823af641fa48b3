#include "game/ui/messages/MessagesWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

DESCRIBE(MessagesWindow) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(displayTime);
}

engine::Handle<MessagesWindow> MessagesWindow::Init() {
    auto window = Core::UI()->GetWindow<MessagesWindow>("UIMessages");
    if (window && window->IsHidden()) window->ShowWithoutTransition();
    return window;
}

void MessagesWindow::DisplayMessageForced(std::string_view predefinedMessageKey, const MessageBase& message) {
    engine::Handle<engine::SceneObject> look = Object().Child(predefinedMessageKey);
    look->GetBelow<Nembrio::UI::Label>(true)->SetText(message.TextValue(), message.Params());
    engine::RunningRoutine& showing = displayed[std::string(predefinedMessageKey)];
    showing.Stop();
    showing = Start(ShowForAWhile(look));
}

engine::Routine MessagesWindow::ShowForAWhile(engine::Handle<engine::SceneObject> look) {
    look->SetActive(true);
    co_await engine::RealSeconds(displayTime);
    look->SetActive(false);
}

} // namespace Lotmark
