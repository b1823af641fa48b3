/*
 * Builds a craftable car from one row of sheet cells and prices it through the store. The
 * constructor joins the row with the vehicle and garage catalogues, so these have to be filled
 * before it runs; where it finds no entry it logs, stops early and leaves the remaining fields at
 * their defaults. A cell that should hold a number and does not raises an exception instead. The
 * name key and the price are looked up by the id taken from the vehicle's entry.
 */
#include "game/garage/crafting/CraftingCarInfo.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/crafting/CraftingCarsInfo.h"
#include "game/garage/crafting/CraftingConfigNode.h"
#include "game/garage/scene/GaragesInfo.h"

#include <array>

namespace Lotmark::Garage {

using namespace engine;
using Nembrio::Log;

DESCRIBE(CraftingCarInfo) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(vehicle).FIELD(garage).FIELD(price).FIELD(maxUpgrades);
    c.FIELD(renderAssetPath).FIELD(carGarageSymbolAssetPath).FIELD(craftingData).FIELD(baseUpgradeValues);
}

namespace {

// Positions of cells in a row. The parts fill cells 4 to 11 as pairs, so MaxUpgradesCell is also
// the end of the loop over them. Cell 2 has no name here because nothing reads it.
enum SheetCell {
    VehicleCell = 0,
    GarageCell = 1,
    PriceAmountCell = 3,
    FirstPartCell = 4, // name and amount, four times
    MaxUpgradesCell = 12,
    FirstValueCell = 13,
    NameCell = 17
};

template <class T>
T NumberOfCell(std::optional<T> parsed) {
    if (!parsed) throw std::invalid_argument("a cell of a crafting car holds no number");
    return *parsed;
}

CraftingData PartsOfRow(const std::vector<std::string>& row) {
    OrderedMap<std::string, int> amounts;
    // The name cells are 4, 6, 8 and 10, each followed by its amount.
    for (int cell = FirstPartCell; cell < MaxUpgradesCell; cell += 2) {
        // All four names have to differ, and two empty ones count as the same.
        if (amounts.Contains(row[cell])) throw std::invalid_argument("a crafting car names a part twice");
        amounts.Add(row[cell], NumberOfCell(ParseInt(row[cell + 1])));
    }
    return CraftingData(amounts);
}

UpgradeValues ValuesOfRow(const std::vector<std::string>& row) {
    std::array<float, 4> values;
    // Reads cells 13 to 16 and keeps the order of the columns.
    for (int i = 0; i < 4; ++i) values[i] = NumberOfCell(ParseFloat(row[FirstValueCell + i]));
    return UpgradeValues(values);
}

} // namespace

CraftingCarInfo::CraftingCarInfo(std::vector<std::string> row) {
    if (row.size() < CraftingCarsConfigNode::numberOfColumns) {
        Log::Info("CraftingCar.CraftingCar(string[]) not enough parameters");
        // Padding with empty cells keeps the fixed positions below, up to 17, inside a short row.
        row.resize(CraftingCarsConfigNode::numberOfColumns);
    }
    vehicle = row[VehicleCell];
    displayName = row[NameCell];
    Ref<VehicleInfo> info = VehiclesInfo::GetItem(vehicle);
    if (!info) {
        Log::InfoFormat("CraftingCar: could not find vehicle with id: {0}, returning null prematurely",
                        vehicle);
        return;
    }
    id = info->id;
    info->displayName = displayName; // the catalogue and its node share this entry
    renderAssetPath = info->renderAssetPath;
    if (renderAssetPath.empty()) renderAssetPath = CraftingConfigNode::Read()->defaultRenderAssetPath;

    garage = row[GarageCell];
    Ref<GarageInfo> home = GaragesInfo::GetItem(info->garage);
    if (!home) {
        Log::InfoFormat("CraftingCar: could not find garage with id: {0}, returning null prematurely",
                        garage);
        return;
    }
    carGarageSymbolAssetPath = home->garageSymbolResourcesPath;
    if (carGarageSymbolAssetPath.empty())
        carGarageSymbolAssetPath = GaragesInfo::Config()->defaultSymbolAssetPath;

    // The result is dropped on purpose: parsing only makes a row without a number here throw,
    // while the amount itself comes from the store.
    NumberOfCell(ParseInt(row[PriceAmountCell]));
    maxUpgrades = NumberOfCell(ParseInt(row[MaxUpgradesCell]));
    baseUpgradeValues = ValuesOfRow(row);
    // Price() asks the store by id, so id must be set by now.
    price = Price();
    craftingData = PartsOfRow(row);
}

std::string CraftingCarInfo::DisplayNameKey() const {
    return NameKeyOfStoreItem(VehiclesInfoConfigNode::GetVehicleStoreKey(id));
}

Shop::Cost CraftingCarInfo::Price() const {
    return CraftingCost(Core::Store()->DefaultCurrency()->CurrencyID(),
                        int(Core::Store()->GetItemCurrencyCost(id)));
}

} // namespace Lotmark::Garage
