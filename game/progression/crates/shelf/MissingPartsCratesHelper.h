#pragma once

#include "game/garage/crafting/CraftingCost.h"
#include "game/garage/crafting/CraftingNode.h"

namespace Lotmark {

namespace Garage {
class CustomizePartInfo;
}

// What missing parts cost: a table with the rows "Social" and "Cargo".
class MissingPartsCratesDataConfig final : public Garage::CraftingNode<MissingPartsCratesDataConfig> {
    DESCRIBED(MissingPartsCratesDataConfig)

public:
    static constexpr std::string_view configKey = "lotmark_MissingPartsCratesData";
    using Column = std::vector<std::string>;

    std::string goldCurrency; // is not sold for customising
    std::string videoVariantKey = "videoForCrate";
    Column Type;
    Column Common, Rare, Legendary; // Diamonds for one part
    Column Video_Threshold;         // up to this price a video will do

    int Cell(const Column& column, bool isSocial, int otherwise) const;
};

// Works out which parts the player lacks, and their price in Diamonds.
class MissingPartsCratesHelper {
public:
    using Costs = Garage::CraftingCosts;

    // Only what has a price is in it.
    struct Offer {
        Costs missingParts;
        int diamonds = 0;
    };

    static Costs GetMissingParts(const Costs& costs);
    // Gives 0 for what is no part.
    static int GetPartValueInDiamonds(const Garage::CraftingCost& cost, bool isSocial);

    static Offer GetDiamondsCostForCrafting(const std::string& carId);
    static Offer GetDiamondsCostForUpgrade(const std::string& carId);
    static Offer GetDiamondsCostForCustomization(const Garage::CustomizePartInfo& part);

    static int GetVideoThreshold(bool isSocial);
    static std::string GetVideoVariantKey() { return MissingPartsCratesDataConfig::Read()->videoVariantKey; }
    static bool IsVideoAvailable();

private:
    static Offer OfferFor(const Costs& costs, bool isSocial);
};

} // namespace Lotmark
