/*
 * Keeps the player's crates in one saved LootData and looks up their kinds in the configuration. A
 * crate comes in through Give, which finds a slot, takes the next kind of an order if none is
 * named, and saves. It leaves through OpenLockedCrate, which hands the contents to the loot
 * window, empties the slot and saves again. SortShelves runs at the start, after a configuration
 * update and after each removal, to bring shelves and configuration into line. A clock tick renews
 * the number on the badge.
 */
#include "game/progression/crates/LootHandler.h"

#include "engine/base/Text.h"
#include "engine/render/Sprite.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/BinarySerializer.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/utilities/ExtensionMethods.h"
#include "game/common/Moment.h"
#include "game/common/util/AppTime.h"
#include "game/progression/crates/ItemGenerator.h"
#include "game/progression/crates/LootConfigNodes.h"
#include "game/progression/crates/UILootOpenWindow.h"
#include "game/ui/indicators/IndicatorGroup.h"

#include <set>

namespace Lotmark {

using namespace engine;
using Nembrio::Log;
using Nembrio::Serialization::BinarySerializer;

DESCRIBE(LootHandler) {
    c.Base<Nembrio::CoreService>();
}

namespace {

Ref<Nembrio::SmartProperty<Ref<LootData>>> SavedLoot() {
    return Core::Data()->GetProperty<Ref<LootData>>("Loot_LootData");
}

// Social, cargo, the initial content.
std::vector<Ref<LootCrate>> AllCrates() {
    Ref<LootContentConfigNode> content = LootContentConfigNode::Read();
    std::vector<Ref<LootCrate>> all = content->socialCrates;
    all.insert(all.end(), content->cargoCrates.begin(), content->cargoCrates.end());
    // The initial content gets its ID here, on a copy, so that the object in the configuration
    // stays as it was read.
    if (content->initialCargoContent)
        all.emplace_back(BinarySerializer::Copy(content->initialCargoContent))->ID =
            LootHandler::initialCargoID;
    return all;
}

// For the ID of a free crate, too, this is the shelf with the three slots; SlotsFor is what leads
// to the free slot.
const LootHandler::Shelf& ShelfFor(std::string_view crateID) {
    return LootHandler::IsSocial(crateID) ? LootHandler::SocialCratesLocked()
                                          : LootHandler::CargoCratesLocked();
}

// Of the first known kind from this place on, around the end. None when there is no such.
std::optional<std::size_t> PlaceIn(const std::vector<std::string>& order, int place) {
    // A saved place can lie outside an order that has become shorter, and then counts as 0. With
    // four entries and place 3 the search goes 3, 0, 1, 2. An empty order never enters the loop,
    // so nothing is divided by its size.
    const std::size_t first = place >= 0 && place < std::ssize(order) ? place : 0;
    for (std::size_t i = 0; i < order.size(); ++i) {
        const std::size_t at = (first + i) % order.size();
        if (LootHandler::Knows(order[at])) return at;
    }
    return std::nullopt;
}

std::string EntryOf(const std::vector<std::string>& order, int place) {
    const auto at = PlaceIn(order, place);
    return at ? order[*at] : "";
}

Ref<Sprite> CratePictureAt(const std::string& path) {
    return path.empty() ? nullptr : resources.Load<Sprite>(path);
}

void ReportFaultyLootConfig() {
    auto skip = ReadCatalogueNode<LootTimeSkipConfigNode>();
    // The cost has no value only when there are fewer than two points, so asking for 0 minutes is
    // enough to test the configuration.
    if (skip && !skip->lootTimeSkipFunction.CalculateCost(0))
        Log::Error("The price of skipping a crate's wait needs two points; no skip is offered.");
    Ref<LootCrateImagesConfigNode> images = LootCrateImagesConfigNode::Read();
    std::set<std::string> seen;
    for (const LootCrateImageSet& set : images->lootCrateImageSet) {
        if (!seen.insert(set.crateID).second)
            Log::ErrorFormat("The crate {0} has two sets of images.", set.crateID);
    }
}

void SetAsideIfUnknown(LootHandler::Locked& crate, LootHandler::Shelf& setAside) {
    // The exchange leaves an empty slot behind, so the other crates keep their places.
    if (crate && !LootHandler::GetCrate(crate->crateID)) setAside.push_back(std::exchange(crate, nullptr));
}

void FitIntoSlots(LootHandler::Shelf& shelf, LootHandler::Shelf& setAside) {
    for (LootHandler::Locked& crate : shelf) SetAsideIfUnknown(crate, setAside);
    // Gaps are closed only on a shelf that is too long, so that crates move up into them before
    // any is set aside: A, none, B, C, D becomes A, B, C on the shelf and D aside. Otherwise each
    // crate keeps its slot, and the resize adds the empty slots that a short or new shelf lacks.
    if (shelf.size() > LootHandler::slotsPerShelf) std::erase_if(shelf, std::logical_not());
    for (std::size_t i = LootHandler::slotsPerShelf; i < shelf.size(); ++i) setAside.push_back(shelf[i]);
    shelf.resize(LootHandler::slotsPerShelf);
}

// Its ready crates, and one more when a crate can be started.
int ActionsOn(const LootHandler::Shelf& shelf) {
    int ready = 0;
    bool hasIdle = false, hasRunning = false;
    for (const LootHandler::Locked& crate : shelf) {
        if (!crate) continue;
        // An idle crate must be told by its flag, as its unlock time is still the default. The
        // time left is cut to whole seconds, so a crate is ready once a full second has passed
        // since its end; at -0.4 it still counts as running.
        if (!crate->activated)
            hasIdle = true;
        else if (crate->TimeToUnlockLeft() < 0)
            ++ready;
        else
            hasRunning = true;
    }
    // One ready and two idle crates give 2. One ready, one idle and one running give 1, since
    // nothing can be started while another wait runs.
    return ready + (hasIdle && !hasRunning ? 1 : 0);
}

} // namespace

void LootHandler::Initialize() {
    ReportFaultyLootConfig();
    content = LootContentConfigNode::Read();
    updates = content->UpdatedExternally.Add(&SortShelves);
    // The data must be in place before SortShelves, which works on it. A player without saved loot
    // starts with an empty LootData, which gets its slots there.
    data = SavedLoot()->Value() ? SavedLoot()->Value() : Make<LootData>();
    SortShelves();
    Misc::AppTime::OnTick.Add(this, &LootHandler::RefreshCrateTimer);
}

void LootHandler::Deinitialize() {
    updates.End();
    Misc::AppTime::OnTick.Remove(this, &LootHandler::RefreshCrateTimer);
}

// What has no place waits aside until it has one again, as a patch may take a kind away for a while.
void LootHandler::SortShelves() {
    LootData& kept = *Current().data;
    // The shelves are brought to their three slots first, so that the loop below finds the places
    // that are really free. The result isn't saved here; Remove does that itself, and otherwise it
    // goes with the next save.
    FitIntoSlots(kept.socialCratesLocked, kept.setAside);
    FitIntoSlots(kept.cargoCratesLocked, kept.setAside);
    SetAsideIfUnknown(kept.freeSocialCrateLocked, kept.setAside);
    SetAsideIfUnknown(kept.freeCargoCrateLocked, kept.setAside);
    for (Locked& crate : kept.setAside) {
        if (!crate || !Knows(crate->crateID)) continue;
        std::span<Locked> slots = SlotsFor(crate->crateID, IsSocial(crate->crateID));
        // A crate whose slots are all taken stays aside and is tried again at the next sorting.
        if (auto slot = std::ranges::find_if(slots, std::logical_not()); slot != slots.end())
            *slot = std::exchange(crate, nullptr);
    }
    // Crates that found a slot left an empty entry, removed only now because the loop was still
    // walking through the list.
    std::erase(kept.setAside, nullptr);
}

void LootHandler::SaveData() {
    SavedLoot()->SetValue(Current().data);
}

void LootHandler::SaveNow() {
    // The property must hold the current data before everything is written out. The refresh then
    // brings the badge up to date without waiting for the next tick.
    SaveData();
    Core::Data()->SaveAllImmediately();
    Current().RefreshCrateTimer();
}

void LootHandler::FitCratesToClock() {
    bool hasChanged = false;
    // These lists are copies, but their entries refer to the same crates, so a wait that begins
    // anew does so in the saved data.
    for (const Shelf& shelf : {data->socialCratesLocked, data->cargoCratesLocked,
                               Shelf{data->freeSocialCrateLocked, data->freeCargoCrateLocked}}) {
        // The |= has no short cut, so FitToClock still runs for the crates after the first one
        // that changed.
        for (const Locked& crate : shelf) hasChanged |= crate && crate->FitToClock();
    }
    if (hasChanged) SaveData();
}

void LootHandler::RefreshCrateTimer() {
    // The clock comes first, as the counts below depend on the waits it may have restarted.
    FitCratesToClock();
    int count = ActionsOn(data->socialCratesLocked) + ActionsOn(data->cargoCratesLocked);
    for (const Locked& free : {data->freeSocialCrateLocked, data->freeCargoCrateLocked}) {
        // A free crate adds to the badge only when it is ready, and not during a lesson. It is
        // left out of ActionsOn, so its wait doesn't hide the hint that a crate on the shelf can
        // be started.
        if (free && free->TimeToUnlockLeft() < 0 && !Moment::IsLesson()) ++count;
    }
    // The exchange stores the new count and compares the old one, so the badge is told only of
    // changes.
    if (std::exchange(actionsReady, count) != count) IndicatorGroup::Indicate("Loot", count);
}

// The catalogue

bool LootHandler::IsSocial(std::string_view crateID) {
    return Contains(crateID, "Social");
}

bool LootHandler::Knows(std::string_view crateID) {
    // Unlike GetCrate this writes no error, so it suits the places where an unknown kind is
    // expected, such as the search through an order.
    return std::ranges::count(AllCrates(), crateID, &LootCrate::ID) > 0;
}

Ref<LootCrate> LootHandler::GetCrate(Id crateID) {
    // If two kinds share an ID, the first one counts, social before cargo and the initial content
    // last.
    for (const Ref<LootCrate>& crate : AllCrates()) {
        if (crate->ID == crateID) return crate;
    }
    Log::ErrorFormat("LootCrate : \"{0}\" does not exist!", crateID);
    return nullptr;
}

std::vector<std::string> LootHandler::AllCrateIDs() {
    std::vector<std::string> ids;
    for (const Ref<LootCrate>& crate : AllCrates()) {
        if (crate->ID != initialCargoID) ids.push_back(crate->ID);
    }
    return ids;
}

Ref<LootCrate> LootHandler::GetRandomSocialCrate() {
    return Nembrio::ExtensionMethods::PickRandom(LootContentConfigNode::Read()->socialCrates);
}

Ref<LootCrate> LootHandler::GetRandomCargoCrate() {
    return Nembrio::ExtensionMethods::PickRandom(LootContentConfigNode::Read()->cargoCrates);
}

std::string LootHandler::GetLootType(std::string_view partType) {
    Ref<ItemGeneratorConfigNode> lists = ItemGeneratorConfigNode::Read();
    // A part in both lists counts as social, because that list is asked first.
    if (std::ranges::count(lists->socialRandomParts, partType) > 0) return "SocialRandomParts";
    return std::ranges::count(lists->cargoRandomParts, partType) > 0 ? "CargoRandomParts" : "";
}

std::optional<int> LootHandler::CalculateTimeSkip(int minutes) {
    return LootTimeSkipConfigNode::Read()->lootTimeSkipFunction.CalculateCost(minutes);
}

std::vector<LootDropProbability> LootHandler::CalculateProbabilities(Id crateID) {
    Ref<LootCrate> crate = GetCrate(crateID);
    return crate ? crate->Probabilities() : std::vector<LootDropProbability>();
}

void LootHandler::DebugCratesProbabilities() {
    for (const Ref<LootCrate>& crate : AllCrates()) {
        Log::InfoFormat("Loot probability for crate {0}", crate->ID);
        for (const LootDropProbability& line : crate->Probabilities())
            Log::InfoFormat(
                "Loot probability: {0} {1}: quantity: {2}, chance: {3}, intervaled: {4}, isRandom: {5}",
                line.isRandomItem ? line.rarity : "", line.currency, line.quantity, line.chance,
                line.intervaled, line.isRandomItem);
    }
}

Ref<Sprite> LootHandler::CrateIcon(std::string_view crateID) {
    return CratePictureAt(LootCrateImagesConfigNode::Read()->Of(crateID).iconImage);
}

Ref<Sprite> LootHandler::CrateShelfImage(std::string_view crateID) {
    Picture picture = CratePictureAt(LootCrateImagesConfigNode::Read()->Of(crateID).shelfImage);
    if (!picture) Log::WarningFormat("Shelf image not found for crate: {0}", crateID);
    return picture;
}

Ref<Sprite> LootHandler::GetRandomCrateImage() {
    return CratePictureAt(LootCrateImagesConfigNode::Read()->randomCrateImagePath);
}

Ref<Sprite> LootHandler::GetRandomCrateImage(bool isCargo) {
    Ref<LootCrateImagesConfigNode> images = LootCrateImagesConfigNode::Read();
    return CratePictureAt(isCargo ? images->randomCargoCrateImageAssetPath
                                  : images->randomSocialCrateImageAssetPath);
}

// The orders

std::string LootHandler::TakeNext(const std::vector<std::string>& order, int& place) {
    const auto at = PlaceIn(order, place);
    if (!at) return "";
    // The place moves on from the entry that was found, not from where the search began. With A,
    // B, C, an unknown B and place 1, C is handed out and the place becomes 0. As the place refers
    // into the saved data, SaveData keeps it.
    place = int((*at + 1) % order.size());
    SaveData();
    return order[*at];
}

std::string LootHandler::GetNextSocialCrate() {
    return Current().lastSocial =
               TakeNext(LootOrderConfigNode::Read()->socialCollectingPath, Current().data->currentSocialShop);
}

std::string LootHandler::GetNextCargoCrate() {
    // The initial content is handed out without moving the order on. Only Give marks it as
    // received, so this returns it again and again until it has been put on a shelf. If the
    // configuration has none, the order begins at once.
    if (!FirstCargoReceived() && Knows(initialCargoID)) return Current().lastCargo = initialCargoID;
    return Current().lastCargo =
               TakeNext(LootOrderConfigNode::Read()->cargoCollectingPath, Current().data->currentCargoShop);
}

std::string LootHandler::LastOfOrder(bool isCargo) {
    const std::string& last = isCargo ? Current().lastCargo : Current().lastSocial;
    // The last crates aren't saved, so after a start they are empty and the current entry stands
    // in.
    return !last.empty() ? last : isCargo ? GetCurrentCargoCrate() : GetCurrentSocialCrate();
}

std::string LootHandler::GetNextCargoDropCrate() {
    // Drops go through the same order as the cargo shop but keep a place of their own, so neither
    // moves the other on.
    return TakeNext(LootOrderConfigNode::Read()->cargoCollectingPath, Current().data->currentCargoDrop);
}

std::string LootHandler::GetCurrentSocialCrate() {
    return EntryOf(LootOrderConfigNode::Read()->socialCollectingPath, Current().data->currentSocialShop);
}

std::string LootHandler::GetCurrentCargoCrate() {
    return EntryOf(LootOrderConfigNode::Read()->cargoCollectingPath, Current().data->currentCargoShop);
}

std::string LootHandler::GetCurrentCargoDropCrate() {
    return EntryOf(LootOrderConfigNode::Read()->cargoCollectingPath, Current().data->currentCargoDrop);
}

// The shelves

LootHandler::Locked LootHandler::GetSpecificLockedCrate(Id crateID) {
    for (const Shelf& shelf : {SocialCratesLocked(), CargoCratesLocked(),
                               Shelf{FreeCargoCrateLocked(), FreeSocialCrateLocked()}}) {
        for (const Locked& crate : shelf) {
            if (crate && crate->crateID == crateID) return crate;
        }
    }
    return nullptr;
}

bool LootHandler::IsAnyCrateOnTimer(Id crateID) {
    return std::ranges::any_of(ShelfFor(crateID), [](const Locked& crate) {
        // Only the three slots are searched, so the wait of a free crate doesn't count. The flag
        // is needed besides the time, as only a started crate has a wait.
        return crate && crate->activated && crate->TimeToUnlockLeft() > 0;
    });
}

bool LootHandler::IsSlotFreeForCrate(Id crateID) {
    return std::ranges::any_of(ShelfFor(crateID), std::logical_not());
}

bool LootHandler::GiveCrateLocked(Id crateID) {
    return Give(IsSocial(crateID), crateID, false);
}

bool LootHandler::GiveSocialCrateLocked(Id crateID, bool skip) {
    return Give(true, crateID, skip);
}

bool LootHandler::GiveCargoCrateLocked(Id crateID, bool skip) {
    return Give(false, crateID, skip);
}

std::span<LootHandler::Locked> LootHandler::SlotsFor(Id crateID, bool isSocial) {
    LootData& kept = *Current().data;
    // A free crate has a single slot, returned as a span of one so that callers search both kinds
    // of place alike. The span points into the saved data: what is written to it is kept, and it
    // must not be used after the shelf has been resized.
    if (crateID != (isSocial ? freeSocialID : freeCargoID))
        return isSocial ? kept.socialCratesLocked : kept.cargoCratesLocked;
    return {isSocial ? &kept.freeSocialCrateLocked : &kept.freeCargoCrateLocked, 1};
}

bool LootHandler::Give(bool isSocial, std::string crateID, bool skip) {
    bool isFree = crateID == (isSocial ? freeSocialID : freeCargoID);
    std::span<Locked> slots = SlotsFor(crateID, isSocial);
    auto slot = std::ranges::find_if(slots, std::logical_not());
    // The room is checked before the order is asked, so a full shelf doesn't use up an entry of
    // it.
    if (slot == slots.end()) return false;

    if (crateID.empty()) crateID = isSocial ? GetNextSocialCrate() : GetNextCargoCrate();
    Ref<LootCrate> crate = GetCrate(crateID);
    // The slot is written only after this, so an unknown kind leaves it empty and nothing is
    // saved.
    if (!crate) return false;
    *slot = Make<LootCrateLocked>(*crate);
    // A free crate starts its wait at once, any other lies idle until it is started. A skipped one
    // is started too, since that sets its flag, and then has its end moved to the present.
    if (isFree || skip) (*slot)->StartUnlocking();
    if (skip) (*slot)->SkipUnlockTime();
    // Set only here, with the crate already in its slot, so a failed attempt leaves the initial
    // content next in line.
    if (crateID == initialCargoID) Current().data->firstCargoReceived = true;
    SaveData();
    return true;
}

void LootHandler::RemoveSocialCrateLocked(const Locked& crate) {
    Remove(Current().data->socialCratesLocked, Current().data->freeSocialCrateLocked, crate);
}

void LootHandler::RemoveCargoCrateLocked(const Locked& crate) {
    Remove(Current().data->cargoCratesLocked, Current().data->freeCargoCrateLocked, crate);
}

void LootHandler::Remove(Shelf& shelf, Locked& freeSlot, const Locked& crate) {
    auto slot = std::ranges::find(shelf, crate);
    (slot != shelf.end() ? *slot : freeSlot) = nullptr;
    // The emptied slot may go straight to a crate that was set aside. Saving afterwards keeps both
    // changes together.
    SortShelves();
    SaveData();
}

// Opening

void LootHandler::OpenCrate(Id crateID) {
    Ref<LootCrate> crate = GetCrate(crateID);
    if (!crate) return;
    // Both events come before ShowItems credits the contents, so their listeners still find the
    // old balance.
    CrateOpened.Raise();
    SpecificCrateOpened.Raise(crate->ID);
    UILootOpenWindow::ShowItems(crate->GenerateItems(), crate->ID);
}

void LootHandler::OpenLockedCrate(Locked crate) {
    // The ID lives inside the crate, and removal empties the slot that held it. The parameter is
    // taken by value to keep the crate, and with it this reference, alive to the end.
    const std::string& id = crate->crateID;
    OpenCrate(id);
    // "FreeSocialCrate" and "FreeCargoCrate" match these tests as well; Remove doesn't find them
    // among the three slots and empties the free one. "initialCargoContent" doesn't contain
    // "CargoCrate" and so needs a test of its own.
    if (Contains(id, "SocialCrate")) {
        RemoveSocialCrateLocked(crate);
        SocialCrateOpened.Raise();
    } else if (Contains(id, "CargoCrate") || Contains(id, "initial")) {
        RemoveCargoCrateLocked(crate);
        CargoCrateOpened.Raise();
    } else {
        Log::Error("Loot crate you tried to remove does not exist on player!");
    }
    if (Contains(id, "Free")) FreeCrateOpened.Raise();
    SaveNow();
}

void LootHandler::AddItemsToPlayer(const LootItems& items) {
    for (const auto& [item, count] : items) Core::Store()->AddCurrency(item->currency, count);
}

} // namespace Lotmark
