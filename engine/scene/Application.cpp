/*
 * Keeps the state of the running program and tells the rest about its changes. Pausing, focus and
 * quitting each update the state first, then raise an event and then run the matching hook of the
 * components. A quit is only noted when it is asked for, by a call or a signal, and carried out in
 * EndFrame.
 */
#include "engine/scene/Application.h"

#include "engine/base/Check.h"
#include "engine/base/Files.h"
#include "engine/base/Number.h"
#include "engine/scene/HookList.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TemplateReader.h"

#include <csignal>

namespace engine {

namespace {

// The signal handlers do nothing but set this flag, since little else is allowed inside one;
// EndFrame picks it up.
std::atomic<bool> wasSignalled = false;

} // namespace

// Never destroyed, so it can still be used while other statics are being torn down.
Application& application = *new Application;

std::string Application::EngineVersion() {
    return "1.0";
}

void Application::Load() {
    std::optional<engine::Path> file = folders.FindContent("app.xml");
    Check(file.has_value(), "there is no content/app.xml");
    std::shared_ptr<const XmlNode> document = ReadXmlFile(*file);
    // A missing attribute reads as an empty text, and a missing or malformed build number as 0.
    auto read = [&](std::string_view attribute) {
        const std::string* value = document->Root()->Attribute(attribute);
        return value ? *value : "";
    };
    name = read("name");
    identifier = read("identifier");
    version = read("version");
    buildNumber = ParseInt(read("build")).value_or(0);
    firstScene = read("firstScene");
}

void Application::Pause() {
    // Only the step from 0 to 1 is announced, and in Resume only the one from 1 to 0. Two calls of
    // Pause therefore need two of Resume.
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
    // The first call decides the status; later ones, a signal's included, change nothing.
    if (isQuitting) return;
    isQuitting = true;
    status = newStatus;
}

void Application::QuitOnSignals() {
    for (int signal : {SIGTERM, SIGINT}) std::signal(signal, [](int) { wasSignalled = true; });
    // So does the closing of the terminal, unless the program was started to outlast it.
    if (std::signal(SIGHUP, [](int) { wasSignalled = true; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

void Application::EndFrame() {
    if (wasSignalled) Quit();
    // The flag is exchanged only once a quit is under way, so what follows runs a single time even
    // if more frames end.
    if (!isQuitting || std::exchange(isAnnounced, true)) return;
    quitting.Raise();
    HookList::Of(Hook::Quitting).Run("OnQuitting", [](Component& component) { component.OnQuitting(); });
    scenes.DisableAll();
}

} // namespace engine
