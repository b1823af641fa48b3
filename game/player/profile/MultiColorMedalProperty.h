#pragma once

#include "game/player/profile/MultiColorMedalInfo.h"
#include "game/player/profile/RoomPlayer.h"

namespace Lotmark {

// The medals of one kind that one player has.
class MultiColorMedalProperty {
public:
    struct SpritePaths {
        std::string medal; // each is empty when there is none
        std::string amountBackground;
    };

    MultiColorMedalProperty(engine::Ref<MultiColorMedalInfo> info, const RoomPlayer& player);

    const MultiColorMedalInfo& Info() const { return *info; }
    const RoomPlayer& Player() const { return player; } // none for the local one

    // Of all colours together; never more than the highest colour holds.
    int Amount() const;
    void SetAmount(int amount);

    int GetLevel() const; // the colour, from 1
    int GetAmountOnCurrentLevel() const;
    SpritePaths GetMedalSpritePaths() const;

private:
    int Clamped(int amount) const;
    int AmountPerColor() const { return info->amountPerLevel - (info->isSimpleMedalType ? 0 : 1); }

    engine::Ref<MultiColorMedalInfo> info;
    RoomPlayer player;
};

} // namespace Lotmark
