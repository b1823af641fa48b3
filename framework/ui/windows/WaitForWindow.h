#pragma once

#include "engine/scene/Routine.h"
#include "framework/core/services/IWindow.h"

// For routines: `co_await WaitForWindowShow(window);` asks the window to show and goes on when it is there,
// when the request came to nothing, or when there is no such window.
namespace Nembrio {

engine::Wait WaitForWindowShow(engine::Handle<UI::IWindow> window);
engine::Wait WaitForWindowShow(std::string_view windowKey);
engine::Wait WaitForWindowHide(engine::Handle<UI::IWindow> window);
engine::Wait WaitForWindowHide(std::string_view windowKey);

} // namespace Nembrio
