#include "game/progression/crates/LootHandler.h"

#include "engine/base/Text.h"
#include "engine/render/Sprite.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "game/progression/crates/GenericItem.h"

namespace Lotmark {

using namespace engine;

LootHandler::Shelf& LootHandler::CargoCratesLocked() {
    static Shelf shelf;
    return shelf;
}

LootHandler::Shelf& LootHandler::SocialCratesLocked() {
    static Shelf shelf;
    return shelf;
}

bool LootHandler::GiveCrateLocked(const std::string& crateId) {
    Shelf& shelf = Contains(crateId, "Social") ? SocialCratesLocked() : CargoCratesLocked();
    auto free = std::ranges::find(shelf, "", &Crate::id);
    if (free != shelf.end()) free->id = crateId;
    return free != shelf.end();
}

void LootHandler::AddItemsToPlayer(const Items& items) {
    for (const auto& [item, count] : items) Core::Store()->AddCurrency(item->currency, count);
}

Ref<Sprite> LootHandler::GetRandomCrateImage(bool) {
    return resources.Load<Sprite>("Pictures/Icons/crate");
}

} // namespace Lotmark
