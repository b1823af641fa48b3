#pragma once

#include "engine/input/DeviceEvents.h"
#include "engine/ui/RectTransform.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {

// A running core and a canvas of 1920 x 1080 pixels that takes the mouse.
class MotionScreen : public Nembrio::CoreTest {
protected:
    MotionScreen() {
        StartCore();
        canvas = FromText("<template><object name='Canvas'><RectTransform/><Canvas/><GraphicRaycaster/>"
                          "<EventDispatcher/></object></template>");
    }

    engine::Handle<engine::SceneObject> Show(const std::string& xml) {
        auto object = engine::Template::FromText("<template>" + xml + "</template>")->Create(canvas);
        RunFrames(2);
        return object;
    }
    static engine::Vector2 PositionOf(engine::Handle<engine::SceneObject> object) {
        return object->Get<engine::RectTransform>()->AnchoredPosition();
    }

    // Presses in the middle of the screen and moves just far enough for a drag to begin.
    void BeginDrag() {
        mouse = {960, 540};
        engine::DeviceEvents::MouseDown(engine::MouseButton::Left, mouse);
        RunFrames();
        DragBy({0, 11});
    }
    void DragBy(engine::Vector2 way) {
        engine::DeviceEvents::MouseMove(mouse += way);
        RunFrames();
    }
    void EndDrag() {
        engine::DeviceEvents::MouseUp(engine::MouseButton::Left, mouse);
        RunFrames();
    }

    engine::Handle<engine::SceneObject> canvas;
    engine::Vector2 mouse;
};

} // namespace Lotmark
