/*
 * Listens to the UI service and drives two effects in opposite directions. No count of open
 * windows is kept, so each show or hide plays them again.
 */
#include "game/ui/spare/BackButtonAndLogoSwitch.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BackButtonAndLogoSwitch) {
    c.Base<Component>().FIELD(logo).FIELD(backButton);
}

void BackButtonAndLogoSwitch::OnStarted() {
    Core::UI()->WindowWillShow.Add(this, [this](const auto&) { OnWindowWillShow(); });
    Core::UI()->WindowWillHide.Add(this, [this](const auto&) { OnWindowWillHide(); });
    // Sets both effects outright, without playing them, so they begin at opposite ends.
    if (logo) logo->SetProgress(1);
    if (backButton) backButton->SetProgress(0);
}

void BackButtonAndLogoSwitch::OnWindowWillShow() {
    // Only this direction asks whether the logo is active.
    if (logo && logo->IsActive()) logo->Play();
    if (backButton) backButton->PlayReverse();
}

void BackButtonAndLogoSwitch::OnWindowWillHide() {
    if (logo) logo->PlayReverse();
    if (backButton) backButton->Play();
}

} // namespace Lotmark
