#pragma once

#include "game/world/map/RadarWindow.h"

namespace engine {
class RawImage;
}

namespace Nembrio::Effects {
class Effect;
}

namespace Lotmark {

class SlideInEffect;

// A radar with the town's picture beneath its markers.
class MinimapWindow final : public RadarWindow {
    DESCRIBED(MinimapWindow)

public:
    static constexpr const char* minimapWindowKey = "UINavigationMinimap";
    static engine::Handle<MinimapWindow> Init();

    engine::Handle<engine::RectTransform> _Map;      // where the picture lies
    engine::Handle<engine::RectTransform> _MapPivot; // its parent, which turns
    engine::Handle<engine::RawImage> cutout; // beside the picture; draws just the part of it that is seen
    engine::Vector2 _MapCenterOffset;

    // What announces a new mission; each may be missing.
    engine::Handle<Nembrio::Effects::Effect> borderRotationEffect;
    engine::Handle<SlideInEffect> showNewMissionEffect;
    std::string audioToPlay;
    std::vector<std::string> windowsToWaitBeforeNotifyAboutNewMission; // keys

    void PlayNewMissionEffects(); // once nothing covers it; calls in the meantime count as one
    bool IsWaitingForWindows() const;
    bool ShowsStreets() const override { return true; }

protected:
    bool CanShow() const override { return config->showMiniMap; }
    const Lotmark::RectGroup& RectGroup() const override { return config->minimapRect; }
    void Initialize() override;
    void UpdateNavigation() override;
    void Zoom() override;

private:
    engine::Routine AnnounceNewMission();

    engine::Vector2 initialMapSize;
    engine::RunningRoutine announcing;
};

} // namespace Lotmark
