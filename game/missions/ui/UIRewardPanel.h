#pragma once

#include "engine/scene/Component.h"

#include <map>

namespace engine {
class Image;
}

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// What one row of rewards shows.
struct ShownRewards {
    static constexpr const char* noSlots = "noSlots"; // as the crate: there is no room for it

    std::string req = "req"; // what earns it
    bool isRequirementLocalized = false;
    bool isAcquired = false;
    int cash = 0, socialPoints = 0, diamonds = 0;
    std::map<std::string, int> parts; // by their currencies
    std::string crateID;
    int crateAmount = 0;

    void Add(const ShownRewards& other);
};

// An amount of one currency, hidden while there is none.
class UIRewardCurrency final : public engine::Component {
    DESCRIBED(UIRewardCurrency)

public:
    engine::Handle<Nembrio::UI::Label> currencyCount;
    float countingTime = 0;    // seconds in which it counts up, when it appears or grows; 0: at once
    std::string countingSound; // empty: none

    void SetCount(int amount);

    void OnEnabled() override { CountFrom(0); }
    void OnFrame() override;

private:
    void CountFrom(int first);
    void ShowNumber(int number);

    int count = 0, from = 0, shown = 0;
    float fraction = 1; // of the way between them
};

// One row: money, parts, a crate, and what earns them. Anything but the currencies may be missing.
class UIRewardPanel final : public engine::Component {
    DESCRIBED(UIRewardPanel)

public:
    engine::Handle<Nembrio::UI::Label> requirementLabel;
    engine::Handle<UIRewardCurrency> cashPanel, socialPointsPanel, diamondsPanel;
    std::vector<engine::Handle<UIRewardCurrency>> partPanels; // each takes the icon of a kind of part
    engine::Handle<engine::SceneObject> clearPanel;           // it has been earned
    engine::Handle<engine::SceneObject> nothingPanel;         // the row is empty
    engine::Handle<engine::SceneObject> cratePanel, noSlotForCratePanel;
    engine::Handle<engine::Image> crateRewardImage;
    engine::Handle<Nembrio::UI::Label> cratesAmountLabel;
    bool revealCrate = false; // a crate that chance chose shows which it is

    void SetRewards(const ShownRewards& rewards, bool ignoreCrate = false);
    void StartRevealingCrate();

private:
    void ShowParts(const std::map<std::string, int>& parts);
    void ShowCrate(const std::string& crateID, int amount);
    engine::Routine RevealCrate();

    bool isCargo = false;
    bool randomCargoSetted = false;
};

} // namespace Lotmark
