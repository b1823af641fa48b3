#pragma once

#include "engine/reflect/Describe.h"

namespace Lotmark {

class LootCrate;

// A crate on the player's shelf. Its time runs on the server's clock, also while the game is closed.
class LootCrateLocked final : public engine::Described {
    DESCRIBED(LootCrateLocked)

public:
    std::string crateID;
    int timeToUnlockInitial = 0; // minutes
    int timeToUnlockLeft = 0;    // only saved: see TimeToUnlockLeft
    int skippedAmount = 0;       // videos that have shortened its wait
    bool activated = false;      // it was started
    std::string unlockTime = "01/01/0001 00:00:00";

    LootCrateLocked() = default;
    explicit LootCrateLocked(const LootCrate& crate);

    void StartUnlocking();
    void SkipUnlockTime();
    void DecreaseUnlockTime(int seconds);
    int TimeToUnlockLeft() const; // whole seconds; the least number without a readable time
    bool FitToClock(); // after the clock was set back, its wait may begin anew; answers whether it does
};

// All that is saved of the player's crates.
class LootData final : public engine::Described {
    DESCRIBED(LootData)

public:
    using Shelf = std::vector<engine::Ref<LootCrateLocked>>; // none in an empty slot

    Shelf socialCratesLocked;
    Shelf cargoCratesLocked;
    engine::Ref<LootCrateLocked> freeSocialCrateLocked;
    engine::Ref<LootCrateLocked> freeCargoCrateLocked;
    Shelf setAside;            // without a place, or of a kind that the configuration doesn't know at present
    int currentSocialShop = 0; // places in the orders
    int currentCargoShop = 0;
    int currentCargoDrop = 0;
    bool firstCargoReceived = false;
    std::string appLastRegisteredTime; // only saved
};

} // namespace Lotmark
