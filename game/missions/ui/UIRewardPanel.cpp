/*
 * Draws one row of rewards: amounts that can count up, parts with their icons, and a crate.
 * SetRewards gives each amount to a UIRewardCurrency, which hides itself at zero and otherwise
 * moves towards its number frame by frame. For a crate left to chance, ShowCrate puts up a random
 * picture and remembers its kind; StartRevealingCrate relies on that, so it has to follow
 * SetRewards.
 */
#include "game/missions/ui/UIRewardPanel.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/progression/crates/LootHandler.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIRewardCurrency) {
    c.Base<Component>().FIELD(currencyCount).FIELD(countingTime).FIELD(countingSound);
}

DESCRIBE(UIRewardPanel) {
    c.Base<Component>();
    c.FIELD(requirementLabel).FIELD(cashPanel).FIELD(socialPointsPanel).FIELD(diamondsPanel);
    c.FIELD(partPanels).FIELD(clearPanel).FIELD(nothingPanel).FIELD(cratePanel).FIELD(noSlotForCratePanel);
    c.FIELD(crateRewardImage).FIELD(cratesAmountLabel).FIELD(revealCrate);
}

// Amounts add up, but a crate id that is set in the other replaces this one. The requirement and
// the acquired mark stay as they are.
void ShownRewards::Add(const ShownRewards& other) {
    cash += other.cash;
    socialPoints += other.socialPoints;
    diamonds += other.diamonds;
    for (const auto& [currency, amount] : other.parts) parts[currency] += amount;
    crateAmount += other.crateAmount;
    if (!other.crateID.empty()) crateID = other.crateID;
}

void UIRewardCurrency::SetCount(int amount) {
    // The new count is stored before the object is activated, because OnEnabled starts counting
    // from 0 towards it.
    bool changes = std::exchange(count, amount) != amount;
    bool wasShown = IsActive();
    Object().SetActive(amount > 0);
    if (countingTime <= 0) ShowNumber(amount);
    // A number already on view goes on from where it stands: with 50 shown and 100 set, it counts
    // from 50 instead of 0.
    if (changes && wasShown && amount > 0) CountFrom(shown);
}

void UIRewardCurrency::CountFrom(int first) {
    // Leaves the fraction at 1, so OnFrame returns early and does not divide by a counting time of
    // zero.
    if (countingTime <= 0) return;
    from = first;
    fraction = 0;
    ShowNumber(first);
}

void UIRewardCurrency::OnFrame() {
    if (fraction >= 1) return;
    if (fraction == 0 && !countingSound.empty()) Core::Audio()->Play(countingSound);
    fraction = std::min(fraction + Clock::UnscaledFrameTime() / countingTime, 1.f);
    // From 50 to 100 with a quarter of the time gone gives 50 + int(12.5) = 62. The last step
    // writes the count itself, free of rounding.
    ShowNumber(fraction < 1 ? from + int(float(count - from) * fraction) : count);
}

void UIRewardCurrency::ShowNumber(int number) {
    shown = number;
    currencyCount->SetContent(number);
}

void UIRewardPanel::SetRewards(const ShownRewards& rewards, bool ignoreCrate) {
    if (requirementLabel && rewards.isRequirementLocalized)
        requirementLabel->SetText(rewards.req);
    else if (requirementLabel)
        requirementLabel->SetTextDirectly(rewards.req);
    cashPanel->SetCount(rewards.cash);
    socialPointsPanel->SetCount(rewards.socialPoints);
    diamondsPanel->SetCount(rewards.diamonds);
    ShowParts(rewards.parts);
    if (clearPanel) clearPanel->SetActive(rewards.isAcquired);
    bool hasMoney = rewards.cash > 0 || rewards.socialPoints > 0 || rewards.diamonds > 0;
    // A crate without room still has an id, so such a row does not count as empty.
    if (nothingPanel) nothingPanel->SetActive(!hasMoney && rewards.parts.empty() && rewards.crateID.empty());
    if (!ignoreCrate && crateRewardImage && cratePanel) ShowCrate(rewards.crateID, rewards.crateAmount);
}

// Parts fill the panels in the order of their keys. Panels left over get 0 and hide; parts beyond
// the last panel are not shown.
void UIRewardPanel::ShowParts(const std::map<std::string, int>& parts) {
    auto part = parts.begin();
    for (const Handle<UIRewardCurrency>& panel : partPanels) {
        if (part == parts.end()) {
            panel->SetCount(0);
            continue;
        }
        const auto& [currency, amount] = *part++;
        panel->GetBelow<Image>(true)->SetSprite(Garage::CraftingPartTypeConfigNode::GetIcon(currency));
        panel->SetCount(amount);
    }
}

void UIRewardPanel::ShowCrate(const std::string& crateID, int amount) {
    Ref<Sprite> picture = LootHandler::CrateIcon(crateID);
    // An id with a picture of its own is not left to chance, even if it bears one of these names.
    randomCargoSetted = !picture && (crateID == "Random" || crateID == "Cargo" || crateID == "Social");
    if (randomCargoSetted) {
        isCargo = crateID == "Random" ? Random::Shared().Range(0, 2) == 0 : crateID == "Cargo";
        picture = LootHandler::GetRandomCrateImage(isCargo);
    }
    if (noSlotForCratePanel) noSlotForCratePanel->SetActive(crateID == ShownRewards::noSlots);
    cratePanel->SetActive(bool(picture));
    if (!picture) return;
    crateRewardImage->SetSprite(picture);
    if (cratesAmountLabel) cratesAmountLabel->SetTextDirectly(Format("{0}x", amount));
}

void UIRewardPanel::StartRevealingCrate() {
    // Only a picture that ShowCrate drew at random needs revealing, and only in a row that is on
    // view.
    if (randomCargoSetted && revealCrate && IsActive()) Start(RevealCrate());
}

Routine UIRewardPanel::RevealCrate() {
    co_await Seconds(2);
    // The kind drawn earlier selects the order whose last crate is shown. If that has no picture,
    // the random one stays and the effect still plays.
    Ref<Sprite> picture = LootHandler::CrateIcon(LootHandler::LastOfOrder(isCargo));
    if (picture) crateRewardImage->SetSprite(picture);
    if (auto effect = crateRewardImage->Get<Nembrio::Effects::Effect>()) effect->Play();
}

} // namespace Lotmark
