#pragma once

#include "engine/base/Event.h"
#include "engine/base/IntVector2.h"
#include "engine/base/Rect.h"
#include "engine/render/Texture.h"

namespace engine {

// A size that the picture may have, with the display's rate.
struct Resolution {
    int width = 0;
    int height = 0;
    float refreshRate = 60; // hertz

    bool operator==(const Resolution&) const = default;
};

// The picture that the player sees and the window it is in. Pixels count from the lower left. Without a
// window it keeps the same answers for a screen of 1920 x 1080.
class Screen {
public:
    // Opens the window and OpenGL; false, with an error in the log, when there is no display. One that has to
    // fit and is too large for the display opens maximised.
    static bool Open(const std::string& title, int width = 1280, int height = 720, bool mustFit = false);
    static void Close();
    static bool HasDisplay(); // the open window can be seen; without a display it only draws into memory
    static bool IsOpen();
    static void* Window(); // the SDL_Window, or none: engine/input reads its events

    static int Width();
    static int Height();
    static float DotsPerInch();
    static Rect SafeArea(); // the whole picture, unless a test set another
    static void SetSafeArea(const Rect& area);
    static float RefreshRate();

    // The display never changes its mode: a smaller picture is stretched over the screen.
    static std::vector<Resolution> Resolutions();
    static Resolution Current();
    static void SetResolution(int width, int height, bool fullScreen, float refreshRate = 0);
    static bool IsFullScreen();
    static void SetVerticalSync(bool on);
    static bool HasVerticalSync();
    // 0.25 to 4: fewer or more pixels for the world only; the user interface keeps its own.
    static float WorldScale();
    static void SetWorldScale(float scale);
    static void ShowPointer(bool shown);

    // From a place in the window, counted from its upper left, to a pixel of the picture.
    static Vector2 FromWindow(const Vector2& place);

    // What was shown last, or none without a window.
    static Ref<Texture> Capture();

    inline static Event<> sizeChanged;

    // For the drawing: pixels of the window, taking over its size, and showing the finished picture.
    static std::pair<int, int> WindowSize();
    static void FollowWindow();
    static void Show();
};

} // namespace engine
