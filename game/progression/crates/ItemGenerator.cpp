/*
 * Draws a part by weight and then shifts the weights, so that luck evens out over many draws.
 * GetRandomItem takes the list for the item type, fetches one weight per part and rarity from the
 * data service, draws, and passes the drawn part to NoteDrawn and the others to NotePassedOver.
 * The weights outlive the call, so each successful draw can influence later ones. The
 * configuration decides which of these shifts take place and how far they go.
 */
#include "game/progression/crates/ItemGenerator.h"

#include "engine/base/Random.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/core/services/IDataService.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;
using Nembrio::Serialization::Retired;

DESCRIBE(ItemGeneratorConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.With(Retired<bool>("performTest"))
        .With(Retired<int>("testsAmount"))
        .With(Retired<int>("recordsAmount"));
    c.FIELD(socialRandomParts).FIELD(cargoRandomParts);
    c.FIELD(adaptiveProbabilityUseIncreaseStep).FIELD(adaptiveProbabilityUseDecreaseStep);
    c.FIELD(adaptiveProbabilityIncreaseStep).FIELD(adaptiveProbabilityDecreaseStep);
    c.FIELD(adaptiveProbabilityUpperLimit).FIELD(adaptiveProbabilityLowerLimit);
    c.FIELD(adaptiveProbabilityResetCount);
}

namespace {

using PartWeight = Ref<Nembrio::SmartProperty<float>>;

// Weights may fall below zero when the lower limit is negative; such a part counts as zero here
// and in DrawByWeight.
float TotalWeight(const std::vector<PartWeight>& weights) {
    float total = 0;
    for (const PartWeight& weight : weights) total += std::max(weight->Value(), 0.f);
    return total;
}

// Evenly when none has any weight.
std::size_t DrawByWeight(const std::vector<PartWeight>& weights) {
    float total = TotalWeight(weights);
    if (total <= 0) return Random::Shared().Range(0, int(weights.size()));
    // Weights 1, 2 and 1 total 4. A draw of 2.5 passes the first sum, 1, and stops at the second,
    // 3, which picks index 1.
    float drawn = Random::Shared().Range(0.f, total);
    float sum = 0;
    // The last part is left out of the loop and takes whatever remains, so rounding in the sums
    // cannot leave the draw without a result.
    for (std::size_t i = 0; i + 1 < weights.size(); ++i) {
        sum += std::max(weights[i]->Value(), 0.f);
        if (drawn <= sum) return i;
    }
    return weights.size() - 1;
}

// Lowers the weight of the drawn part, no further than the lower limit, and counts the draw. With
// a reset count of 3, the third draw puts the weight back to 1 and the counter to 0.
void NoteDrawn(const ItemGeneratorConfigNode& rules, const PartWeight& weight, const std::string& partId) {
    if (rules.adaptiveProbabilityUseDecreaseStep)
        weight->SetValue(std::max(weight->Value() - rules.adaptiveProbabilityDecreaseStep,
                                  rules.adaptiveProbabilityLowerLimit));
    // Below 1, draws are not even counted.
    if (rules.adaptiveProbabilityResetCount < 1) return;
    auto draws = Core::Data()->GetProperty<int>("lootDynamicItemResetCount_" + partId, 0);
    draws->SetValue(draws->Value() + 1);
    if (draws->Value() < rules.adaptiveProbabilityResetCount) return;
    // Comes after the decrease and replaces its result, whatever the limits are.
    weight->SetValue(1);
    draws->SetValue(0);
}

// With a step of 0.2 and an upper limit of 1, a weight of 0.9 becomes 1, not 1.1.
void NotePassedOver(const ItemGeneratorConfigNode& rules, const PartWeight& weight) {
    if (rules.adaptiveProbabilityUseIncreaseStep)
        weight->SetValue(std::min(weight->Value() + rules.adaptiveProbabilityIncreaseStep,
                                  rules.adaptiveProbabilityUpperLimit));
}

} // namespace

// Returns the bare part id, without the rarity. An empty list ends the call before any weight is
// touched.
std::string ItemGenerator::GetRandomItem(ItemType type, const std::string& rarity) {
    std::vector<std::string> parts = GetRandomPartsItems(type);
    if (parts.empty()) return invalidItem;

    Ref<ItemGeneratorConfigNode> rules = ItemGeneratorConfigNode::Read();
    std::vector<PartWeight> weights;
    for (const std::string& part : parts)
        weights.push_back(
            Core::Data()->GetProperty<float>("lootDynamicItemChance_" + rarity + "_" + part, 1.f));
    // Lifts all weights together once none is positive: with a lower limit of -0.5, a weight of
    // -0.2 becomes 0.3. If the total still is not positive, as with a limit of 0, DrawByWeight
    // picks evenly.
    if (TotalWeight(weights) <= 0) {
        for (const PartWeight& weight : weights)
            weight->SetValue(weight->Value() + std::abs(rules->adaptiveProbabilityLowerLimit));
    }

    std::size_t drawn = DrawByWeight(weights);
    Log::InfoFormat("Item generation succeeded [{0}]", parts[drawn]);
    // Runs after the draw, so the new weights first count in the next one.
    for (std::size_t i = 0; i < parts.size(); ++i)
        i == drawn ? NoteDrawn(*rules, weights[i], rarity + "_" + parts[i])
                   : NotePassedOver(*rules, weights[i]);
    return parts[drawn];
}

// The rarity goes in front even when nothing was drawn, so a failure must be recognised by the end
// of the text.
std::string ItemGenerator::GetRandomItem(const GenericItem& item) {
    return item.rarity + "_" + GetRandomItem(item.type, item.rarity);
}

// A plain currency has no list: it logs an error and gives an empty one, which GetRandomItem
// answers with invalidItem.
std::vector<std::string> ItemGenerator::GetRandomPartsItems(ItemType type) {
    if (type == ItemType::RandomCraftingPart) return ItemGeneratorConfigNode::Read()->cargoRandomParts;
    if (type == ItemType::RandomCustomizePart) return ItemGeneratorConfigNode::Read()->socialRandomParts;
    Log::Error("Tried to get unknown random part type.");
    return {};
}

Ref<GenericItem> ItemGenerator::GetGenericItem(const std::string& name) {
    return Make<GenericItem>(name, 0);
}

// GenericItem checks ids against this list and the one from CraftingParts.
std::vector<std::string> ItemGenerator::Rarities() {
    Ref<Garage::CraftingRarityConfigNode> node = Garage::CraftingRarityConfigNode::Read();
    std::vector<std::string> names;
    for (const auto& rarity : node->partsRarities) names.push_back(rarity->rarity);
    return names;
}

std::vector<std::string> ItemGenerator::CraftingParts() {
    Ref<Garage::CraftingPartTypeConfigNode> node = Garage::CraftingPartTypeConfigNode::Read();
    std::vector<std::string> ids;
    for (const auto& type : node->partsTypes) ids.push_back(type->id);
    return ids;
}

} // namespace Lotmark
