/*
 * Adds controls for the sun's switch, intensity, bounce and shadows. A light that a tester turns
 * off is remembered in the static switchedOff, so it can be found and turned on again, from here
 * or from PerformanceSettingsEditor, which shares FindLight() and the switch.
 */
#include "tools/debug/settings/LightningDebugPanel.h"

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(LightningDebugPanel) {
    c.Base<Component>();
}

Handle<Light> LightningDebugPanel::FindLight() {
    // The remembered light counts only while its object is active; otherwise the current sun is
    // asked for.
    return switchedOff && switchedOff->Object().IsActive() ? switchedOff : Light::Sun();
}

void LightningDebugPanel::AddSwitchAndIntensity(const Form& form, Handle<Light> sun) {
    form.Switch("Sun on", sun->IsEnabled(), [sun](bool isOn) {
        sun->SetEnabled(isOn);
        switchedOff = isOn ? nullptr : sun;
    });
    form.Slider(
        "Intensity", {0, 10}, [sun] { return sun->intensity; },
        [sun](float value) { sun->intensity = value; });
}

void LightningDebugPanel::Init(const Form& form) {
    form.Heading("Light");
    Handle<Light> sun = FindLight();
    if (!sun) return void(form.Label("There is no sun here."));
    AddSwitchAndIntensity(form, sun);
    form.Slider(
        "BounceIntensity", {0, 10}, [sun] { return sun->bounceIntensity; },
        [sun](float value) { sun->bounceIntensity = value; });
    Handle<Dropdown> shadows = form.List("Shadows", {"No shadows", "Hard shadows", "Soft shadows"});
    // Chosen before the handler is added, so showing the present kind does not write to the light.
    // The entries must keep the order of ShadowKind, as the index is cast to it.
    shadows->SetSelectedIndex(int(sun->shadows), false);
    shadows->changed.Add(sun.Get(), [sun](int index) { sun->shadows = ShadowKind(index); });
}

} // namespace Lotmark::Performance
