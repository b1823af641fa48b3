/*
 * Draws the caps for the listed bindings on one kind of device, and draws them again whenever the
 * language changes. Parts works out what to show, and Show replaces the old caps with one new
 * object for each part.
 */
#include "game/screens/settings/BindingCaps.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/kit/KeyCap.h"
#include "framework/ui/kit/KeyHint.h"

namespace Lotmark {

using namespace engine;
using Nembrio::UI::KeyCap;

DESCRIBE(BindingCaps) {
    c.Base<Component>().FIELD(bindings).FIELD(ofGamepad).FIELD(cap);
}

void BindingCaps::OnStarted() {
    Show();
    Core::Localization()->LanguageChanged.Add(this, [this](auto&&...) { Show(); });
}

std::vector<std::string> BindingCaps::Parts() const {
    InputDevice device = ofGamepad ? InputDevice::Gamepad : InputDevice::Keyboard;
    std::vector<std::string> parts;
    for (const std::string& binding : Split(bindings, " ")) {
        std::vector<std::string> own = Nembrio::UI::KeyHint::AllPartsOf(binding, device);
        parts.insert(parts.end(), own.begin(), own.end());
    }
    // Four parts that all begin with "dp" become the single cap anyArm. Three of them, or four
    // with some other part among them, keep a cap each.
    const bool isWholeCross = parts.size() == 4 && std::ranges::all_of(parts, [](const auto& part) {
                                  return part.starts_with("dp");
                              });
    if (isWholeCross) parts = {std::string(KeyCap::anyArm)};
    return parts;
}

void BindingCaps::Show() {
    // The exchange empties the list before the new caps are added, so it never holds handles to
    // destroyed ones.
    for (const Handle<SceneObject>& old : std::exchange(shown, {})) old->Destroy();
    for (const std::string& part : Parts()) {
        Handle<SceneObject> made = cap->Create(&Object());
        shown.push_back(made);
        made->SetLayer(Object().Layer(), true);
        made->GetBelow<KeyCap>(true)->Show(part);
    }
}

} // namespace Lotmark
