/*
 * Lists the flocks found in the scenes and lets a tester change how many birds the chosen one
 * should have. The slider and the buttons all go through SetDesiredCount, which writes to the
 * selected controller and then shows both amounts again. The list is a snapshot that SpawnButtons
 * takes, so later flocks appear only after a refresh.
 */
#include "tools/debug/panels/BirdFlocksDebugPanel.h"

#include "engine/scene/Scene.h"

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(BirdFlocksDebugPanel) {
    c.Base<DebugPanel>();
}

void BirdFlocksDebugPanel::Build(const Form& form) {
    flocksButtons = form.Column("Flocks");
    allFlocksAmount = form.Pair("Birds in all flocks", "0")->valueLabel;
    selectedFlockAmount = form.Slider(
        "Birds", {0, 40, true}, [this] { return float(DesiredCount()); },
        [this](float count) { SetDesiredCount(int(count)); });
    Form buttons = form.Row();
    buttons.Button("Add a bird", [this] { SetDesiredCount(DesiredCount() + 1); });
    buttons.Button("Remove a bird", [this] { SetDesiredCount(DesiredCount() - 1); });
    buttons.Button("Refresh", [this] { SpawnButtons(); });
    // Comes last, because it ends in DisplayAmounts, which writes to the label and slider made
    // above.
    SpawnButtons();
}

void BirdFlocksDebugPanel::SpawnButtons() {
    flocksButtons.Clear();
    flocks = scenes.FindAll<FlockController>();
    if (flocks.empty()) flocksButtons.Label("There are no birds here.");
    for (const Handle<FlockController>& flock : flocks)
        flocksButtons.Button("BirdFlockButton: " + flock->Object().Name(),
                             [this, flock] { SelectFlock(flock); });
    DisplayAmounts();
}

void BirdFlocksDebugPanel::SelectFlock(Handle<FlockController> flock) {
    selectedFlockController = flock;
    DisplayAmounts();
}

void BirdFlocksDebugPanel::SetDesiredCount(int count) {
    // A negative count is dropped, so removing a bird from an empty flock leaves 0.
    if (selectedFlockController && count >= 0) selectedFlockController->desiredCount = count;
    DisplayAmounts();
}

void BirdFlocksDebugPanel::DisplayAmounts() {
    selectedFlockAmount->displayName =
        selectedFlockController ? selectedFlockController->Object().Name() : "No flock is chosen";
    selectedFlockAmount->Refresh();
    int all = 0;
    // The snapshot can hold handles that have since become empty; they count as 0.
    for (const Handle<FlockController>& flock : flocks) all += flock ? flock->desiredCount : 0;
    allFlocksAmount->SetContent(all);
}

} // namespace Lotmark::Performance
