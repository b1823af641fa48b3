#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/garage/customizing/CustomizePartInfo.h"

namespace Lotmark::Garage {

// How rare a part for customising is.
class CustomizePartRarity : public Item {
    DESCRIBED(CustomizePartRarity)

public:
    std::string id;
    std::string nameLocaleKey;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

// One kind of part, with those of all cars.
class CustomizePartType : public Item {
    DESCRIBED(CustomizePartType)

public:
    std::string id; // the name of a PartType
    std::string smartPropertyPrefix;
    std::string nameLocaleKey;
    std::vector<engine::Ref<CustomizePartInfo>> parts;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

// A car that can be customised.
class CustomizeCarInfo : public Item {
    DESCRIBED(CustomizeCarInfo)

public:
    std::string id;
    std::string displayName;
    std::string vehicle;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override;
};

// What cars can be customised with, and what it costs. A car's parts of one type stand in the order of its
// CompatibileParts.
class CustomizeConfigNode : public ItemsConfigNode<CustomizePartInfo> {
    DESCRIBED(CustomizeConfigNode)

public:
    static constexpr std::string_view configKey = "CustomizeConfig";
    std::string Key() const override { return std::string(configKey); }

    std::vector<engine::Ref<CustomizePartRarity>> rarities;
    std::vector<engine::Ref<CustomizePartType>> types;

    List GetAvailableParts(std::string_view vehicleId, std::string_view partType) const;
    // In the order of the vehicle's `availableParts`, with none for an unknown id.
    static List GetAvailableVehiclesParts(std::string_view vehicleId);

    // None for an unknown id.
    static engine::Ref<CustomizePartInfo> GetPart(std::string_view partId);
    static engine::Ref<CustomizePartType> GetPartTypeInfoByPartTypeId(std::string_view partTypeId);
    static engine::Ref<CustomizePartType> GetPartTypeById(std::string_view partId);
};

// The same catalogue as the columns of a sheet. The game does not read it.
class CustomizeConfigReader : public ItemsConfigNode<CustomizePartInfo> {
    DESCRIBED(CustomizeConfigReader)

public:
    static constexpr std::string_view configKey = "CustomizeReaderConfig";
    std::string Key() const override { return std::string(configKey); }

    bool overrideConfigs = false;
    std::vector<std::string> CustomizationID, CarID, CustomizationType, PriceName, PriceAmount;
    std::vector<std::string> ReqPart1Name, ReqPart2Name, ReqPart3Name, ReqPart4Name;
    std::vector<std::string> ReqPart1Quantity, ReqPart2Quantity, ReqPart3Quantity, ReqPart4Quantity;
};

// The catalogue of the parts for customising.
class CustomizePartsInfo : public Catalogue<CustomizePartsInfo, CustomizeConfigNode> {
    DESCRIBED(CustomizePartsInfo)

public:
    static engine::Ref<CustomizePartType> GetPartTypeInfoByPartTypeId(std::string_view partTypeId);
    static engine::Ref<CustomizePartType> GetPartTypeById(std::string_view partId);
};

} // namespace Lotmark::Garage
