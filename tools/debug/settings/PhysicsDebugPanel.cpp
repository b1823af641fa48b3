/*
 * Puts the global physics settings under sliders and switches, with a button that brings back the
 * starting values. The controls write straight to physicsSettings, so a change takes hold without
 * a separate step to apply it. After a reset the settings have changed behind the controls' backs,
 * so these are brought up to date: sliders through their getters, switches through the list that
 * pairs each toggle with its setting.
 */
#include "tools/debug/settings/PhysicsDebugPanel.h"

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(PhysicsDebugPanel) {
    c.Base<DebugPanel>();
}

void PhysicsDebugPanel::Build(const Form& form) {
    // Set up once, before any control exists, so that reopening the panel does not replace the
    // starting values with changed ones.
    if (!original) original.emplace();
    form.Button("Reset", [this] { ResetPhysicsSettings(); });
    AddSliders(form);
    // Toggles of an earlier build must not be touched by a later reset.
    switches.clear();
    AddSwitch(form, "Queries hit back faces", physicsSettings.queriesHitBackFaces);
    AddSwitch(form, "Queries hit triggers", physicsSettings.queriesHitTriggers);
    AddSwitch(form, "Steps by itself", physicsSettings.stepsByItself);
    AddSwitch(form, "Synchronises transforms (no effect)", physicsSettings.synchronisesTransforms);
    AddSwitch(form, "Cloth collides (no effect)", physicsSettings.clothCollides);
}

void PhysicsDebugPanel::AddSliders(const Form& form) {
    form.Slider(
        "Bounce threshold", {0, 10}, [] { return physicsSettings.BounceThreshold(); },
        [](float value) { physicsSettings.SetBounceThreshold(value); });
    form.Slider(
        "Sleep threshold", {0, 1}, [] { return physicsSettings.SleepThreshold(); },
        [](float value) { physicsSettings.SetSleepThreshold(value); });
    form.Slider(
        "Solver iterations", {1, 30, true}, [] { return float(physicsSettings.SolverIterations()); },
        [](float value) { physicsSettings.SetSolverIterations(int(value)); });
    form.Slider(
        "Velocity iterations (no effect)", {1, 30, true},
        [] { return float(physicsSettings.velocityIterations); },
        [](float value) { physicsSettings.velocityIterations = int(value); });
    form.Slider(
        "Contact offset (no effect)", {0, 0.1f}, [] { return physicsSettings.contactOffset; },
        [](float value) { physicsSettings.contactOffset = value; });
    form.Slider(
        "Time step", {0.01f, 0.05f}, [] { return physicsSettings.StepTime(); },
        [](float value) { physicsSettings.SetStepTime(value); });
    // One slider per axis, told apart by a pointer to the member of Vector3 that the handlers
    // copy.
    for (auto [name, axis] :
         {std::pair{"Gravity X", &Vector3::x}, {"Gravity Y", &Vector3::y}, {"Gravity Z", &Vector3::z}}) {
        form.Slider(
            name, {-30, 30}, [axis] { return physicsSettings.Gravity().*axis; },
            [axis](float value) {
                // Gravity is set as a whole, so the other two axes are read first and handed back
                // unchanged: (0, -10, 0) with X moved to 5 becomes (5, -10, 0).
                Vector3 gravity = physicsSettings.Gravity();
                gravity.*axis = value;
                physicsSettings.SetGravity(gravity);
            });
    }
}

// Both the handler and the list keep the address of the setting, so it must outlive the panel; the
// fields of the global physicsSettings do, a local variable would not.
void PhysicsDebugPanel::AddSwitch(const Form& form, const std::string& caption, bool& setting) {
    switches.emplace_back(form.Switch(caption, setting, [&setting](bool isOn) { setting = isOn; }), &setting);
}

void PhysicsDebugPanel::ResetPhysicsSettings() {
    if (!original) return;
    // Has to come first, because the two loops below copy the settings into the controls.
    original->Restore();
    for (const Handle<PropertySlider>& slider : Object().GetAllBelow<PropertySlider>()) slider->Refresh();
    for (const auto& [toggle, setting] : switches) toggle->SetIsOn(*setting);
}

} // namespace Lotmark::Performance
