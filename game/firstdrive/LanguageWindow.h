/*
 * Declares a window that fills a list with language buttons and marks the active one by colour.
 */
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Template.h"
#include "framework/ui/windows/StandardWindow.h"

namespace Lotmark::FirstDrive {

// Offers each language by its own name.
class LanguageWindow final : public Nembrio::UI::StandardWindow {
    DESCRIBED(LanguageWindow)

public:
    engine::Handle<engine::SceneObject> list;
    // What it creates needs a Button and an Image on its root, and a Label that GetBelow can find.
    engine::Ref<engine::Template> button;
    engine::Color activeColor = {0.14f, 0.52f, 1, 1};
    engine::Color otherColor = {0.27f, 0.33f, 0.46f, 1};

protected:
    void Initialize() override;

private:
    void MarkActive();
};

} // namespace Lotmark::FirstDrive
