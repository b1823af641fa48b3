#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "tests/support/Display.h"
#include "tests/support/EngineTest.h"

namespace engine {

// An engine with a window on a display that exists in memory only.
class WindowTest : public EngineTest {
protected:
    explicit WindowTest(int width = 640, int height = 360);
    ~WindowTest() override;

    // Draws a frame and answers what the window shows.
    Ref<Texture> Picture();
    // A camera in the test's scene, tagged as the main one.
    Handle<Camera> AddCamera(const Vector3& position, const Vector3& target);

private:
    int server = 0; // process that holds the display
};

inline WindowTest::WindowTest(int width, int height) : server(StartDisplay()) {
    application.isHeadless = false;
    Check(Screen::Open("Test", width, height), "the test needs a window");
    Screen::SetVerticalSync(false);
}

inline WindowTest::~WindowTest() {
    Screen::Close();
    StopDisplay(server);
}

inline Ref<Texture> WindowTest::Picture() {
    RunFrames();
    return Screen::Capture();
}

inline Handle<Camera> WindowTest::AddCamera(const Vector3& position, const Vector3& target) {
    Handle<SceneObject> object = Create("Camera");
    object->SetTag("MainCamera");
    object->Transform().SetPosition(position);
    object->Transform().LookAt(target);
    return object->Add<Camera>();
}

} // namespace engine
