/*
 * Declares the bridge for icons of other games, which are placed either by scene icon id or by
 * screen position. What it shares with other such bridges comes from the ShownIcons base.
 */
#pragma once

#include "framework/plugins/interfaces/ShownIcons.h"

namespace PM::CoreModule {

// The plug-in manager's icons of other games.
class InteractiveIcons : public Nembrio::Plugins::ShownIcons {
public:
    bool IsAvailable() const override;

    void RegisterSceneInteractiveIcon(int iconId) override;
    void UnregisterSceneInteractiveIcon(int iconId, float secondsToHide) override;
    void RegisterInteractiveIconPlacement(int x, int y, int size) override;
    void UnregisterInteractiveIconPlacement(int x, int y, float secondsToHide) override;
    void InitializeCoreUIInteractiveIcon(engine::SceneObject& iconObject) override;
};

} // namespace PM::CoreModule
