/*
 * Buys in the shop and checks what a simulated attribution partner is told of it. The shop's
 * fixture supplies the purchase, the partner records its calls, and Told picks the purchases out
 * of them. The tests that expect a report give permission and consent before the shop starts; the
 * last one buys without either.
 */
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "framework/core/services/ILocalizationService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedAttribution.h"
#include "pluginmanager/services/AppsFlyerProvider.h"
#include "tests/app/shop/ShopTest.h"

namespace PM {
namespace {

using namespace engine;

class PurchasesForPartnersTest : public Shop::ShopTest {
protected:
    void BuyDiamonds() {
        Start();
        Open(Diamonds);
        // Set before Buy, since it decides how the platform ends the purchase.
        Platform().outcome = Outcome::Bought;
        Buy(1);
        EXPECT_EQ(Answer(), "Your purchase is complete.");
    }
    // Reads the record without emptying it, so the text can only grow within a test. Two equal
    // results therefore mean that nothing was reported in between.
    static std::string Told() {
        std::string told;
        for (const std::string& call : partners::SimulatedAttribution::Get().calls)
            if (call.starts_with("ValidateAndSendPurchase")) told += call;
        return told;
    }
};

TEST_F(PurchasesForPartnersTest, TheAttributionHearsOfAPurchaseWithItsProof) {
    Surroundings::Permit();
    GiveConsent();
    BuyDiamonds();
    // The purchase may be complete before the provider is initialized; its report must then be
    // kept and sent afterwards.
    RunUntil([] { return AppsFlyerProvider::IsInitialized(); });
    EXPECT_TRUE(Contains(Told(), "ValidateAndSendPurchase drive-store ") &&
                Contains(Told(), "diamonds_500") && Contains(Told(), " 4.99 EUR"))
        << Told();
}

TEST_F(PurchasesForPartnersTest, FreedomFromAdvertsIsBoughtOnceHoweverOftenItIsRestored) {
    Surroundings::Permit();
    GiveConsent();
    Start();
    Open(Diamonds);
    RunUntil([] { return AppsFlyerProvider::IsInitialized(); });
    // English stands last because the answer compared below is in English.
    for (const char* language : {"French", "German", "Polish", "Russian", "Spanish", "English"}) {
        Core::Localization()->SetActiveLanguage(language);
        player.Wait(0.2);
        player.Inspect("UIStoreWindow"); // the foot has room for all
        player.Picture(std::string("partners/shopWithAdverts-") + language);
    }
    Platform().outcome = Outcome::Bought;
    player.Press("RemoveAds");
    EXPECT_EQ(Answer(), "Your purchase is complete.");
    player.Picture("partners/shopWithoutAdverts");
    // Kept as the measure for the restores: a report sent again by either of them would make the
    // later text longer.
    std::string told = Told();
    EXPECT_TRUE(Contains(told, "no_ads")) << told;
    for (int i = 0; i < 2; ++i) {
        player.Press("Restore");
        Answer();
    }
    EXPECT_EQ(Told(), told);
}

TEST_F(PurchasesForPartnersTest, WithoutPartnersNobodyWaitsForIt) {
    BuyDiamonds();
    EXPECT_TRUE(partners::SimulatedPartner::All().empty());
    EXPECT_FALSE(scenes.Find<PluginManager>(true));
    // Permission comes only now, after the purchase. A provider that starts this late must find no
    // earlier purchase waiting to be sent.
    Surroundings::Permit();
    Create()->Add<AppsFlyerProvider>()->Initialize(nullptr, {"", "key"});
    EXPECT_EQ(Told(), "");
}

} // namespace
} // namespace PM
