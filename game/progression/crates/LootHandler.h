#pragma once

#include "engine/base/Event.h"
#include "framework/core/services/RunningService.h"
#include "game/progression/crates/LootCrate.h"
#include "game/progression/crates/LootData.h"

namespace engine {
class Sprite;
}

namespace Lotmark {

class LootContentConfigNode;

// The player's crates: a social and a cargo shelf, each with three slots and one for a free crate.
//
//     LootHandler::GiveCrateLocked("BigCargoCrate");    // onto its shelf, to be unlocked there
//     LootHandler::OpenCrate("BigCargoCrate");          // its contents are his at once, and then shown
class LootHandler final : public Nembrio::RunningService<LootHandler> {
    DESCRIBED(LootHandler)

public:
    using Id = const std::string&; // of a crate
    using Locked = engine::Ref<LootCrateLocked>;
    using Shelf = LootData::Shelf;
    using Picture = engine::Ref<engine::Sprite>;

    static constexpr std::size_t slotsPerShelf = 3;
    static constexpr const char* initialCargoID = "initialCargoContent";
    static constexpr const char* freeSocialID = "FreeSocialCrate";
    static constexpr const char* freeCargoID = "FreeCargoCrate";

    inline static engine::Event<> CrateOpened; // any: also a bought or a dropped one
    inline static engine::Event<const std::string&> SpecificCrateOpened;
    inline static engine::Event<> SocialCrateOpened, CargoCrateOpened, FreeCrateOpened; // from the shelf

    // The catalogue.
    static bool IsSocial(std::string_view crateID);
    static bool Knows(std::string_view crateID);        // a patch may have taken the kind out
    static engine::Ref<LootCrate> GetCrate(Id crateID); // none, and an error, for an unknown one
    static std::vector<std::string> AllCrateIDs();      // without the initial content
    static engine::Ref<LootCrate> GetRandomSocialCrate();
    static engine::Ref<LootCrate> GetRandomCargoCrate();
    static std::string GetLootType(std::string_view partType); // "CargoRandomParts", "Social…" or empty
    static std::optional<int> CalculateTimeSkip(int minutes);  // Diamonds; none when no skip is sold
    static std::vector<LootDropProbability> CalculateProbabilities(Id crateID);
    static void DebugCratesProbabilities(); // into the log

    // None for an unknown crate.
    static Picture CrateIcon(std::string_view crateID);
    static Picture CrateShelfImage(std::string_view crateID);
    static Picture GetRandomCrateImage();
    static Picture GetRandomCrateImage(bool isCargo);

    // The orders. The current crate is the one that comes next. Unknown kinds are passed over; empty when all
    // are.
    static std::string GetNextSocialCrate();
    static std::string GetNextCargoCrate(); // the initial content until he has received it
    static std::string GetNextCargoDropCrate();
    static std::string GetCurrentSocialCrate();
    static std::string GetCurrentCargoCrate();
    static std::string GetCurrentCargoDropCrate();
    // The one handed out last in this run; before that, the current one.
    static std::string LastOfOrder(bool isCargo);
    static bool FirstCargoReceived() { return Current().data->firstCargoReceived; }

    // The shelves.
    static const Shelf& SocialCratesLocked() { return Current().data->socialCratesLocked; }
    static const Shelf& CargoCratesLocked() { return Current().data->cargoCratesLocked; }
    static Locked FreeSocialCrateLocked() { return Current().data->freeSocialCrateLocked; }
    static Locked FreeCargoCrateLocked() { return Current().data->freeCargoCrateLocked; }
    static Locked GetSpecificLockedCrate(Id crateID);
    static bool IsAnyCrateOnTimer(Id crateID); // on the shelf of its kind
    static bool IsSlotFreeForCrate(Id crateID);
    static int CratesActionsReady() { return Current().actionsReady; } // what the badge "Loot" shows

    // False when there is no room. An empty id takes the next of the order; a skipped crate is ready.
    static bool GiveCrateLocked(Id crateID);
    static bool GiveSocialCrateLocked(Id crateID, bool skip = false);
    static bool GiveCargoCrateLocked(Id crateID, bool skip = false);
    // What is in none of the slots is taken for the free crate.
    static void RemoveSocialCrateLocked(const Locked& crate);
    static void RemoveCargoCrateLocked(const Locked& crate);
    static void SaveNow(); // for who has changed a crate on the shelf; with all else of this frame

    static void OpenCrate(Id crateID);
    static void OpenLockedCrate(Locked crate);
    static void AddItemsToPlayer(const LootItems& items);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    static bool Give(bool isSocial, std::string crateID, bool skip);
    static std::span<Locked> SlotsFor(Id crateID, bool isSocial);
    static void Remove(Shelf& shelf, Locked& freeSlot, const Locked& crate);
    static void SortShelves();
    static std::string TakeNext(const std::vector<std::string>& order, int& place);
    static void SaveData();
    void FitCratesToClock();
    void RefreshCrateTimer();

    engine::Ref<LootData> data;
    engine::Ref<LootContentConfigNode> content;
    engine::Subscription updates;
    std::string lastSocial, lastCargo;
    int actionsReady = 0;
};

} // namespace Lotmark
