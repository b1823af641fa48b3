/*
 * Hands out the shop's offers, keeps the drawn parts and the gifts in local saved properties, and
 * decides when these are renewed. There is no timer here: asking for parts or gifts calls
 * IsTimeToChangePartsOffer, which compares the time with the saved moment of the last renewal and,
 * if one is due, draws parts, copies gifts, notes the time and saves. The other lists are filtered
 * from the configuration on each call. The static methods reach the state through Current(), so
 * Initialize must have run before them.
 */
#include "game/store/StoreOfferedItems.h"

#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/BinarySerializer.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/core/time/ServerDateTimeService.h"
#include "framework/core/utilities/ExtensionMethods.h"
#include "game/common/catalogues/Catalogue.h"
#include "game/common/timers/PersistentTimer.h"
#include "game/progression/crates/GenericItem.h"
#include "game/store/StoreUtils.h"
#include "game/store/UIStoreWindow.h"
#include "game/store/offers/StoreOffersConfigNode.h"
#include "game/ui/indicators/IndicatorGroup.h"
#include "game/ui/panels/UISidePanel.h"

#include <tuple>

namespace Shop {

using namespace engine;
using Nembrio::Serialization::BinarySerializer;
using Offers = StoreOfferedItems::Offers;

DESCRIBE(StoreOfferedItems) {
    c.Base<Nembrio::CoreService>();
}

namespace {

// A null entry is dropped silently, an offer that isn't whole with a report. The filter runs on
// each request, which is why the report goes through ReportOnce.
bool IsForSale(const Ref<OfferedItem>& offer) {
    if (!offer) return false;
    if (offer->IsWhole()) return true;
    StoreOfferedItems::ReportOnce(
        Format("The offer '{0}' is left out: '{1}' can't be handed over", offer->name, offer->storeItemKey));
    return false;
}

template <class Offer>
Offers ThoseForSale(const std::vector<Ref<Offer>>& offers) {
    Offers forSale;
    std::ranges::copy_if(offers, std::back_inserter(forSale), IsForSale);
    return forSale;
}

// The copies are separate objects, so that lowering the limit of a saved gift leaves the
// configured one as it was. Null entries are dropped, and the result itself is never null.
Ref<Offers> CopiesOf(const Offers& offers) {
    auto copies = Make<Offers>();
    for (const Ref<OfferedItem>& offer : offers) {
        if (offer) copies->push_back(BinarySerializer::Copy(offer));
    }
    return copies;
}

template <class List>
bool HoldsNoOffers(const Ref<List>& list) {
    return !list || list->empty();
}

} // namespace

void StoreOfferedItems::Initialize() {
    config = Lotmark::ReadCatalogueNode<StoreOffersConfigNode>();
    // An empty node stands in for a missing one, as the methods below use config without a check.
    if (!config) config = Make<StoreOffersConfigNode>();
    auto data = Core::Data();
    const std::string& local = data->DefaultLocalContainerKey();
    availableParts = data->GetProperty<Ref<Parts>>("avaible_parts_property", Make<Parts>(), local);
    availableFreeItems = data->GetProperty<Ref<Offers>>("avaible_free_items_property", Make<Offers>(), local);
    // The zeros lie before any real date, so without a save the first check finds a renewal due.
    lastChangeYear = data->GetProperty<int>("last_change_year_property", 0, local);
    lastChangeMonth = data->GetProperty<int>("last_change_month_property", 0, local);
    lastChangeDay = data->GetProperty<int>("last_change_day_property", 0, local);
    lastChangeHour = data->GetProperty<int>("last_change_hour_property", 0, local);
    following.push_back(Lotmark::UISidePanel::Returned.Add([] {
        GetFreeItemsOffers();
        UpdateFreeItemsIndicator();
    }));
    following.push_back(Lotmark::PersistentTimer::CannotPay.Add(&StoreUtils::ShowNotEnoughPopup));
}

Offers StoreOfferedItems::GetDiamondsOffers() {
    return ThoseForSale(Current().config->DiamondsOffers);
}

Offers StoreOfferedItems::GetGoldOffers() {
    return ThoseForSale(Current().config->GoldOffers);
}

Offers StoreOfferedItems::GetSpecialOffers() {
    return ThoseForSale(Current().config->SpecialOffers);
}

Offers StoreOfferedItems::GetCratesOffers() {
    return ThoseForSale(Current().config->CratesOffers);
}

Offers StoreOfferedItems::GetPartsOffers() {
    // The check has to come first, since it may itself renew the parts. Drawing here is only for a
    // saved list that is null or empty when no renewal was due.
    if (!IsTimeToChangePartsOffer() && HoldsNoOffers(Current().availableParts->Value())) ResetPartsOffer();
    return ThoseForSale(*Current().availableParts->Value());
}

Offers StoreOfferedItems::GetFreeItemsOffers() {
    if (HoldsNoOffers(Current().availableFreeItems->Value()))
        Current().availableFreeItems->SetValue(CopiesOf(Current().config->FreeItemsOffers));
    // Called for its effect: a due renewal replaces the saved list, so the gifts are read only
    // after it.
    IsTimeToChangePartsOffer();
    Offers gifts = *Current().availableFreeItems->Value();
    std::erase(gifts, nullptr); // a damaged save can hold some
    return gifts;
}

// Works on the object it is given, so the offer has to be the saved one and not a copy for the new
// limit to last.
void StoreOfferedItems::CountTaken(OfferedItem& offer) {
    --offer.limit;
    Core::Data()->SaveAllImmediately();
}

std::vector<int> StoreOfferedItems::GetChangeHours() {
    // Sorts a copy; the configured order stays as it is.
    std::vector<int> hours = Current().config->changeHours;
    std::ranges::sort(hours);
    return hours;
}

DateTime StoreOfferedItems::CurrentTime() {
    return Core::GetService<Nembrio::ServerDateTimeService>()->Current();
}

// A new day is enough by itself. Within the same day a change hour must lie after the last renewal
// and not after now: with change hours 8 and 20 and a renewal at 9, nothing is due at 19, but at
// 20 it is. A last renewal dated later than today gives false.
bool StoreOfferedItems::IsRenewalDue(DateTime now) const {
    const std::tuple last(lastChangeYear->Value(), lastChangeMonth->Value(), lastChangeDay->Value());
    if (const std::tuple today(now.Year(), now.Month(), now.Day()); last != today) return last < today;
    // Checks each hour, so the configured hours need no order here.
    return std::ranges::any_of(config->changeHours,
                               [&](int hour) { return *lastChangeHour < hour && hour <= now.Hour(); });
}

bool StoreOfferedItems::IsTimeToChangePartsOffer() {
    const DateTime now = CurrentTime();
    if (!Current().IsRenewalDue(now)) {
        Current().FitToClock(now);
        return false;
    }
    HandleTimerStateChanged(now);
    return true;
}

// After the clock was set back, the next change hour counts again.
void StoreOfferedItems::FitToClock(DateTime now) {
    const std::tuple last(lastChangeYear->Value(), lastChangeMonth->Value(), lastChangeDay->Value(),
                          lastChangeHour->Value());
    // Only a time received from the server may move the noted renewal back. If that was at 21 and
    // the clock now says 10 on the same day, 10 is noted, and the change at 20 comes due again.
    const bool isKnown = Core::GetService<Nembrio::ServerDateTimeService>()->WasReceived();
    if (isKnown && std::tuple(now.Year(), now.Month(), now.Day(), now.Hour()) < last) NoteRenewal(now);
}

void StoreOfferedItems::NoteRenewal(DateTime time) {
    lastChangeYear->SetValue(time.Year());
    lastChangeMonth->SetValue(time.Month());
    lastChangeDay->SetValue(time.Day());
    lastChangeHour->SetValue(time.Hour());
}

// Renews both lists without asking whether it is due. The time is noted before saving, so that the
// save holds the new offers together with the moment they belong to.
void StoreOfferedItems::HandleTimerStateChanged(DateTime time) {
    ResetPartsOffer();
    ResetFreeItemsOffer();
    Current().NoteRenewal(time);
    Core::Data()->SaveAllImmediately(); // or ending the game would draw other parts
}

void StoreOfferedItems::ResetPartsOffer() {
    StoreOffersConfigNode& node = *Current().config;
    // Comes before the drawing, which passes over parts that have isAvailable set.
    node.ResetAvailablePartsOffers();
    auto drawn = Make<Parts>();
    auto draw = [&](const char* listName, const Parts& parts, int count) {
        for (int i = 0; i < count; ++i) {
            Ref<OfferedPart> part = GetNewOfferedPartAsAvailable(parts);
            // Ends only this list. If one part is left where two are wanted, that one stays in the
            // offer, the shortage is reported, and the next list is drawn.
            if (!part) return ReportOnce(Format("'{0}' has too few parts: {1} are drawn", listName, count));
            drawn->push_back(part);
        }
    };
    draw("CommonPartsOffers", node.CommonPartsOffers, 2);
    draw("RarePartsOffers", node.RarePartsOffers, 1);
    draw("LegendaryPartsOffers", node.LegendaryPartsOffers, 1);
    draw("CommonSocialPartsOffers", node.CommonSocialPartsOffers, 2);
    draw("RareSocialPartsOffers", node.RareSocialPartsOffers, 1);
    draw("LegendarySocialPartsOffers", node.LegendarySocialPartsOffers, 1);
    Current().availableParts->SetValue(drawn);
}

// Marks the configured part itself, and not just the copy, so that the next draw from the same
// list can't pick it again. The caller gets a copy whose quantity can change without touching the
// configuration.
Ref<OfferedPart> StoreOfferedItems::GetNewOfferedPartAsAvailable(const Parts& parts) {
    Parts left;
    std::ranges::copy_if(parts, std::back_inserter(left),
                         [](const Ref<OfferedPart>& part) { return IsForSale(part) && !part->isAvailable; });
    if (left.empty()) return nullptr;
    Ref<OfferedPart> picked = Nembrio::ExtensionMethods::PickRandom(left);
    picked->isAvailable = true;
    Ref<OfferedPart> copy = BinarySerializer::Copy(picked);
    copy->ResetQuantity();
    return copy;
}

void StoreOfferedItems::ResetFreeItemsOffer() {
    Ref<Offers> gifts = CopiesOf(Current().config->FreeItemsOffers);
    // No null check is needed, as CopiesOf has dropped such entries.
    for (const Ref<OfferedItem>& gift : *gifts) gift->ResetQuantity();
    Current().availableFreeItems->SetValue(gifts);
    UpdateFreeItemsIndicator();
}

// Adds up the chances from the last outcome to the first and takes the first one whose sum exceeds
// the drawn number, which goes from 0 to 1 in steps of 0.001. With chances of 0.7, 0.2 and 0.1 in
// this order, 0.05 gives the third, 0.25 the second (sum 0.3) and 0.5 the first.
void StoreOfferedItems::GetFreePart(Lotmark::LootItem& reward) {
    const float drawn = float(Random::Shared().RangeInclusive(0, 1000)) / 1000;
    const std::vector<FreePartsSettings>& outcomes = Current().config->freePartsSettings;
    float sum = 0;
    for (auto outcome = outcomes.rbegin(); outcome != outcomes.rend(); ++outcome) {
        sum += outcome->probability;
        if (sum <= drawn) continue;
        reward.rarity = outcome->rarity;
        reward.amount = outcome->amount;
        break;
    }
    // Runs after the loop in either case, as it works with the rarity and amount that the reward
    // has by then.
    reward.TryGenerateCurrency(true);
}

int StoreOfferedItems::UpdateFreeItemsIndicator() {
    // Reads the saved list directly, where a damaged save can leave null entries.
    auto isLeft = [](const Ref<OfferedItem>& gift) { return gift && gift->limit > 0; };
    const Ref<Offers>& gifts = Current().availableFreeItems->Value();
    // In review the count is 0, whatever gifts are left.
    bool isShown = gifts && !Core::Plugins()->Config().IsInReview();
    int count = isShown ? int(std::ranges::count_if(*gifts, isLeft)) : 0;
    IndicateFreeItems(count);
    return count;
}

void StoreOfferedItems::IndicateFreeItems(int count) {
    Lotmark::IndicatorGroup::Indicate("ShopFreeItems", count);
    // The badge is set even when there is no store window to tell.
    if (Handle<UIStoreWindow> window = Core::UI()->GetWindow<UIStoreWindow>())
        window->UpdateFreeItemsIndicator(count);
}

Ref<Sprite> StoreOfferedItems::Picture(const std::string& path) {
    // The entry is made before loading and stays when loading fails, so a missing picture is
    // looked for and reported once, and later calls get the stored null.
    auto [entry, isNew] = Current().pictures.try_emplace(path);
    if (!isNew || path.empty()) return entry->second;
    entry->second = resources.Load<Sprite>(path);
    if (!entry->second) Nembrio::Log::ErrorFormat("The shop's picture '{0}' is missing", path);
    return entry->second;
}

Ref<Sprite> StoreOfferedItems::DefaultDiamondsImage() {
    return Picture(Current().config->defaultDiamondsImagePath);
}

Ref<Sprite> StoreOfferedItems::DefaultGoldImage() {
    return Picture(Current().config->defaultGoldImagePath);
}

Ref<Sprite> StoreOfferedItems::DefaultSocialPointsImage() {
    return Picture(Current().config->defaultSocialPointsImagePath);
}

Ref<Sprite> StoreOfferedItems::DefaultPartImage() {
    return Picture(Current().config->defaultPartImagePath);
}

Ref<Sprite> StoreOfferedItems::DefaultCrateImage() {
    return Picture(Current().config->defaultCrateImagePath);
}

void StoreOfferedItems::ReportOnce(const std::string& fault) {
    // The text itself is the key: the same fault with another name or count in it is logged as a
    // new one.
    if (Current().reportedFaults.insert(fault).second) Nembrio::Log::Error(fault);
}

} // namespace Shop
