/*
 * Builds the scene that UI tests share: a canvas with a raycaster, and a dispatcher on an object
 * of its own. Tests place images with Element and then act as the mouse; the mouse helpers queue a
 * device event and run frames, so the hooks have been called when the helper returns. A Noting
 * added to an element's object shows which hooks came, and in what order.
 */
#pragma once

#include "engine/input/DeviceEvents.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Image.h"
#include "tests/support/EngineTest.h"

namespace engine {

// A canvas over a screen of 1920 x 1080 pixels, one unit each, and somebody who sends the events.
class ScreenTest : public EngineTest {
protected:
    ScreenTest() {
        canvas = Create("Canvas")->Add<Canvas>();
        canvas->Object().Add<GraphicRaycaster>();
        dispatcher = Create("Events")->Add<EventDispatcher>();
    }

    // A plain element by its lower left corner and size.
    Handle<Image> Element(std::string name, const Rect& area, Handle<SceneObject> parent = nullptr) {
        Handle<Image> image =
            (parent ? parent : Handle<SceneObject>(&canvas->Object()))->CreateChild(name)->Add<Image>();
        // With both anchors in the parent's lower left corner the offsets are the corners
        // themselves: {300, 300, 200, 100} gives (300, 300) and (500, 400).
        image->Rect().SetAnchors({0, 0}, {0, 0});
        image->Rect().SetOffsets(area.Min(), area.Max());
        return image;
    }

    void Press(Vector2 place) {
        DeviceEvents::MouseDown(MouseButton::Left, place);
        RunFrames();
    }
    void Move(Vector2 place) {
        DeviceEvents::MouseMove(place);
        RunFrames();
    }
    void Release(Vector2 place) {
        DeviceEvents::MouseUp(MouseButton::Left, place);
        RunFrames();
    }
    void Click(Vector2 place) {
        // Press runs its frames before the release is sent, so the two never fall into one frame.
        Press(place);
        Release(place);
    }

    Handle<Canvas> canvas;
    Handle<EventDispatcher> dispatcher;
};

// Notes every hook by one letter.
class Noting : public UiComponent, public EventHandler {
    DESCRIBED(Noting)

public:
    void OnPointerEnter(PointerEvent&) override { notes += "e"; }
    void OnPointerExit(PointerEvent&) override { notes += "x"; }
    void OnPointerDown(PointerEvent&) override { notes += "d"; }
    void OnPointerUp(PointerEvent&) override { notes += "u"; }
    void OnPointerClick(PointerEvent&) override { notes += "c"; }

    // Grows in the order of the calls and is not cleared here: a plain click reads "educx".
    std::string notes;
};

} // namespace engine
