#include "game/screens/settings/BindingCaps.h"

#include "engine/base/Text.h"
#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BindingCaps) {
    c.Base<Component>().FIELD(bindings).FIELD(ofGamepad).FIELD(cap);
}

void BindingCaps::OnStarted() {
    InputDevice device = ofGamepad ? InputDevice::Gamepad : InputDevice::Keyboard;
    for (const std::string& binding : Split(bindings, " ")) {
        for (const std::string& name : Nembrio::UI::KeyHint::AllNamesOf(binding, device)) {
            Handle<SceneObject> made = cap->Create(&Object());
            made->SetLayer(Object().Layer(), true);
            made->GetBelow<Nembrio::UI::Label>(true)->SetTextDirectly(name);
        }
    }
}

} // namespace Lotmark
