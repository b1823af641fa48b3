/*
 * Declares the icon part, which takes its availability from the configuration and has the
 * registration calls of its base overridden with logging ones.
 */
#pragma once

#include "framework/plugins/interfaces/ShownIcons.h"
#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// Icons without pictures: only the list of those that count as shown.
class InteractiveIcons : public TestPart<Plugins::ShownIcons> {
public:
    // False until Initialize has fetched the node; after that the setting decides, which is true
    // by default.
    bool IsAvailable() const override { return node && node->ads.interactiveIcons.isAvailable; }

    void RegisterSceneInteractiveIcon(int iconId) override;
    void UnregisterSceneInteractiveIcon(int iconId, float secondsToHide) override;
    void RegisterInteractiveIconPlacement(int x, int y, int size) override;
    void UnregisterInteractiveIconPlacement(int x, int y, float secondsToHide) override;
    void InitializeCoreUIInteractiveIcon(engine::SceneObject& iconObject) override;
};

} // namespace Nembrio::TestPlugins
