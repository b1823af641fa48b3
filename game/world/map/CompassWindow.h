#pragma once

#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

// A strip that marks each point before the camera where it lies across the picture, the larger the nearer.
class CompassWindow : public NavigationWindow, public IConfigUpdate<UINavigationConfig> {
    DESCRIBED(CompassWindow)

public:
    static constexpr const char* compassWindowKey = "UINavigationCompass";
    static engine::Handle<CompassWindow> Init(); // none when the configuration has it off

    engine::Handle<engine::SceneObject> strip; // hidden while it is empty; may be none

    void UpdateConfig(engine::Ref<UINavigationConfig> newConfig) override;

protected:
    bool CanShow() const override { return config->showCompass; }
    const Lotmark::RectGroup& RectGroup() const override { return config->compassRect; }
    bool Takes(const NavigationPoint& point) const override { return point.showsOnCompass; }
    void ChangeItemPosition(NavigationItem& item) override;
    void UpdateNavigation() override;
};

} // namespace Lotmark
