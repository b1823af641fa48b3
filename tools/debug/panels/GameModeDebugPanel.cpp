/*
 * Shows the cars, missions and garages of a game mode, and can save the mode, apply it or test the
 * vehicle catalogue against it. DisplayScenario sets currentScenario, on which the three actions
 * work; without one they do nothing. The saved mode is separate from the shown one, so
 * ShowSavedMode reads it again after a save or an apply.
 */
#include "tools/debug/panels/GameModeDebugPanel.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/crafting/CraftingCarsInfo.h"
#include "game/garage/scene/GaragesInfo.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/scenarios/GameModes.h"

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(GameModeDebugPanel) {
    c.Base<DebugPanel>();
}

void GameModeDebugPanel::Build(const Form& form) {
    auto scenarios = MiscConfigNode::Config()->appScenarios;
    form.Grid(int(scenarios.size()), 3, [&](const Form& row, int i) {
        // A copy of the id, which the button's handler keeps after the loop and the list are gone.
        std::string mode = scenarios[std::size_t(i)]->id;
        row.Button(mode, [this, mode] { DisplayScenario(mode); });
    });
    propertyValueLabel = form.Pair("Saved mode", "")->valueLabel;
    shownLabel = form.Pair("Shown mode", "")->valueLabel;
    testLabel = form.Pair("Passed tests", "-")->valueLabel;
    Form actions = form.Row();
    actions.Button("Save", [this] { SaveAppScenario(); });
    actions.Button("Apply", [this] { SetAppScenario(); });
    actions.Button("Test", [this] { VehiclesTest(); });
    contents = form.Columns();
    ShowSavedMode();
    // A mode already shown is kept when the panel is built again; otherwise the saved one comes
    // first.
    Ref<AppScenario> first = currentScenario ? currentScenario : MiscConfigNode::PropertyScenario();
    DisplayScenario(first ? first->id : "");
}

void GameModeDebugPanel::ShowSavedMode() {
    Ref<AppScenario> saved = MiscConfigNode::PropertyScenario();
    propertyValueLabel->SetTextDirectly(saved ? saved->id : "-");
}

void GameModeDebugPanel::DisplayScenario(const std::string& scenarioId) {
    currentScenario = MiscConfigNode::GetAppScenario(scenarioId);
    shownLabel->SetTextDirectly(currentScenario ? scenarioId : "-");
    // Clears before the check below, so that the columns of the former mode don't stay when no
    // mode is found.
    contents.Clear();
    if (!currentScenario) return;
    auto addColumn = [&](const std::string& heading, const std::vector<std::string>& ids) {
        Form column = contents.Share(heading);
        column.Heading(heading);
        for (const std::string& entry : ids) column.Label(entry);
    };
    std::vector<std::string> missions;
    for (const Ref<LotmarkMission>& mission : GameModes::GetAvailableMissions(*currentScenario)) {
        // The list may hold empty references, which have no identifier to show.
        if (mission) missions.push_back(mission->Identifier());
    }
    addColumn("Cars", currentScenario->availableVehicles);
    addColumn("Missions", missions);
    addColumn("Garages", Garage::GaragesInfo::GetAvailableGaragesStrings(*currentScenario));
}

void GameModeDebugPanel::SaveAppScenario() {
    if (!currentScenario) return;
    MiscConfigNode::SetPropertyScenario(*currentScenario);
    ShowSavedMode();
}

void GameModeDebugPanel::SetAppScenario() {
    if (!currentScenario) return;
    GameModes::InitGameMode(currentScenario);
    ShowSavedMode();
    // Tests after the mode has been applied, because the counts are compared with the cars of that
    // mode.
    VehiclesTest();
}

bool GameModeDebugPanel::VehiclesTest() {
    if (!currentScenario) return false;
    auto node = Core::Config()->GetDeserializedPropertyTree<VehiclesInfoConfigNode>(
        std::string(VehiclesInfoConfigNode::configKey));
    // Five ways to count the vehicles, each expected to equal the number of cars in the shown
    // mode. Only the numbers are compared, so a wrong car in place of a right one goes unnoticed.
    const std::pair<const char*, std::size_t> counts[] = {
        {"VehiclesInfo.GetAllIDs: ", VehiclesInfo::GetAllIDs().size()},
        {"VehiclesInfo.GetAllItems: ", VehiclesInfo::GetAllItems().size()},
        {"VehiclesInfoConfigNode.GetStrings: ", VehiclesInfoConfigNode::GetStrings().size()},
        {"vehiclesInfoConfigNode.GetItems: ",
         Garage::CraftingCarsInfo::CrossCheckWithCrafting(node->items).size()},
        {"vehiclesInfoConfigNode.items: ", node->items.size()}};
    std::size_t expected = currentScenario->availableVehicles.size(), passed = 0;
    for (const auto& [name, count] : counts) {
        Nembrio::Log::Warning(Format("{0}{1}/{2}", name, expected, count));
        // The comparison adds 1 or 0. For a mode with 12 cars, counts of 12, 12, 12, 11 and 12
        // give "4/5", and the method returns false.
        passed += count == expected;
    }
    std::string result = Format("{0}/{1}", passed, std::size(counts));
    Nembrio::Log::Info("Passed tests: " + result);
    testLabel->SetTextDirectly(result);
    return passed == std::size(counts);
}

} // namespace Lotmark::Performance
