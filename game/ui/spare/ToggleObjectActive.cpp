/*
 * Flips an object and, through a handle that all such switches share, turns off the one used
 * before.
 */
#include "game/ui/spare/ToggleObjectActive.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ToggleObjectActive) {
    c.Base<Component>().FIELD(toToggle).FIELD(isOn).METHOD(Toggle);
}

void ToggleObjectActive::Toggle() {
    Set(!isOn);
    if (lastToggled && lastToggled.Get() != this && lastToggled->isOn) lastToggled->Set(false);
    lastToggled = this;
}

void ToggleObjectActive::Set(bool on) {
    // Leaves lastToggled alone, so a switch that merely starts on does not count as used.
    isOn = on;
    toToggle->SetActive(on);
}

} // namespace Lotmark
