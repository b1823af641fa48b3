/*
 * Ties the fields of the loot configurations to their serialized names and finds the images of a
 * crate. Besides the fields, the descriptions name retired sheet columns, which have no member to
 * hold them. Renaming a field here therefore changes which configurations can be read.
 */
#include "game/progression/crates/LootConfigNodes.h"

#include "engine/base/Format.h"
#include "framework/core/serialization/Attributes.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Serialization::Retired;
using SheetTexts = std::vector<std::string>;
using SheetNumbers = std::vector<int>;

// A configuration may also hold the columns of the sheets that it was made from.
DESCRIBE(LootContentConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.With(Retired<SheetTexts>("Name"));
    for (auto column : {"TimeToOpen", "TimeToUnlock"}) c.With(Retired<SheetNumbers>(column));
    // Builds the names from "Reward1_Item1_Name" to "Reward4_Item3_Chance": 4 rewards, 3 items and
    // 3 columns make 36. They limit only these old columns, not the number of rewards in a
    // LootCrate.
    for (int reward : {1, 2, 3, 4}) {
        for (int item : {1, 2, 3}) {
            for (auto column : {"Name", "QuantityRange", "Chance"})
                c.With(Retired<SheetTexts>(Format("Reward{0}_Item{1}_{2}", reward, item, column)));
        }
    }
    c.FIELD(socialCrates).FIELD(cargoCrates).FIELD(initialCargoContent);
}
DESCRIBE(LootOrderConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    for (auto column : {"CargoOrder", "SocialOrder"}) c.With(Retired<SheetTexts>(column));
    c.FIELD(socialCollectingPath).FIELD(cargoCollectingPath);
}
DESCRIBE(LootTimeSkipConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.With(Retired<SheetTexts>("PriceCurrency"));
    for (auto column : {"Time", "PriceAmount"}) c.With(Retired<SheetNumbers>(column));
    c.FIELD(lootTimeSkipFunction);
}
DESCRIBE(LootCrateImageSet) {
    c.FIELD(crateID).FIELD(shelfImage).FIELD(iconImage).FIELD(animatedMesh);
}
DESCRIBE(LootCrateImagesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(lootCrateImageSet).FIELD(randomCargoCrateImageAssetPath);
    c.FIELD(randomSocialCrateImageAssetPath).FIELD(randomCrateImagePath);
}

// The first set with this id wins. The result is a copy, and for an unknown id its paths are
// empty, so callers need no null check but must expect empty paths.
LootCrateImageSet LootCrateImagesConfigNode::Of(std::string_view crateID) const {
    auto found = std::ranges::find(lootCrateImageSet, crateID, &LootCrateImageSet::crateID);
    return found != lootCrateImageSet.end() ? *found : LootCrateImageSet();
}

} // namespace Lotmark
