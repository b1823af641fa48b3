#include "game/garage/customizing/CustomizePartInfo.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark::Garage {

DESCRIBE(CustomizePartInfo) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(vehicleID).FIELD(typeS).FIELD(costs);
}

bool CustomizePartInfo::IsBought() const {
    return Core::Data()->GetProperty<bool>(vehicleID + id)->Value();
}

} // namespace Lotmark::Garage
