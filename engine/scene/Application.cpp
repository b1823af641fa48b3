#include "engine/scene/Application.h"

#include "engine/base/Check.h"
#include "engine/scene/HookList.h"

namespace engine {

Application& application = *new Application;

std::string Application::EngineVersion() {
    return "1.0";
}

void Application::Load() {}

void Application::Pause() {
    if (pauses++ > 0) return;
    paused.Raise(true);
    HookList::Of(Hook::Paused).Run("OnPaused", [](Component& component) { component.OnPaused(true); });
}

void Application::Resume() {
    Check(pauses > 0, "the application is not paused");
    if (--pauses > 0) return;
    paused.Raise(false);
    HookList::Of(Hook::Paused).Run("OnPaused", [](Component& component) { component.OnPaused(false); });
}

void Application::SetFocus(bool newFocus) {
    if (hasFocus == newFocus) return;
    hasFocus = newFocus;
    focus.Raise(newFocus);
    HookList::Of(Hook::Focus).Run("OnFocus", [=](Component& component) { component.OnFocus(newFocus); });
}

void Application::Quit(int newStatus) {
    if (isQuitting) return;
    isQuitting = true;
    status = newStatus;
}

} // namespace engine
