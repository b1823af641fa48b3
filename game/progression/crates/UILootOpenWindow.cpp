/*
 * Credits the contents of opened crates and then shows them, one crate after another. ShowItems
 * puts each crate into a queue and opens the window at the end of a short detour through
 * ShowIfIdle. Once shown, StartShowItems takes the first entry, builds its cards and the stage
 * with the crate, and OnFrame plays the animation until it ends or is skipped. CollectItems then
 * goes on to the next entry or hides the window. Two flags steer this: windowBusy while a crate is
 * on show, skipMode while its animation runs.
 */
#include "game/progression/crates/UILootOpenWindow.h"

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingConfigNode.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"
#include "game/garage/crafting/widgets/CraftingPartSlot.h"
#include "game/garage/crafting/widgets/UIPartIcon.h"
#include "game/progression/crates/CrateStage.h"
#include "game/progression/crates/LootConfigNodes.h"
#include "game/progression/crates/LootHandler.h"
#include "game/store/StoreOfferedItems.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UILootOpenWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(itemsParentTop).FIELD(itemsParentBottom);
    c.FIELD(footer).FIELD(socialCrateTip).FIELD(cargoCrateTip).FIELD(foregroundClick).FIELD(collectButton);
    c.FIELD(crateName).FIELD(renderCratePanel).FIELD(stageTemplate).FIELD(asidePosition).FIELD(asideScale);
    c.FIELD(crateSound).FIELD(soundDelay).FIELD(cardsDelay).FIELD(delayBeforeUnlock);
    c.METHOD(CollectItems).METHOD(SkipAnimation).METHOD(HandleBackButton);
}

namespace {

Ref<Sprite> PictureOfMoney(const std::string& currency) {
    using Shop::StoreOfferedItems;
    if (currency == MiscConfigNode::GoldCurrencyName) return StoreOfferedItems::DefaultGoldImage();
    if (currency == MiscConfigNode::DiamondsCurrencyName) return StoreOfferedItems::DefaultDiamondsImage();
    if (currency == MiscConfigNode::SocialPointsCurrencyName)
        return StoreOfferedItems::DefaultSocialPointsImage();
    return nullptr;
}

void ShowPicture(Garage::UIPartIcon& icon, const std::string& currency) {
    Ref<Garage::CraftingPartTypeConfigNode> parts = Garage::CraftingPartTypeConfigNode::Read();
    Ref<Garage::CraftingPartRarity> rarity = parts->GetRarityOfCurrency(currency);
    // A currency with a part type gets the icon of that part. Otherwise it is looked up as money,
    // and if it is neither, the card keeps the icon of its template.
    if (Ref<Garage::CraftingPartType> type = parts->GetTypeOfCurrency(currency))
        icon.SetIcon(rarity, type, parts->GetAssetPath(*type, rarity));
    else if (Ref<Sprite> picture = PictureOfMoney(currency)) {
        constexpr float wideMargins = 1.7f; // of these pictures, which come from the shop
        icon.upgradeIcon->SetSprite(picture);
        icon.upgradeIcon->Transform().SetLocalScale(Vector3::One() * wideMargins);
    }
}

void ColorCard(const Garage::CraftingPartSlot& slot, const std::string& currency) {
    Ref<Garage::CraftingRarityConfigNode> colors = Garage::CraftingRarityConfigNode::Read();
    Ref<Garage::CraftingPartRarity> rarity = colors->GetRarityOfCurrency(currency);
    slot.backgroundImage->SetColor(rarity ? rarity->rarityColor : colors->GetCurrencyColor(currency));
    // Money has no rarity, so the field behind its amount keeps the colour of the template.
    if (rarity) slot.partsAmountImage->SetColor(rarity->rarityColor);
}

} // namespace

