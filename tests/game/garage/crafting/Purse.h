#pragma once

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/properties/PropertyManager.h"

// What tests of crafting give the player, and ask about him.
namespace Lotmark::Purse {

inline std::int64_t Count(std::string_view currency) {
    return Core::Store()->GetCurrencyCount(currency);
}

inline void Set(std::string_view currency, std::int64_t count) {
    Core::Store()->SetCurrencyCount(currency, count);
}

inline void SetParts(const std::string& rarity, int count) {
    for (const char* type : {"_Engine", "_Gearbox", "_Suspension", "_Tyres"}) Set(rarity + type, count);
}

inline void SetLevel(const std::string& car, int level) {
    PropertyManager::Save(car + "_Stars", level);
}

inline void Own(const std::string& car, int level = 0) {
    Core::Store()->UnlockStoreItem(car);
    SetLevel(car, level);
}

// Exactly the Gold for all levels of the hatchback, and more parts than those take.
inline void FillForAllLevels() {
    Set("Gold", 10500);
    for (const char* rarity : {"Common", "Rare", "Legendary"}) SetParts(rarity, 10);
}

} // namespace Lotmark::Purse
