#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

// A badge that is locked until the player has its vehicle. No missions are counted for one, so it reads 0/0.
class MissionCountForSpecifiedVehicle final : public engine::Component {
    DESCRIBED(MissionCountForSpecifiedVehicle)

public:
    engine::Handle<engine::SceneObject> stateUnlocked;
    engine::Handle<engine::SceneObject> stateLocked;
    engine::Handle<Nembrio::UI::Label> label;
    std::string vehicleType; // empty: that of the GarageObjectID here or above

    void SetGarageVehicle(const std::string& type); // the store item stays that of the start
    void Refresh();

    void OnStarted() override;

private:
    std::string iap;
};

} // namespace Lotmark