void UILootOpenWindow::ShowItems(const LootItems& items, const std::string& crateID) {
    // The contents are credited and saved before anything is shown. If there is no window, or it
    // closes early, the player still has them.
    LootHandler::AddItemsToPlayer(items);
    Core::Data()->SaveAllImmediately();

    Handle<UILootOpenWindow> window = Core::UI()->GetWindow<UILootOpenWindow>();
    if (!window) return;
    window->collectData.push_back({items, crateID});
    AfterReal(0, {window.Get(),
                  &UILootOpenWindow::ShowIfIdle}); // above what else this frame shows, such as a receipt
}

void UILootOpenWindow::ShowIfIdle() {
    // Several crates opened in one frame each call this. The first call shows the window, the
    // others find it showing or queued, and their entries wait for CollectItems.
    if (collectData.empty() || windowBusy || IsShowing() || IsRegisteredInShowQueue()) return;
    GameplayCommands::HaltForWindow();
    Show();
}

void UILootOpenWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    Clear();
}

void UILootOpenWindow::OnShown() {
    ModalWindow::OnShown();
    // The queue can be empty by now, and StartShowItems takes its first entry without a check.
    collectData.empty() ? Hide() : StartShowItems();
}

void UILootOpenWindow::OnElementEnabled() {
    ModalWindow::OnElementEnabled();
    // SetSkipMode selects a button only while the window is enabled, so the selection is made up
    // for here.
    if (windowBusy) (skipMode ? foregroundClick : collectButton)->Select();
}

void UILootOpenWindow::OnWillHide() {
    ModalWindow::OnWillHide();
    // CollectItems resets windowBusy before it hides the window, so a flag still set here means
    // that the window was closed in some other way.
    if (std::exchange(windowBusy, false)) collectData.clear(); // it was taken away; all is credited already
    skipMode = false;
    if (auto cars = Garage::GarageCarList::Instance())
        cars->ForceRefreshFromStore(); // his means have changed
}

void UILootOpenWindow::OnHidden() {
    Clear();
    ModalWindow::OnHidden();
}

void UILootOpenWindow::Clear() {
    // A sound still waiting for its delay would otherwise play after its crate is gone.
    sounding.Stop();
    for (const Part& card : std::exchange(cards, {})) {
        if (card) card->DestroyNow();
    }
    // The parent is the part that ShowCrate created to hold the stage, so destroying it removes
    // both.
    if (stage) stage->Object().Parent()->DestroyNow();
    if (!renderCratePanel) return;
    renderCratePanel->SetTexture(nullptr);
    renderCratePanel->Object().SetActive(false);
    crateName->Object().SetActive(false);
    footer->SetActive(false);
}

void UILootOpenWindow::StartShowItems() {
    // The entry is moved out first, because pop_front destroys its place in the queue.
    const UILootOpenData shown = std::move(collectData.front());
    collectData.pop_front();
    Clear();
    windowBusy = true;
    cargoCrateTip->SetActive(Contains(shown.crateID, "Cargo"));
    socialCrateTip->SetActive(LootHandler::IsSocial(shown.crateID));
    for (const auto& [item, count] : shown.items) AddCard(item->currency, count);
    ShowCrate(shown.crateID);
    SetSkipMode(true);
    // Puts the crate and the new cards at their starting sizes at once, so they aren't seen at
    // full size before the next frame.
    ShowMoment(elapsed = 0);
    // Without a model there is no stage to watch, so the cards appear at full size and can be
    // collected immediately.
    if (!stage) SkipAnimation();
}

void UILootOpenWindow::AddCard(const std::string& currency, int count) {
    Ref<Template> source = resources.Load<Template>(Garage::CraftingConfigNode::Read()->currencySlotTemplate);
    // The size is read before the card is added: the first two cards go to the top row, all later
    // ones to the bottom.
    Part card = source->Create(cards.size() < 2 ? itemsParentTop : itemsParentBottom);
    card->SetLayer(Object().Layer(), true);
    cards.push_back(card);

    Garage::CraftingPartSlot& slot = *card->Get<Garage::CraftingPartSlot>();
    slot.SetNumberLabel(count);
    ColorCard(slot, currency);
    ShowPicture(*card->GetBelow<Garage::UIPartIcon>(), currency);
    if (auto known = Core::Store()->GetCurrency(currency))
        slot.partsRarityLabel->SetText(known->CurrencyNameLocaleKey());
}

