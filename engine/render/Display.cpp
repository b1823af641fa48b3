#include "engine/render/Display.h"

#include "engine/base/MainThread.h"

#include <SDL2/SDL.h>

namespace engine {

// Xlib ends the program when its server is gone, and asks a handler first. The library is there only if SDL
// has chosen it, so it is none of ours.
void Display::Watch() {
    using Handler = int (*)(void*);
    const Handler tell = [](void*) {
        if (IsMainThread()) lost.Raise();
        return 0;
    };
    if (std::string_view(SDL_GetCurrentVideoDriver()) != "x11") return;
    static void* xlib = SDL_LoadObject("libX11.so.6");
    void* set = xlib ? SDL_LoadFunction(xlib, "XSetIOErrorHandler") : nullptr;
    if (set) reinterpret_cast<Handler (*)(Handler)>(set)(tell);
}

} // namespace engine
