/*
 * Lets the player browse the parts of one kind on the car, buy them and fit one. Open stores the
 * car and the kind and then shows the window, which loads the catalogue entries and the fitted
 * index. Browsing moves only currentPartIndex and previews it; selectedPartIndex follows when a
 * part is selected. On hiding, the car is built again from selectedPartIndex, so a mere preview is
 * undone. DisplayPart refreshes all texts and buttons after each of these steps.
 */
#include "game/garage/customizing/windows/UIPartPanel.h"

#include "engine/reflect/Value.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/AudioCommands.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/kit/MainButton.h"
#include "framework/ui/localization/Label.h"
#include "game/common/Moment.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/widgets/CraftingPartSlot.h"
#include "game/garage/customizing/CarCustomizer.h"
#include "game/garage/customizing/CustomizeConfigNode.h"
#include "game/garage/customizing/windows/ColorPicker.h"
#include "game/garage/customizing/windows/CompatibilePart.h"
#include "game/garage/scene/Glide.h"
#include "game/progression/crates/shelf/MissingPartsCrate.h"

namespace Lotmark::Customization {

using namespace engine;
using Garage::CustomizePartInfo;
using Garage::GarageCarList;
using Nembrio::Audio::AudioCommands;

DESCRIBE(UIPartPanel) {
    c.Base<Nembrio::UI::StandardWindow>().FIELD(icon).FIELD(text).FIELD(partName).FIELD(goldCost);
    c.FIELD(requiredParts).FIELD(requiredPartsParent).FIELD(costSlotTemplate);
    c.FIELD(buyButton).FIELD(selectButton).FIELD(fittedNote).FIELD(buyButtonSprites);
    c.FIELD(activeColor).FIELD(inactiveColor).FIELD(colorPicker).FIELD(craftClip).FIELD(paintSoundKey);
    c.FIELD(missingPartsCrate).METHOD(ChangePart).METHOD(BuyCurrentPart).METHOD(SelectCurrentPart);
}

void UIPartPanel::Initialize() {
    StandardWindow::Initialize();
    // A visit to the store can change what the player owns or can pay, so the prices and buttons
    // are worked out again afterwards.
    GarageCarList::OnStoreExit.Add(this, &UIPartPanel::DisplayPart);
}

void UIPartPanel::Open(Handle<CarCustomizer> car, Handle<CompatibilePart> kind) {
    // Both must be set before Show, because OnWillShow reads them.
    customizer = car;
    part = kind;
    icon->SetSprite(kind->icon);
    Show();
}

// Also when it comes back from beneath another window.
void UIPartPanel::OnWillShow() {
    StandardWindow::OnWillShow();
    Handle<GarageCarList> cars = GarageCarList::Instance();
    if (!customizer || !cars) return;
    cars->SetState(Garage::GarageState::PartCustomization);
    cars->CurrentCar()->MoveCameraToPart(int(part->type), Garage::Glide::usualSpeed);

    CarSettings& settings = *customizer->customCarSettings;
    text->SetText(part->Name());
    // Both start at the fitted mesh. From here on they differ whenever the player looks at another
    // part.
    currentPartIndex = selectedPartIndex = settings.GetPartData(part->type)->MeshIndex();
    availableParts.clear();
    if (const auto& catalogue = Garage::CustomizePartsInfo::Config()) {
        // The catalogue is asked with the type as text, so the names of the PartType values have
        // to match its entries.
        availableParts =
            catalogue->GetAvailableParts(settings.carID, TextOfValue(ClassOf<PartType>(), &part->type));
    }
    colorPicker->Object().SetActive(false);
    if (part->type == PartType::RIMS) ShowRimColorPicker(settings.RimColors);
    DisplayPart();
}

void UIPartPanel::OnWillHide() {
    StandardWindow::OnWillHide();
    // Given up first, so that a colour picked elsewhere no longer paints the rims from here.
    colorChanges = {};
    colorPicker->Hide();
    Handle<GarageCarList> cars = GarageCarList::Instance();
    if (!customizer || !cars) return;

    // Takes back a preview that was not selected. After SelectCurrentPart both indices are equal,
    // and the same call keeps the new part.
    UpdateCar(selectedPartIndex);
    // If the garage has already moved on to another state, that state is left alone.
    if (GarageCarList::State() == Garage::GarageState::PartCustomization)
        cars->SetState(Garage::GarageState::Customize);
    cars->CurrentCar()->ResetCamera(Garage::Glide::usualSpeed);
    cars->CurrentCar()->ResetCameraIndex();
}

// Browsing.

void UIPartPanel::ChangePart(int change) {
    int count = customizer ? int(customizer->customCarSettings->Choices(part->type).size()) : 0;
    if (count == 0) return;
    std::int64_t next = std::int64_t(currentPartIndex) + change;
    // With four choices, 3 + 1 goes to 0 and 0 - 1 goes to 3. A longer step past an end stops at
    // the opposite end too, without counting on: 2 + 5 also gives 0. The sum is taken in 64 bits
    // so that it cannot overflow.
    currentPartIndex = next >= count ? 0 : next < 0 ? count - 1 : int(next);
    DisplayPart();
    UpdateCar(currentPartIndex);
}

void UIPartPanel::UpdateCar(int partIndex) {
    // The car is built from the previewed choice, and the paint comes last because it has to go on
    // the newly built car.
    customizer->customCarSettings->Preview(part->type, partIndex);
    customizer->CreateCar();
    customizer->UpdatePaint();
}

Ref<CustomizePartInfo> UIPartPanel::CurrentPartInfo() const {
    // An index outside the list gives null. DisplayPart then treats the part as neither for sale
    // nor owned, hides both buttons and leaves the name blank.
    bool isListed = currentPartIndex >= 0 && currentPartIndex < std::ssize(availableParts);
    return isListed ? availableParts[currentPartIndex] : nullptr;
}

void UIPartPanel::DisplayPart() {
    if (!customizer) return;
    Ref<CustomizePartInfo> info = CurrentPartInfo();
    std::span<const MeshData> choices = customizer->customCarSettings->Choices(part->type);
    if (info && currentPartIndex < std::ssize(choices))
        partName->SetText(choices[currentPartIndex].DisplayName);
    else
        partName->SetTextDirectly("");

    // Comes before IsBought is read, so that both flags below already reflect what this check may
    // change.
    if (info) info->CheckIfFree();
    bool isForSale = info && !info->IsBought(), isOwned = info && info->IsBought();
    requiredParts->SetActive(isForSale);
    // Has the last word on requiredParts: a part that costs nothing but gold hides it again.
    if (isForSale) ShowCosts(*info);
    if (missingPartsCrate && info)
        missingPartsCrate->SetCrate(*info, {this, &UIPartPanel::DisplayPart}, isOwned || Moment::IsLesson());
    buyButton->Object().SetActive(isForSale);
    // With part 2 fitted and the owned part 3 on show, the select button appears; back at part 2
    // the note takes its place.
    selectButton->Object().SetActive(isOwned && currentPartIndex != selectedPartIndex);
    if (fittedNote) fittedNote->SetActive(isOwned && currentPartIndex == selectedPartIndex);
    for (const Handle<Image>& image : buyButtonSprites)
        image->SetColor(buyButton->IsInteractable() ? activeColor : inactiveColor);

    buyButton->Get<Nembrio::UI::MainButton>()->SetLeading(isForSale && Garage::AreAffordable(info->costs));

    // For sale and owned exclude each other, so at most one of these buttons is on show. The
    // window itself is checked because the store event can also bring us here while it is closed.
    for (const Handle<Nembrio::UI::Button>& button : {buyButton, selectButton}) {
        if (IsEnabled() && button->IsUsable()) button->Select();
    }
}

void UIPartPanel::ShowCosts(const CustomizePartInfo& info) {
    // The slots of the part shown before go at once, and the list is emptied first so that it
    // holds no destroyed ones.
    for (const Handle<SceneObject>& slot : std::exchange(costSlots, {})) slot->DestroyNow();
    goldCost->SetTextDirectly("0");
    for (const Garage::CraftingCost& cost : info.costs) {
        // Gold goes to its own label and every other currency gets a slot: 50 gold and two
        // materials give "50" and two slots. Without a gold cost the label stays at 0.
        if (cost.currencyId == MiscConfigNode::GoldCurrencyName) {
            goldCost->SetContent(int(cost.currencyValue));
        } else {
            costSlots.push_back(costSlotTemplate->Create(requiredPartsParent));
            costSlots.back()->Get<Garage::CraftingPartSlot>()->ShowCraftingCost(cost);
        }
    }
    requiredParts->SetActive(!costSlots.empty());
}

// Buying and fitting.

void UIPartPanel::BuyCurrentPart() {
    Ref<CustomizePartInfo> info = CurrentPartInfo();
    // Buying does not fit the part; that takes SelectCurrentPart. A failed attempt is answered
    // with the ordinary button sound.
    if (info && info->TryBuying()) {
        if (Handle<GarageCarList> cars = GarageCarList::Instance()) cars->PlayCustomizationEffect();
        AudioCommands::Play(craftClip);
    } else {
        AudioCommands::PlayPredefinedButtonSound();
    }
    DisplayPart();
}

void UIPartPanel::SelectCurrentPart() {
    Ref<CustomizePartInfo> info = CurrentPartInfo();
    if (!customizer || !info || !info->IsBought()) return;
    // Has to be set before Hide, since OnWillHide rebuilds the car from this index.
    selectedPartIndex = currentPartIndex;
    customizer->customCarSettings->GetPartData(part->type)->SetMeshIndex(selectedPartIndex);
    Hide();
}

// The colour of the rims.

void UIPartPanel::ShowRimColorPicker(std::vector<Color> colors) {
    colorChanges = {};
    colorPicker->Init(std::move(colors));
    colorPicker->SetSelectedColor(customizer->customCarSettings->RimColor);
    // Subscribed only after the present colour is selected, so that opening the window neither
    // repaints the rims nor plays the sound.
    colorChanges = ColorSlot::ColorChanged.Add({this, &UIPartPanel::PaintRims});
    colorPicker->Object().SetActive(true);
}

void UIPartPanel::PaintRims() {
    // The event comes from the slots of all palettes. A selection outside this one is ignored,
    // because its index would mean a different colour here.
    if (!customizer || !colorPicker->HasSelection()) return;
    customizer->customCarSettings->SetRimColorIndex(ColorSlot::Selected->ColorIndex);
    customizer->UpdatePaint();
    Core::Audio()->Play(paintSoundKey);
}

} // namespace Lotmark::Customization
