#pragma once

#include "engine/base/Ref.h"

#include <array>
#include <string>

namespace engine {
class Sprite;
}

namespace Lotmark {

// The player's two shelves of locked crates.
class LootHandler {
public:
    struct Crate {
        std::string id;   // empty: the place is free
        bool isActivated; // it is being unlocked
        int secondsToUnlock;
    };
    using Shelf = std::array<Crate, 3>;

    inline static Crate freeCargoCrate, freeSocialCrate;

    static Shelf& CargoCratesLocked();
    static Shelf& SocialCratesLocked();
    static bool GiveCrateLocked(const std::string& crateId); // false when its shelf is full

    static std::string GetNextCargoCrate() { return "Cargo"; }
    static std::string GetNextSocialCrate() { return "Social"; }
    static engine::Ref<engine::Sprite> GetRandomCrateImage(bool isCargo);
};

} // namespace Lotmark
