/*
 * Starts the game core with the store's windows registered and gives tests shorthands to open the
 * shop, press a tile's price and read the popup that answers. Start has to run before the other
 * helpers, since they reach windows, balances and offers through the running core. Balances and
 * offer settings are written directly, while buying goes through the buttons a player would press.
 */
#pragma once

#include "engine/device/Device.h"
#include "engine/device/SimulatedStore.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/Catalogue.h"
#include "game/store/StoreOfferedItems.h"
#include "game/store/StoreUtils.h"
#include "game/store/offers/StoreOffersConfigNode.h"
#include "game/store/tiles/UIStoreItem.h"
#include "tests/support/player/PlayerTest.h"

namespace Shop {

// The shop's windows on the delivered configuration, without a town behind them.
class ShopTest : public Lotmark::PlayerTest {
protected:
    using enum StorePanelToShow;
    using Outcome = engine::SimulatedStore::Outcome;

    void Start(std::string_view changes = "{}") {
        engine::application.Load();
        StartCoreWith(changes);
        for (auto path : {"Store/UIStoreWindow", "Store/UIStorePurchasePopup", "UI/Windows/UIPopupWindow"})
            Core::UI()->LoadAndRegisterWindow(path);
        player.Step(10);
    }
    void KillAndStart() {
        KillCore();
        Start();
    }
    void Open(StorePanelToShow tab) {
        StoreUtils::ShowShop(tab);
        player.WaitFor("UIStoreWindow");
        player.Wait(0.5);
    }
    void Close() {
        player.Back();
        player.WaitUntil("the shop to close", [] { return Window()->IsHidden(); });
    }

    // Presses the price of the tile at this place.
    void Buy(std::size_t tile) {
        // Names the tile after its place so that the press can find it by path. With too few
        // tiles, at() throws instead of pressing something else.
        Tiles().at(tile)->Object().SetName("Tile" + std::to_string(tile));
        player.Press("Tile" + std::to_string(tile) + "/Buy");
    }
    // Reads the purchase popup, and closes it.
    std::string Answer() {
        player.WaitFor("UIStorePurchasePopup");
        auto popup = Core::UI()->GetWindow<Nembrio::UI::Window>("UIStorePurchasePopup");
        // The message is the popup's second label, and it has to be read before Ok closes the
        // window.
        std::string said(popup->Object().GetAllBelow<Nembrio::UI::Label>().at(1)->UnfittedText());
        player.Press("Ok");
        player.Wait(1);
        // Visible again a second after Ok means that another answer followed, so the failure names
        // the one already read.
        EXPECT_TRUE(popup->IsHidden()) << "a second popup after: " << said;
        return said;
    }

    // Hands out a reference, so a test can overwrite single settings in place.
    static StoreOffersConfigNode& Offered() { return *Lotmark::ReadCatalogueNode<StoreOffersConfigNode>(); }
    static engine::Handle<UIStoreWindow> Window() { return Core::UI()->GetWindow<UIStoreWindow>(); }
    static std::vector<engine::Handle<UIStoreItem>> Tiles() {
        return Window()->Object().GetAllBelow<UIStoreItem>();
    }
    static bool IsSelected(std::size_t tile) {
        auto selected = engine::EventDispatcher::Current()->Selected();
        return selected && selected->IsBelow(Tiles().at(tile)->Object());
    }
    static std::int64_t Balance(std::string_view currency) {
        return Core::Store()->GetCurrencyCount(currency);
    }
    static void SetBalance(std::string_view currency, int count) {
        Core::Store()->SetCurrencyCount(currency, count);
    }
    // Casting to a reference throws if billing is not simulated, so no test goes on with a null
    // store.
    static engine::SimulatedStore& Platform() {
        return dynamic_cast<engine::SimulatedStore&>(engine::Device::Get<engine::Billing>());
    }
};

} // namespace Shop
