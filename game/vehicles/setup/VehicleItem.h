#pragma once

#include "game/common/catalogues/Item.h"

namespace Kordyn {

// Something that can be fitted to a vehicle.
class VehicleItem : public Lotmark::Item {
    DESCRIBED(VehicleItem)

public:
    // These names are in the keys of players' saves.
    enum class Axel { None = 0, AnyAxel = 1, FrontAxel = 2, RearAxel = 3, OtherAxel = 4 };

    std::string id;
    std::string displayName; // key of a text
    Axel axel = Axel::None;  // where it fits

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return displayName; }
};

} // namespace Kordyn
