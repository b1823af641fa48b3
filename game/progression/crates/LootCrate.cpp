/*
 * Rolls the contents of a crate and lists its chances for display. GenerateItems asks each reward
 * slot for at most one item, draws the real part where the item is a random one, and adds up equal
 * currencies. Probabilities rolls nothing: LineOf describes each possible item and MergeLine joins
 * those that match. Drawing parts also changes the weights in ItemGenerator, so GenerateItems is
 * no harmless preview.
 */
#include "game/progression/crates/LootCrate.h"

#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "framework/core/logging/Log.h"
#include "game/progression/crates/ItemGenerator.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(LootReward) {
    c.FIELD(items);
}
DESCRIBE(LootCrate) {
    c.FIELD(ID).FIELD(timeToOpen).FIELD(timeToUnlock).FIELD(rewards);
}

namespace {

// A chance close to 1 becomes exactly 1, because MergeLine tells sure items from possible ones by
// comparing with 1.
LootDropProbability LineOf(const LootItem& item) {
    return {.intervaled = item.rangeMin != item.rangeMax,
            .isRandomItem = item.IsRandomPart(),
            .chance = Approximately(item.chance, 1.f) ? 1 : item.chance,
            .quantity = item.rangeMin,
            .currency = item.IsRandomPart() ? TextOfValue(ClassOf<ItemType>(), &item.type) : item.currency,
            .rarity = item.rarity};
}

// Random parts match by type and rarity, currencies by id alone. Sure lines of 2 and 3 become one
// of 5.
void MergeLine(std::vector<LootDropProbability>& lines, const LootDropProbability& line) {
    auto same = std::ranges::find_if(lines, [&](const LootDropProbability& other) {
        return other.currency == line.currency && (!line.isRandomItem || other.rarity == line.rarity);
    });
    if (same == lines.end()) return lines.push_back(line);
    // A merely possible item adds nothing to a line that is already there.
    if (line.chance < 1) return;
    // A sure item takes the place of a possible one, quantity included.
    if (same->chance < 1) {
        *same = line;
        return;
    }
    same->quantity += line.quantity;
    same->intervaled |= line.intervaled;
}

} // namespace

// The chances share one draw: with 0.2 and 0.5, a draw of 0.6 gives the second item and 0.9 gives
// none.
Ref<LootItem> LootReward::GenerateItem() const {
    float drawn = Random::Shared().Value();
    float sum = 0;
    for (const Ref<LootItem>& item : items) {
        sum += item->chance;
        // A copy, since GenerateItems writes the drawn part into it.
        if (drawn <= sum) return Make<LootItem>(*item);
    }
    return nullptr;
}

LootItems LootCrate::GenerateItems() const {
    LootItems contents;
    for (const LootReward& reward : rewards) {
        Ref<LootItem> item = reward.GenerateItem();
        if (!item) continue;
        int count = Random::Shared().RangeInclusive(item->rangeMin, item->rangeMax);
        // The type is kept, so the contents still show which items were random parts. A failed
        // draw drops the item.
        if (item->IsRandomPart() && item->TryGenerateCurrency(true).ends_with(ItemGenerator::invalidItem))
            continue;
        // Compares drawn ids, so two slots that both yield "Rare_Engine" share one entry, at the
        // place of the first.
        auto same = std::ranges::find(contents, item->currency,
                                      [](const auto& entry) { return entry.first->currency; });
        if (same != contents.end())
            same->second += count;
        else
            contents.emplace_back(item, count);
    }
    for (const auto& [item, count] : contents)
        Log::InfoFormat("Generated item: {0}[{1}]", item->currency, count);
    return contents;
}

std::vector<LootDropProbability> LootCrate::Probabilities() const {
    std::vector<LootDropProbability> lines;
    for (const LootReward& reward : rewards) {
        for (const Ref<LootItem>& item : reward.items) MergeLine(lines, LineOf(*item));
    }
    return lines;
}

} // namespace Lotmark
