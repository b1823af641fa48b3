/*
 * Builds groups of controls for currencies, goals, cars and tutorials, whose buttons call the
 * game's own services directly. The panel keeps no amounts or missions itself: after a change to a
 * currency or a daily mission it reads the service again and shows what is there now. The lists
 * hold plain texts, and the selected text is what a handler uses to find the currency, mission,
 * car or tutorial. Cars and tutorials need no members, since their handlers carry the handles they
 * use.
 */
#include "tools/debug/panels/CheatsDebugPanel.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/progression/daily/BaseDailyMission.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/daily/DailyRewards.h"
#include "game/progression/milestones/BaseMilestone.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark::Performance {

using namespace engine;

using Daily = ::DailyMissions::DailyMissions;

DESCRIBE(CheatsDebugPanel) {
    c.Base<DebugPanel>();
}

void CheatsDebugPanel::Build(const Form& form) {
    AddCurrencies(form);
    AddGoals(form);
    AddCars(form);
    AddTutorials(form);
}

void CheatsDebugPanel::AddCurrencies(const Form& form) {
    form.Heading("Currencies");
    currencyList = form.List("Currency", Core::Store()->GetAllCurrencyIDs());
    // Choosing another currency replaces the number in the field, so that Set starts from the
    // amount of the currency now shown.
    currencyList->changed.Add(this, [this](int) { RefreshCurrencyAmount(); });
    Form setting = form.Row(), adding = form.Row(), reducing = form.Row();
    currencyAmount = setting.Field("Amount");
    setting.Button("Set", [this] { SetCurrency(); });
    for (int amount : {100, 1'000, 100'000}) {
        // The amount is captured by value, since the loop variable is gone when the button is
        // pressed. Each amount gives one button in the adding row and one in the reducing row.
        adding.Button(Format("+{0:N0}", amount), [this, amount] { AddCurrency(amount); });
        reducing.Button(Format("-{0:N0}", amount), [this, amount] { ReduceCurrency(amount); });
    }
    // Fills the field for the currency selected at the start, before anything has changed.
    RefreshCurrencyAmount();
}

void CheatsDebugPanel::AddCurrency(int amount) {
    // An empty text means that no currency is selected; the store is then left alone.
    if (!currencyList->SelectedText().empty())
        Core::Store()->AddCurrency(currencyList->SelectedText(), amount);
    RefreshCurrencyAmount();
}

void CheatsDebugPanel::ReduceCurrency(int amount) {
    if (!currencyList->SelectedText().empty())
        Core::Store()->TryReduceCurrency(currencyList->SelectedText(), amount);
    // Reads the amount back rather than subtracting here, so that a reduction the store turns down
    // shows as no change.
    RefreshCurrencyAmount();
}

void CheatsDebugPanel::SetCurrency() {
    // Text that is no number gives no amount and leaves the store as it is; the refresh below then
    // puts the stored amount back in place of what was typed.
    std::optional<int> amount = ParseInt(currencyAmount->Text());
    if (amount && !currencyList->SelectedText().empty())
        Core::Store()->SetCurrencyCount(currencyList->SelectedText(), *amount);
    RefreshCurrencyAmount();
}

void CheatsDebugPanel::RefreshCurrencyAmount() {
    const std::string& currency = currencyList->SelectedText();
    if (!currency.empty()) currencyAmount->SetText(ToText(Core::Store()->GetCurrencyCount(currency)));
}

void CheatsDebugPanel::AddGoals(const Form& form) {
    form.Heading("Daily missions and milestones");
    dailyMissionsList = form.List("Daily mission", {});
    RefreshDailyMissions();
    Form daily = form.Row(), others = form.Row();
    daily.Button("Finish this mission", [this] { ForceCompleteDailyMission(); });
    daily.Button("Draw new missions", [this] { ResetAllDailyMissions(); });
    others.Button("Finish the milestone", &ForceCompleteMilestone);
    others.Button("Offer the daily reward", &::DailyRewards::DailyRewards::DebugPromptDailyRewards);
}

void CheatsDebugPanel::RefreshDailyMissions() {
    // Empties the list first, or each refresh would add the active missions to the old ones. The
    // class name serves as the option, and ForceCompleteDailyMission finds the mission by it.
    dailyMissionsList->ClearOptions();
    for (const auto& mission : Daily::GetActiveMissions())
        dailyMissionsList->AddOption(std::string(mission->GetClass().Name()));
}

void CheatsDebugPanel::ForceCompleteDailyMission() {
    Daily::Missions missions = Daily::GetActiveMissions();
    // Searches the missions active at this moment, not those active when the list was filled. If
    // the chosen one is no longer among them, nothing is finished and the refresh brings the list
    // up to date. Of two missions of the same class, the first is taken.
    auto chosen = std::ranges::find_if(missions, [&](const auto& mission) {
        return mission->GetClass().Name() == dailyMissionsList->SelectedText();
    });
    if (chosen != missions.end()) (*chosen)->ForceFinish();
    RefreshDailyMissions();
}

void CheatsDebugPanel::ResetAllDailyMissions() {
    Daily::DebugStartRandomMissions();
    RefreshDailyMissions();
}

void CheatsDebugPanel::ForceCompleteMilestone() {
    // Between milestones there may be none, and the button then does nothing.
    if (auto milestone = ::Milestones::MilestonesHandler::CurrentMilestone()) milestone->ForceFinishMission();
}

void CheatsDebugPanel::AddCars(const Form& form) {
    using Garage::CarStateManager;
    form.Heading("Cars");
    Handle<Dropdown> cars = form.List("Car", {});
    for (const Ref<VehicleInfo>& car : CarStateManager::Vehicles()) cars->AddOption(car->ID());
    Form buttons = form.Row();
    // Made after the row, so that it stands below the buttons, but before the buttons, whose
    // handlers need its handle.
    Handle<UI::Label> result = form.Label("An upgrade costs nothing, but its price must be at hand.");
    // The handlers hold copies of both handles, because the local variables end with this method
    // while the buttons live on. The car is read at the press, so a later choice in the list
    // counts.
    buttons.Button("Craft", [cars, result] {
        result->SetTextDirectly(CarStateManager::CraftVehicleDebug(cars->SelectedText()) ? "Crafted."
                                                                                         : "Not crafted.");
    });
    buttons.Button("Upgrade", [cars, result] {
        result->SetTextDirectly(CarStateManager::UpgradeVehicleDebug(cars->SelectedText())
                                    ? "Upgraded."
                                    : "Not upgraded: it is at its best, or the price is not at hand.");
    });
}

void CheatsDebugPanel::AddTutorials(const Form& form) {
    form.Heading("Tutorials");
    Handle<Dropdown> tutorials = form.List("Tutorial", TutorialsHandler::GetTutorialNames());
    Form buttons = form.Row();
    Handle<UI::Label> result = form.Label("Once switched off, they stay off until the game ends.");
    buttons.Button("Start", [tutorials, result] {
        // The answer of StartTutorial decides the message, so a refusal is seen at once.
        bool hasStarted = TutorialsHandler::StartTutorial(tutorials->SelectedText(), true);
        result->SetTextDirectly(hasStarted ? "Started." : "This tutorial may not run now.");
    });
    buttons.Button("Switch off", &TutorialsHandler::UserDisableTutorials);
}

} // namespace Lotmark::Performance
