/*
 * Sells one vehicle at a time through two windows that share the static vehicleType. An opener
 * sets it and picks the window by whether the store calls the item affordable; the window's
 * handlers then read it to fill in price and picture. Each window listens to the store only from
 * its WillShow to its WillHide. A purchase ends the offer with one of two events, and a change of
 * currency can move the offer from the second window to the first.
 */
#include "game/spare/CurrencyMenus.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/store/StoreCommands.h"
#include "framework/ui/windows/Window.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/scene/GarageModule.h"
#include "game/store/DisplayStoreItemCurrencyCost.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CurrencyMenus) {
    c.Base<Component>().FIELD(EnoughCurrencyMenu).FIELD(unlockCarDisplayIAPCurrencyCount);
    c.FIELD(unlockCarCurrencyCondition).FIELD(imagesParent);
    c.FIELD(NotEnoughCurrencyMenu).FIELD(notEnoughCurrencyIAPCurrencyCount);
    c.METHOD(OpenCommon).METHOD(OpenEndScreen).METHOD(CloseAll);
}

void CurrencyMenus::OpenCommon(const std::string& vehicle) {
    Ref<MiscConfigNode> misc = MiscConfigNode::Config();
    // GameplayMenuKey names the window for a player who has enough.
    Open(vehicle, misc->GameplayMenuKey, misc->CommonNotEnoughCurrencyMenuName);
}

void CurrencyMenus::OpenEndScreen(const std::string& vehicle) {
    Ref<MiscConfigNode> misc = MiscConfigNode::Config();
    Open(vehicle, misc->EndScreenEnoughCurrencyMenuName, misc->EndScreenNotEnoughCurrencyMenuName);
}

void CurrencyMenus::Open(const std::string& vehicle, const std::string& enoughKey,
                         const std::string& otherKey) {
    if (!VehiclesInfo::ContainsItem(vehicle)) return;
    // Must come before the check of the price and before Show, as OfferedItemID and the WillShow
    // handlers read it.
    vehicleType = vehicle;
    bool hasEnough = Core::Store()->IsItemAffordable(OfferedItemID());
    if (auto window = Core::UI()->GetWindow(hasEnough ? enoughKey : otherKey)) window->Show();
}

void CurrencyMenus::CloseAll() {
    Ref<MiscConfigNode> misc = MiscConfigNode::Config();
    for (const std::string& key :
         {misc->GameplayMenuKey, misc->CommonNotEnoughCurrencyMenuName, misc->EndScreenEnoughCurrencyMenuName,
          misc->EndScreenNotEnoughCurrencyMenuName}) {
        auto window = Core::UI()->GetWindow(key);
        // Windows already hidden are passed over, so Hide is called just on those that show.
        if (window && !window->IsHidden()) window->Hide();
    }
}

std::string CurrencyMenus::OfferedItemID() {
    return VehiclesInfo::ContainsItem(vehicleType) ? VehiclesInfo::GetVehicleStoreKey(vehicleType) : "";
}

// Asks about the vehicle on offer, not about the item just bought, so a pack that brings the
// vehicle counts too.
bool CurrencyMenus::IsOfferedOwned() {
    return Core::Store()->IsItemPurchased(OfferedItemID());
}

void CurrencyMenus::OnStarted() {
    if (EnoughCurrencyMenu) {
        EnoughCurrencyMenu->WillShow.Add(this, &CurrencyMenus::EnoughMenuWillShow);
        EnoughCurrencyMenu->WillHide.Add(this, &CurrencyMenus::EnoughMenuWillHide);
    }
    if (NotEnoughCurrencyMenu) {
        NotEnoughCurrencyMenu->WillShow.Add(this, &CurrencyMenus::NotEnoughMenuWillShow);
        NotEnoughCurrencyMenu->WillHide.Add(this, &CurrencyMenus::NotEnoughMenuWillHide);
    }
}

void CurrencyMenus::EnoughMenuWillShow() {
    Core::Store()->ItemPurchaseSuccess.Add(this, &CurrencyMenus::OnBoughtWithEnough);
    std::string itemID = OfferedItemID();
    // With no vehicle on offer, the price and the picture stay as they were.
    if (itemID.empty()) return;
    unlockCarCurrencyCondition->itemID = itemID;
    unlockCarDisplayIAPCurrencyCount->SetItemID(itemID);
    // Leaves just the picture named after the vehicle; if there is none, all are hidden.
    for (const auto& picture : imagesParent->Children()) picture->SetActive(picture->Name() == vehicleType);
}

void CurrencyMenus::EnoughMenuWillHide() {
    vehicleType.clear();
    Core::Store()->ItemPurchaseSuccess.Remove(this, &CurrencyMenus::OnBoughtWithEnough);
}

void CurrencyMenus::OnBoughtWithEnough(const std::string& itemID) {
    if (!IsOfferedOwned()) return;
    // Compared before vehicleType is emptied, because OfferedItemID is built from it. Another id
    // than the offered one means that the vehicle came with something else.
    bool cameInPack = itemID != OfferedItemID();
    // Kept in a local, since the window's hide handler clears the shared field.
    std::string vehicle = std::exchange(vehicleType, "");
    EnoughCurrencyMenu->Hide();
    if (cameInPack) return CurrencyPackContainingSpecificGarageVehicleBought.Raise();
    // Outside gameplay the garage turns to the new vehicle before listeners hear of the purchase.
    if (!Moment::isGameplay) Garage::GarageModule::Config()->SetCurrentGarageObjectType(vehicle);
    SpecificGarageVehicleBought.Raise();
}

void CurrencyMenus::NotEnoughMenuWillShow() {
    Core::Store()->CurrencyCountChanged.Add(this, &CurrencyMenus::HandleCurrencyCountChanged);
    Core::Store()->ItemPurchaseSuccess.Add(this, &CurrencyMenus::OnBoughtWithoutEnough);
    if (std::string itemID = OfferedItemID(); !itemID.empty())
        notEnoughCurrencyIAPCurrencyCount->SetItemID(itemID);
}

void CurrencyMenus::NotEnoughMenuWillHide() {
    // A plain close ends the offer. When the other window is about to take over, the vehicle is
    // kept for it, and the mark is reset for the next time.
    if (!std::exchange(isChangingMenus, false)) vehicleType.clear();
    Core::Store()->CurrencyCountChanged.Remove(this, &CurrencyMenus::HandleCurrencyCountChanged);
    Core::Store()->ItemPurchaseSuccess.Remove(this, &CurrencyMenus::OnBoughtWithoutEnough);
}

// The id isn't looked at: any purchase after which the player owns the vehicle closes the offer,
// and it is always reported as a pack.
void CurrencyMenus::OnBoughtWithoutEnough(const std::string&) {
    if (!IsOfferedOwned()) return;
    vehicleType.clear();
    CurrencyPackContainingSpecificGarageVehicleBought.Raise();
    NotEnoughCurrencyMenu->Hide();
}

void CurrencyMenus::HandleCurrencyCountChanged(const std::string&, std::int64_t) {
    // The mark also keeps a further change of currency from starting the move twice.
    if (isChangingMenus || !Core::Store()->IsItemAffordable(OfferedItemID())) return;
    // Set before Hide, whose handler would otherwise clear vehicleType and leave the first window
    // with nothing to offer.
    isChangingMenus = true;
    NotEnoughCurrencyMenu->Hide();
    if (EnoughCurrencyMenu) EnoughCurrencyMenu->Show();
}

} // namespace Lotmark
