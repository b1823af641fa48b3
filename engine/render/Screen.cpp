/*
 * Owns the one window with its OpenGL context, and keeps the size of the picture apart from that
 * of the window. Changes of the picture's size go through SetSize, which raises sizeChanged when
 * the numbers really differ. FollowWindow feeds it the window's pixels, until full screen sets
 * isStretched and the picture keeps the size it was given. Without a window the queries answer
 * from the stored size and from defaults.
 */
#include "engine/render/Screen.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/Display.h"
#include "engine/render/Picture.h"
#include "engine/render/drawing/GpuTextures.h"

#include <SDL2/SDL.h>
#include <epoxy/gl.h>

namespace engine {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
int width = 1920; // of the picture
int height = 1080;
bool isStretched = false; // the picture keeps its size whatever the window's
bool hasVerticalSync = false;
float worldScale = 1;
std::optional<Rect> safeArea;

SDL_DisplayMode DisplayMode() {
    SDL_DisplayMode mode = {};
    // SDL answers a negative index on failure, which becomes the first display. Without a window,
    // or if the query fails, the mode stays zero and the next lines fill in 60 Hz and 1920 x 1080.
    if (window) SDL_GetDesktopDisplayMode(std::max(SDL_GetWindowDisplayIndex(window), 0), &mode);
    if (mode.refresh_rate <= 0) mode.refresh_rate = 60;
    if (mode.w <= 0) mode.w = 1920, mode.h = 1080;
    return mode;
}

void SetSize(int newWidth, int newHeight) {
    // A size of zero or less becomes 1. The event comes after both numbers are stored, so that its
    // listeners read the new size.
    newWidth = std::max(newWidth, 1);
    newHeight = std::max(newHeight, 1);
    if (newWidth == width && newHeight == height) return;
    width = newWidth;
    height = newHeight;
    Screen::sizeChanged.Raise();
}

struct Placing {
    SDL_Rect area;
    bool isMaximized = false;
};

// In the middle of what panels leave free, with the frame that the window manager will add.
Placing PlaceInDisplay(int wantedWidth, int wantedHeight) {
    constexpr int frameWidth = 16, frameHeight = 48; // as large as they come
    Placing placing{{int(SDL_WINDOWPOS_CENTERED), int(SDL_WINDOWPOS_CENTERED), wantedWidth, wantedHeight}};
    SDL_Rect free;
    if (SDL_GetDisplayUsableBounds(0, &free) != 0) return placing;
    const int mostWidth = std::max(free.w - frameWidth, 1), mostHeight = std::max(free.h - frameHeight, 1);
    // With 1920 x 1040 free, at most 1904 x 992 fits. A wanted 1920 x 1080 is cut to that and
    // marked for maximising; a wanted 1280 x 720 keeps its size and lands 312 from the left and
    // 136 from the top of the free area.
    if (wantedWidth > mostWidth || wantedHeight > mostHeight) placing.isMaximized = true;
    SDL_Rect& area = placing.area;
    area.w = std::min(wantedWidth, mostWidth);
    area.h = std::min(wantedHeight, mostHeight);
    area.x = free.x + (free.w - frameWidth - area.w) / 2;
    area.y = free.y + (free.h - frameHeight - area.h) / 2;
    return placing;
}

} // namespace

bool Screen::Open(const std::string& title, int newWidth, int newHeight, bool mustFit) {
    // A second call keeps the open window and ignores its arguments.
    if (window) return true;
    // Signals and the end of the program are the application's business.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    // SDL by default asks X11 window managers to stop compositing for its window; "0" leaves it
    // running.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        LogError(std::string("there is no display: ") + SDL_GetError());
        return false;
    }
    // These have to be set before the window is created, because SDL chooses its pixel format and
    // the context's version by them.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    constexpr int centred = SDL_WINDOWPOS_CENTERED;
    const auto [area, isMaximized] =
        mustFit ? PlaceInDisplay(newWidth, newHeight) : Placing{{centred, centred, newWidth, newHeight}};
    window = SDL_CreateWindow(title.c_str(), area.x, area.y, area.w, area.h,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    // The context is null if either step fails, so one check covers both, and Close removes
    // whatever was made.
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        LogError(std::string("the window cannot be opened, which needs OpenGL 3.3: ") + SDL_GetError());
        Close();
        return false;
    }
    // Only now: Wayland ends a program whose window is born maximised, but draws its first frame smaller.
    if (isMaximized) SDL_MaximizeWindow(window);
    Display::Watch();
    isStretched = false;
    // The swap interval belongs to the current context, so this has to follow its creation.
    SetVerticalSync(true);
    Clock::SetDisplayRate(RefreshRate());
    constexpr float mostFrames = 60; // a second; more would only warm the machine
    // A display of 144 Hz gets the cap of 60; at 60 Hz or less the cap is left as it was.
    if (RefreshRate() > mostFrames) Clock::SetFrameRateCap(mostFrames);
    // The window may have other pixels than were asked for, on a dense display or after
    // maximising, so the picture takes its real size.
    FollowWindow();
    return true;
}

