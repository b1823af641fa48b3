#pragma once

#include "framework/plugins/interfaces/IAds.h"

namespace PM::CoreModule {

// The plug-in manager's icons of other games.
class InteractiveIcons : public Nembrio::Plugins::IInteractiveIcons {
public:
    const Nembrio::Plugins::Texts& ShownVariants() const override { return shownVariants; }
    bool IsShown() const override { return !shownVariants.empty(); }
    bool IsAvailable() const override;

    void RegisterSceneInteractiveIcon(int iconId) override;
    void UnregisterSceneInteractiveIcon(int iconId, float secondsToHide) override;
    void RegisterInteractiveIconPlacement(int x, int y, int size) override;
    void UnregisterInteractiveIconPlacement(int x, int y, float secondsToHide) override;
    void InitializeCoreUIInteractiveIcon(engine::SceneObject& iconObject) override;

    void Show(const std::string& variant) override;
    void Hide(const std::string& variant) override;

private:
    Nembrio::Plugins::Texts shownVariants;
};

} // namespace PM::CoreModule
