#pragma once

#include "game/world/map/CompassWindow.h"

namespace Lotmark {

// A round view with the car in its middle. It also discovers the missions that the car comes near.
class RadarWindow : public CompassWindow {
    DESCRIBED(RadarWindow)

public:
    static constexpr const char* radarWindowKey = "UINavigationRadar";
    static engine::Handle<RadarWindow> Init();

    engine::Handle<engine::RectTransform> _Container;  // of the markers
    engine::Handle<engine::RectTransform> _PlayerIcon; // unturned it points to the right
    engine::Handle<engine::RectTransform> northMark;   // in the container, and kept upright; may be none
    bool _RotateMap = true;                            // ahead is up; off, north is
    float _Ratio = 0.42f;                              // its range as a share of its height
    float _RadarDisatnce = 100;                        // metres within which it discovers
    float _ScaleFactor = 1;                            // units of the view for a metre
    engine::Vector3 rotationOffset;                    // degrees

protected:
    bool CanShow() const override { return config->showRadar; }
    const Lotmark::RectGroup& RectGroup() const override { return config->radarRect; }
    bool Takes(const NavigationPoint&) const override { return true; }
    engine::Handle<engine::SceneObject> NavigationItemParent() const override;
    void ChangeItemPosition(NavigationItem&) override {}
    void SetItemInfo(NavigationPoint& point, NavigationItem& item) override;
    void PositionAndShow() override;
    void UpdateNavigation() override;

    float Scale() const { return _ScaleFactor * ZoomLevel(); }

private:
    void Place(NavigationItem& item, engine::Vector2 place, const engine::Quaternion& upright) const;
    void HandleItemUnlocked(NavigationItem& item);

    float radarRange = 0; // units of the view
    float side = 1;       // -1 while the picture is mirrored, and this view with it
};

} // namespace Lotmark