void UILootOpenWindow::ShowCrate(const std::string& crateID) {
    std::string model = LootCrateImagesConfigNode::Read()->Of(crateID).animatedMesh;
    // StartShowItems takes the missing stage as its sign to skip the animation.
    if (model.empty()) return;
    Part place = Core::Scene()->Create("Crate stage"); // which outlasts a change of level
    stage = stageTemplate->Create(place)->Get<CrateStage>();
    stage->Open(model);
    renderCratePanel->SetTexture(stage->Picture());
    renderCratePanel->Object().SetActive(true);
    crateName->SetText(crateID);
    crateName->Object().SetActive(true);
    sounding = AfterReal(soundDelay, {this, [this] { Core::Audio()->Play(crateSound); }});
}

void UILootOpenWindow::OnFrame() {
    if (!skipMode) return;
    // Unscaled time keeps the animation running even when the game's time is slowed or stopped.
    elapsed += Clock::UnscaledFrameTime();
    elapsed < delayBeforeUnlock ? ShowMoment(elapsed) : SkipAnimation();
}

// The crate moves aside, and the cards pop up one after the other in the time that is left.
void UILootOpenWindow::ShowMoment(float seconds) {
    // The whole picture follows from the given second alone and nothing is carried over from
    // earlier frames. That lets SkipAnimation jump to the end with a single call.
    constexpr float moveTime = 0.3f, popTime = 0.3f;
    float aside = SmoothStep(0, 1, (seconds - cardsDelay) / moveTime);
    renderCratePanel->Rect().SetAnchoredPosition(asidePosition * aside);
    renderCratePanel->Transform().SetLocalScale(Vector3::One() * Lerp(1.f, asideScale, aside));

    float first = cardsDelay + moveTime / 2;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // The fraction stays below 1, so with four cards they begin at 0, 1/4, 1/2 and 3/4 of the
        // span, and the last one is done before the animation ends.
        float begin = Lerp(first, delayBeforeUnlock - popTime, float(i) / float(cards.size()));
        float left = 1 - Clamp01((seconds - begin) / popTime);
        // At the start left is 1 and the size 0; at 0.5 the size is 1 - 0.25 * (1.6 - 2.2) = 1.15;
        // at the end it is 1.
        float size = 1 - left * left * (3.2f * left - 2.2f); // a little beyond its own, and back
        cards[i]->Transform().SetLocalScale(Vector3::One() * size);
    }
}

void UILootOpenWindow::SetSkipMode(bool isOn) {
    skipMode = isOn;
    foregroundClick->Object().SetActive(isOn);
    footer->SetActive(!isOn);
    if (IsEnabled()) (isOn ? foregroundClick : collectButton)->Select();
}

void UILootOpenWindow::SkipAnimation() {
    // Both a click and the natural end in OnFrame come here; the check lets only the first take
    // effect.
    if (!skipMode) return;
    SetSkipMode(false);
    ShowMoment(delayBeforeUnlock);
    if (stage) stage->SkipToOpen();
}

void UILootOpenWindow::CollectItems() {
    if (!windowBusy) return;
    // The first press during the animation only ends it; it takes another to collect. Nothing is
    // credited here, since ShowItems has done that.
    if (skipMode) return SkipAnimation();
    LootClaimed.Raise();
    // The window stays open and busy between crates, so a crate queued meanwhile is shown without
    // reopening it.
    if (!collectData.empty()) return StartShowItems();
    windowBusy = false;
    Hide();
}

} // namespace Lotmark
