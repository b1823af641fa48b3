#include "game/screens/settings/BindingCaps.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BindingCaps) {
    c.Base<Component>().FIELD(bindings).FIELD(ofGamepad).FIELD(cap);
}

void BindingCaps::OnStarted() {
    Show();
    Core::Localization()->LanguageChanged.Add(this, [this](auto&&...) { Show(); });
}

void BindingCaps::Show() {
    for (const Handle<SceneObject>& old : std::exchange(shown, {})) old->Destroy();
    InputDevice device = ofGamepad ? InputDevice::Gamepad : InputDevice::Keyboard;
    for (const std::string& binding : Split(bindings, " ")) {
        for (const std::string& name : Nembrio::UI::KeyHint::AllNamesOf(binding, device)) {
            Handle<SceneObject> made = cap->Create(&Object());
            shown.push_back(made);
            made->SetLayer(Object().Layer(), true);
            made->GetBelow<Nembrio::UI::Label>(true)->SetTextDirectly(name);
        }
    }
}

} // namespace Lotmark
