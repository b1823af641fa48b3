#pragma once

#include "engine/scene/Component.h"
#include "game/garage/customizing/PartType.h"
#include "game/vehicles/setup/VehicleItem.h"

namespace engine {
class Camera;
}

namespace Lotmark::Garage {

// The places of a car's model at which something can be changed, each with a view of its own.
class CustomizableParts final : public engine::Component {
    DESCRIBED(CustomizableParts)

public:
    // For parts that change how the car drives.
    struct Slot {
        std::string name;
        bool isAvaible = true;
        Kordyn::VehicleItem::Axel placement = Kordyn::VehicleItem::Axel::None;
        std::vector<std::string> partsTypes; // whole names of their classes
        engine::Handle<engine::Camera> partCamera;
    };
    // For parts that change how it looks.
    struct PartCamera {
        Customization::PartType type = Customization::PartType::HOOD;
        engine::Handle<engine::Camera> camera;
    };

    std::vector<Slot> allParts;
    std::vector<PartCamera> cameraPositions; // by the number of the type

    // These go round the available slots. An empty slot before the first step, and when there is none.
    Slot CurrentPart() const;
    Slot NextPart();
    Slot PreviousPart();

private:
    int AvailableCount() const;

    int currentPart = -1;
};

} // namespace Lotmark::Garage
