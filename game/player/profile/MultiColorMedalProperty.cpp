/*
 * Derives a medal's colour, and the count within that colour, from a single stored number. The
 * number is clamped on reading and on writing.
 */
#include "game/player/profile/MultiColorMedalProperty.h"

#include "framework/networking/IPlayer.h"
#include "game/common/properties/PropertyManager.h"

namespace Lotmark {

using namespace engine;

MultiColorMedalProperty::MultiColorMedalProperty(Ref<MultiColorMedalInfo> info, const RoomPlayer& player)
    : info(std::move(info)), player(IsLocal(player) ? nullptr : player) {}

int MultiColorMedalProperty::Clamped(int amount) const {
    return std::max(std::min(amount, info->colorsNumber * AmountPerColor()), 0);
}

int MultiColorMedalProperty::Amount() const {
    return Clamped(PropertyManager::LoadMultiPlayerProperty<int>(player, info->id));
}

void MultiColorMedalProperty::SetAmount(int amount) {
    if (!player) return PropertyManager::Save(info->id, Clamped(amount));
    player->SetPlayerProperty(PropertyManager::GetDirectKey(info->id), Clamped(amount));
}

int MultiColorMedalProperty::GetLevel() const {
    int amount = Amount();
    // With amountPerLevel 5 and a medal that is not simple, a colour holds 4. Amount 4 gives (4 -
    // 1) / 4 + 1 = 1, and amount 5 gives level 2 with 1 medal on it.
    return info->isSimpleMedalType || amount == 0 ? 1 : (amount - 1) / AmountPerColor() + 1;
}

int MultiColorMedalProperty::GetAmountOnCurrentLevel() const {
    return Amount() - (GetLevel() - 1) * AmountPerColor();
}

MultiColorMedalProperty::SpritePaths MultiColorMedalProperty::GetMedalSpritePaths() const {
    std::size_t color = std::size_t(GetLevel() - 1);
    const std::vector<std::string>& backgrounds = info->amountBackgroundSprites;
    SpritePaths paths;
    // A colour without a sprite leaves the path empty, while a missing background falls back to
    // the first one.
    if (color < info->medalsSprites.size()) paths.medal = info->medalsSprites[color];
    if (!backgrounds.empty()) paths.amountBackground = backgrounds[color < backgrounds.size() ? color : 0];
    return paths;
}

} // namespace Lotmark
