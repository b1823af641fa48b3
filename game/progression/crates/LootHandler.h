#pragma once

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <array>
#include <map>
#include <string>
#include <vector>

namespace engine {
class Sprite;
}

namespace Lotmark {

class LootItem;

// The player's two shelves of locked crates.
class LootHandler {
public:
    struct Crate {
        std::string id;   // empty: the place is free
        bool isActivated; // it is being unlocked
        int secondsToUnlock;
    };
    using Shelf = std::array<Crate, 3>;

    using Items = std::vector<std::pair<engine::Ref<LootItem>, int>>; // each with its count

    inline static engine::Event<const std::string&> SpecificCrateOpened;
    inline static std::map<std::string, engine::Ref<engine::Sprite>> CrateIconSprites;
    inline static Crate freeCargoCrate, freeSocialCrate;

    static Shelf& CargoCratesLocked();
    static Shelf& SocialCratesLocked();
    static bool GiveCrateLocked(const std::string& crateId); // false when its shelf is full
    static void OpenCrate(const std::string& crateId) { SpecificCrateOpened.Raise(crateId); }
    static void AddItemsToPlayer(const Items& items);

    static std::string GetLootType(std::string_view /*partId*/) { return "CargoRandomParts"; }
    static std::string GetNextCargoCrate() { return "Cargo"; }
    static std::string GetNextSocialCrate() { return "Social"; }
    static std::string GetCurrentCargoCrate() { return "Cargo"; } // the one that was given last
    static std::string GetCurrentSocialCrate() { return "Social"; }
    static engine::Ref<engine::Sprite> CrateIcon(std::string_view) {
        return nullptr;
    } // none for an unknown crate
    static engine::Ref<engine::Sprite> GetRandomCrateImage(bool isCargo);
};

} // namespace Lotmark
