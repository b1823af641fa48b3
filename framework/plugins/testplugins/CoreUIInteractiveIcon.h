#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/EventHandler.h"

namespace engine {
class RawImage;
}

namespace Nembrio::TestPlugins {

// The place of an icon in a window. It draws nothing, and tells when its window comes and goes.
class CoreUIInteractiveIcon : public engine::Component, public engine::EventHandler {
    DESCRIBED(CoreUIInteractiveIcon)

public:
    engine::Handle<engine::RawImage> image; // else the first one below

    engine::Event<> Clicked;
    engine::Event<> Shown;
    engine::Event<> Hidden;

    void Show() { Shown.Raise(); }
    void Hide() { Hidden.Raise(); }
    void Click() { Clicked.Raise(); }

    void OnCreated() override;
    void OnPointerDown(engine::PointerEvent&) override {} // keeps the press from what lies above it
    void OnPointerClick(engine::PointerEvent&) override { Click(); }

private:
    void OnWindowWillShow();
    void OnWindowWillHide();
};

} // namespace Nembrio::TestPlugins
