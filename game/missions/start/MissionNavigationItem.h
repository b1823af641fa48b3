#pragma once

#include "game/world/map/GPSTargetNavigation.h"

namespace Lotmark {

class LotmarkMission;

// The marker of a mission, which keeps the mission's colour in every state.
class MissionNavigationItem : public GPSTargetNavigation {
    DESCRIBED(MissionNavigationItem)

public:
    void OpenMissionWindow();

    void Select() override;
    void Confirm() override; // the arrows lead there, and its panel opens
    void Unlock() override;  // unless more than its discovery is missing
    void SetStateColor(const std::optional<NavigationPointState>&) override {}
    void OnStarted() override;

private:
    engine::Ref<LotmarkMission> Mission() const; // may be none
};

} // namespace Lotmark
