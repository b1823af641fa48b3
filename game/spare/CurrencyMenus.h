#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::Store {
class BuyItemForCurrencyParam;
}

namespace Nembrio::UI {
class Window;
}

namespace Shop {
class DisplayStoreItemCurrencyCost;
}

namespace Lotmark {

// Offers a vehicle in one of two windows: one for a player who can afford it, and one for a player who can't.
// The second gives way to the first when he has the money.
class CurrencyMenus final : public engine::Component {
    DESCRIBED(CurrencyMenus)

public:
    inline static engine::Event<> SpecificGarageVehicleBought;
    inline static engine::Event<> CurrencyPackContainingSpecificGarageVehicleBought;

    // The windows are named by the MiscConfigNode. An unknown vehicle opens none.
    static void OpenCommon(const std::string& vehicle);
    static void OpenEndScreen(const std::string& vehicle);
    static void CloseAll();

    engine::Handle<Nembrio::UI::Window> EnoughCurrencyMenu;
    engine::Handle<Shop::DisplayStoreItemCurrencyCost> unlockCarDisplayIAPCurrencyCount;
    engine::Handle<Nembrio::Store::BuyItemForCurrencyParam> unlockCarCurrencyCondition;
    engine::Handle<engine::SceneObject> imagesParent; // a child for each vehicle, named by its id

    engine::Handle<Nembrio::UI::Window> NotEnoughCurrencyMenu;
    engine::Handle<Shop::DisplayStoreItemCurrencyCost> notEnoughCurrencyIAPCurrencyCount;

    void OnStarted() override;
    void OnDestroyed() override { vehicleType.clear(); }

private:
    static void Open(const std::string& vehicle, const std::string& enoughKey, const std::string& otherKey);
    static std::string OfferedItemID(); // empty while no known vehicle is on offer
    static bool IsOfferedOwned();

    void EnoughMenuWillShow();
    void EnoughMenuWillHide();
    void OnBoughtWithEnough(const std::string& itemID);
    void NotEnoughMenuWillShow();
    void NotEnoughMenuWillHide();
    void OnBoughtWithoutEnough(const std::string& itemID);
    void HandleCurrencyCountChanged(const std::string& currencyID, std::int64_t count);

    inline static std::string vehicleType; // from an opener until a window hides

    bool isChangingMenus = false;
};

} // namespace Lotmark
