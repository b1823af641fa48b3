/*
 * Small handlers for quitting the application, from a popup's button or a key, and for opening the
 * consent management.
 */
#include "game/services/AppButtons.h"

#include "engine/input/Input.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(QuitPopup) {
    c.Base<Nembrio::UI::ModalWindow>().METHOD(ApplicationQuit);
}
DESCRIBE(QuitOnEscapeOrBack) {
    c.Base<Component>();
}
DESCRIBE(ConsentsButton) {
    c.Base<Component>().METHOD(ShowRodoPanel);
}

void QuitPopup::ApplicationQuit() {
    application.Quit();
}

void QuitOnEscapeOrBack::OnFrame() {
    if (input.WentDown(Key::Escape)) application.Quit();
}

void ConsentsButton::ShowRodoPanel() {
    using namespace Nembrio::Privacy;
    // Without a consent service nothing happens. The call is asynchronous, and its outcome is not
    // waited for here.
    if (auto consents = Core::GetService<IConsentService>()) consents->OpenConsentManagementAsync();
}

} // namespace Lotmark
