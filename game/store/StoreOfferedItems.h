#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/services/RunningService.h"
#include "game/store/offers/OfferedItem.h"

#include <map>
#include <set>

namespace Nembrio {
template <class T>
class SmartProperty;
}

namespace Lotmark {
class LootItem;
}

namespace Shop {

class StoreOffersConfigNode;

// What the shop has on offer. Parts and gifts are saved copies of the configured ones, and are renewed when
// somebody asks for them after a change hour or on a new day, by the server's clock.
class StoreOfferedItems final : public Nembrio::RunningService<StoreOfferedItems> {
    DESCRIBED(StoreOfferedItems)

public:
    using Offers = std::vector<engine::Ref<OfferedItem>>;
    using Parts = std::vector<engine::Ref<OfferedPart>>;

    // An offer that could not be handed over whole is left out.
    static Offers GetDiamondsOffers();
    static Offers GetGoldOffers();
    static Offers GetSpecialOffers();
    static Offers GetCratesOffers();
    static Offers GetPartsOffers();
    static Offers GetFreeItemsOffers();

    // Lowers the limit, and saves it together with what the player has paid and got in this frame.
    static void CountTaken(OfferedItem& offer);

    static std::vector<int> GetChangeHours(); // ascending
    static engine::DateTime CurrentTime();
    static bool IsTimeToChangePartsOffer(); // if so, they have been renewed
    static void HandleTimerStateChanged(engine::DateTime time);
    static void ResetPartsOffer();
    static void ResetFreeItemsOffer();
    // A copy, with its full limit, of a part that has not been drawn yet; none when all have been.
    static engine::Ref<OfferedPart> GetNewOfferedPartAsAvailable(const Parts& parts);

    // Draws rarity, amount and part. Where the chances leave a gap, the reward keeps its rarity and amount.
    static void GetFreePart(Lotmark::LootItem& reward);

    // The badge "ShopFreeItems" and that of the free tab count the gifts that are left.
    static int UpdateFreeItemsIndicator();
    static void ClearFreeItemsIndicator() { IndicateFreeItems(0); }

    // Each is loaded once. None when the path is empty or leads nowhere.
    static engine::Ref<engine::Sprite> Picture(const std::string& path);
    static engine::Ref<engine::Sprite> DefaultDiamondsImage();
    static engine::Ref<engine::Sprite> DefaultGoldImage();
    static engine::Ref<engine::Sprite> DefaultSocialPointsImage();
    static engine::Ref<engine::Sprite> DefaultPartImage();
    static engine::Ref<engine::Sprite> DefaultCrateImage();

    static void ReportOnce(const std::string& fault); // of the configuration, as an error

protected:
    void Initialize() override;
    void Deinitialize() override { following.clear(); }

private:
    template <class T>
    using Saved = engine::Ref<Nembrio::SmartProperty<T>>;

    static void IndicateFreeItems(int count);
    bool IsRenewalDue(engine::DateTime now) const;
    void FitToClock(engine::DateTime now);
    void NoteRenewal(engine::DateTime time);

    engine::Ref<StoreOffersConfigNode> config;
    Saved<engine::Ref<Parts>> availableParts;
    Saved<engine::Ref<Offers>> availableFreeItems;
    Saved<int> lastChangeYear, lastChangeMonth, lastChangeDay, lastChangeHour; // of the last renewal
    std::map<std::string, engine::Ref<engine::Sprite>> pictures;
    std::set<std::string> reportedFaults;
    std::vector<engine::Subscription> following;
};

} // namespace Shop
