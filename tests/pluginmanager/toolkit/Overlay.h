#pragma once

#include "engine/input/DeviceEvents.h"
#include "engine/render/Screen.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Image.h"
#include "pluginmanager/toolkit/OlvexCameraScript.h"
#include "pluginmanager/toolkit/PMCameraController.h"
#include "tests/support/EngineTest.h"

namespace PM {

// The overlay, shown over a screen of 1920 x 1080 pixels.
class OverlayTest : public engine::EngineTest {
protected:
    OverlayTest() {
        Create("Events")->Add<engine::EventDispatcher>();
        PMCameraController::EnableOlvexCamera();
        overlay = &OlvexCameraScript::Instance()->Object();
    }

    // A plain element around a place that counts from the middle of its parent.
    engine::Handle<engine::Image> Element(std::string name, engine::Vector2 middle, engine::Vector2 size,
                                          engine::Handle<engine::SceneObject> parent = nullptr) {
        engine::Handle<engine::Image> image =
            (parent ? parent : overlay)->CreateChild(std::move(name))->Add<engine::Image>();
        image->Rect().SetSizeDelta(size);
        image->Rect().SetAnchoredPosition(middle);
        return image;
    }

    // Fingers; places count from the middle of the screen.
    void Press(engine::Vector2 place, int finger = 1) {
        engine::DeviceEvents::FingerDown(finger, place + middle);
        RunFrames();
    }
    void Move(engine::Vector2 place, int finger = 1, double frameSeconds = 0.02) {
        engine::DeviceEvents::FingerMove(finger, place + middle);
        RunFrames(1, frameSeconds);
    }
    void Release(engine::Vector2 place, int finger = 1) {
        engine::DeviceEvents::FingerUp(finger, place + middle);
        RunFrames();
    }

    engine::Handle<engine::SceneObject> overlay;
    const engine::Vector2 middle = {960, 540};
};

} // namespace PM
