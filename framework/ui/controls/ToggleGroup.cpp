/*
 * Keeps the registered toggles and, when one reports that it is on, switches the others off
 * through Toggle::Set. That call asks back whether any toggle is on, so the reporting one must
 * have stored its new value before it calls NotifyToggleOn.
 */
#include "framework/ui/controls/ToggleGroup.h"

#include "framework/ui/controls/Toggle.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

bool IsOn(const Handle<Toggle>& toggle) {
    return toggle && toggle->IsOn();
}

} // namespace

DESCRIBE(ToggleGroup) {
    c.Base<UiComponent>();
    c.FIELD(allowSwitchOff);
    c.METHOD(SetAllTogglesOff);
}

bool ToggleGroup::Has(const Handle<Toggle>& toggle) const {
    return toggle && std::ranges::find(toggles, toggle) != toggles.end();
}

void ToggleGroup::RegisterToggle(Handle<Toggle> toggle) {
    if (!Has(toggle)) toggles.push_back(toggle);
}

void ToggleGroup::UnregisterToggle(Handle<Toggle> toggle) {
    std::erase(toggles, toggle);
}

void ToggleGroup::NotifyToggleOn(Handle<Toggle> toggle) {
    // A handle that is none counts as a stranger too.
    if (!Has(toggle)) {
        throw std::invalid_argument("Toggle " + (toggle ? toggle->Object().Name() : "") +
                                    " is not part of ToggleGroup " + Object().Name());
    }
    SwitchOffAllBut(toggle);
}

bool ToggleGroup::AnyTogglesOn() const {
    return std::ranges::any_of(toggles, IsOn);
}

std::vector<Handle<Toggle>> ToggleGroup::ActiveToggles() const {
    std::vector<Handle<Toggle>> found;
    std::ranges::copy_if(toggles, std::back_inserter(found), IsOn);
    return found;
}

void ToggleGroup::SetAllTogglesOff() {
    // Without this permission the last toggle would put itself back on, so it is lent for the loop
    // and then restored.
    bool allowed = std::exchange(allowSwitchOff, true);
    SwitchOffAllBut(nullptr);
    allowSwitchOff = allowed;
}

// Handlers may make toggles join and leave meanwhile.
void ToggleGroup::SwitchOffAllBut(Handle<Toggle> spared) {
    // The copy keeps the loop valid while `toggles` changes, and Has passes over those that have
    // left since.
    for (const Handle<Toggle>& toggle : std::vector(toggles)) {
        if (toggle != spared && Has(toggle)) toggle->Set(false);
    }
}

} // namespace Nembrio::UI
