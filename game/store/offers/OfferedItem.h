#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/config/ExternalUpdates.h"

namespace engine {
class Sprite;
}

namespace Shop {

// Something that the shop sells or gives away. Offers of parts and gifts are saved.
class OfferedItem : public engine::Described, public Nembrio::IKeyedEntry {
    DESCRIBED(OfferedItem)

public:
    std::string name = "New Item"; // by which other features find it
    std::string nameLocalKey;
    std::string marketingTextTopKey;
    std::string marketingTextBottomKey; // any key marks a pack as the most popular
    std::string storeItemKey;           // empty for a gift
    std::int64_t offeredAmount = 0;
    float marketingTopAmount = 0; // per cent that a pack gives on top
    bool removeAds = false;
    int limit = 0;     // how many more times it can be had; below -5: without end
    int baseLimit = 0; // what a renewal makes of the limit

    bool CanBeHad() const { return limit >= 1 || limit < -5; }
    bool HaveTopMarketingText() const { return !marketingTextTopKey.empty(); }
    bool HaveBottomMarketingText() const { return !marketingTextBottomKey.empty(); }
    void ResetQuantity() { limit = baseLimit; }
    std::string EntryKey() const override { return name; }

    virtual bool IsWhole() const; // all that it stands for is there; a patch may have taken some of it out
    virtual void Consume() {}     // hands over what the binding of its store item doesn't
};

// A pack of Diamonds.
class OfferedDiamonds final : public OfferedItem {
    DESCRIBED(OfferedDiamonds)

public:
    static constexpr const char* diamondsID = "Diamonds";

    std::string imagePath;

    engine::Ref<engine::Sprite> Image() const;
};

// A pack of Gold.
class OfferedGold final : public OfferedItem {
    DESCRIBED(OfferedGold)

public:
    static constexpr const char* goldID = "Gold";

    std::string imagePath;

    engine::Ref<engine::Sprite> Image() const;
};

// A crate that opens as soon as it is bought.
class OfferedCrate final : public OfferedItem {
    DESCRIBED(OfferedCrate)

public:
    std::string crateID;

    bool IsWhole() const override;
    void Consume() override;
};

// A car part, which is a currency of the store.
class OfferedPart final : public OfferedItem {
    DESCRIBED(OfferedPart)

public:
    std::string partCurrency;
    std::string imagePath;
    bool isAvailable = false; // drawn into the present offer

    engine::Ref<engine::Sprite> Image() const;
    void Consume() override;
};

// Several things for one price.
class OfferedSpecialItem final : public OfferedItem {
    DESCRIBED(OfferedSpecialItem)

public:
    std::vector<std::string> itemNames;
    std::vector<std::string> itemImagePaths;

    engine::Ref<engine::Sprite> Image(std::size_t index) const;
};

} // namespace Shop