void Screen::Close() {
    // The context goes before the window it draws to. Either may be missing when Open failed
    // halfway.
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Screen::HasDisplay() {
    if (!window) return false;
    std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

bool Screen::IsOpen() {
    return window != nullptr;
}
void* Screen::Window() {
    return window;
}
int Screen::Width() {
    return width;
}
int Screen::Height() {
    return height;
}

std::pair<int, int> Screen::WindowSize() {
    // The drawable size is in pixels, which on dense displays can be larger than the window's size
    // in screen units.
    int pixelWidth = width, pixelHeight = height;
    if (window) SDL_GL_GetDrawableSize(window, &pixelWidth, &pixelHeight);
    return {pixelWidth, pixelHeight};
}

void Screen::FollowWindow() {
    if (!window || isStretched) return;
    auto [newWidth, newHeight] = WindowSize();
    SetSize(newWidth, newHeight);
}

float Screen::DotsPerInch() {
    float dots = 0;
    if (window) SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(window), 0), &dots, nullptr, nullptr);
    return dots > 0 ? dots : 96;
}

Rect Screen::SafeArea() {
    return safeArea.value_or(Rect{0, 0, float(width), float(height)});
}
void Screen::SetSafeArea(const Rect& area) {
    safeArea = area;
}

float Screen::RefreshRate() {
    return float(DisplayMode().refresh_rate);
}

std::vector<Resolution> Screen::Resolutions() {
    SDL_DisplayMode display = DisplayMode();
    std::vector<Resolution> all;
    for (auto [w, h] :
         {std::pair(640, 360), {960, 540}, {1280, 720}, {1600, 900}, {1920, 1080}, {2560, 1440}}) {
        // Smaller in both directions, so the display's own size is not listed twice. A display of
        // 1366 x 768 gets 640 x 360, 960 x 540, 1280 x 720 and then its own.
        if (w < display.w && h < display.h) all.push_back({w, h, float(display.refresh_rate)});
    }
    all.push_back({display.w, display.h, float(display.refresh_rate)});
    return all;
}

Resolution Screen::Current() {
    return {width, height, RefreshRate()};
}

void Screen::SetResolution(int newWidth, int newHeight, bool fullScreen, float) {
    if (!window) {
        SetSize(newWidth, newHeight);
        return;
    }
    // Full screen keeps the desktop's mode, so the wanted size goes to the picture alone, and
    // isStretched stops FollowWindow from replacing it. Back in a window, the window takes that
    // size too. The rate asked for is ignored.
    SDL_SetWindowFullscreen(window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    isStretched = fullScreen;
    if (!fullScreen) SDL_SetWindowSize(window, newWidth, newHeight);
    SetSize(newWidth, newHeight);
}

bool Screen::IsFullScreen() {
    // This flag has two bits, one of them shared with plain full screen, so the whole mask is
    // compared.
    return window &&
           (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP) == SDL_WINDOW_FULLSCREEN_DESKTOP;
}

void Screen::SetVerticalSync(bool on) {
    hasVerticalSync = on;
    if (window) SDL_GL_SetSwapInterval(on ? 1 : 0);
}
bool Screen::HasVerticalSync() {
    return hasVerticalSync;
}

float Screen::WorldScale() {
    return worldScale;
}
void Screen::SetWorldScale(float scale) {
    worldScale = std::clamp(scale, 0.25f, 4.0f);
}

void Screen::ShowPointer(bool shown) {
    if (window) SDL_ShowCursor(shown ? SDL_ENABLE : SDL_DISABLE);
}

Vector2 Screen::FromWindow(const Vector2& place) {
    // Places are in the window's screen units, not pixels, so they are scaled by the window's
    // size, and y is turned over. In a window of 1280 x 720 with a picture of 640 x 360, (320,
    // 180) becomes (160, 270).
    int windowWidth = width, windowHeight = height;
    if (window) SDL_GetWindowSize(window, &windowWidth, &windowHeight);
    return {place.x * float(width) / float(std::max(windowWidth, 1)),
            float(height) - place.y * float(height) / float(std::max(windowHeight, 1))};
}

void Screen::Show() {
    if (window) SDL_GL_SwapWindow(window);
}

Ref<Texture> Screen::Capture() {
    return window ? Picture::Capture() : nullptr;
}

} // namespace engine
