#pragma once

#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

// Gives the tester money, cars and finished goals.
class CheatsDebugPanel final : public DebugPanel {
    DESCRIBED(CheatsDebugPanel)

public:
    // Of the currency that the list shows.
    void AddCurrency(int amount);
    void ReduceCurrency(int amount); // not by more than he has
    void SetCurrency();              // to the number in the field

    void ForceCompleteDailyMission();
    void ResetAllDailyMissions();
    static void ForceCompleteMilestone();

private:
    void Build(const Form& form) override;
    void AddCurrencies(const Form& form);
    void AddGoals(const Form& form);
    static void AddCars(const Form& form);
    static void AddTutorials(const Form& form);
    void RefreshCurrencyAmount();
    void RefreshDailyMissions();

    engine::Handle<engine::Dropdown> currencyList, dailyMissionsList;
    engine::Handle<UI::InputField> currencyAmount;
};

} // namespace Lotmark::Performance
