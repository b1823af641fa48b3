#include "engine/device/OutsideScreen.h"

#include "engine/base/MainThread.h"
#include "engine/scene/Application.h"

namespace engine {

namespace {

struct Screens {
    std::shared_ptr<OutsideScreen> open;
    std::deque<std::shared_ptr<OutsideScreen>> waiting;
};
Screens& screens = *new Screens;

} // namespace

void OutsideScreen::Show(std::shared_ptr<OutsideScreen> screen) {
    screens.waiting.push_back(std::move(screen));
    Post(&OutsideScreen::OpenNext);
}

bool OutsideScreen::IsAnyOpen() {
    return screens.open != nullptr;
}

void OutsideScreen::OpenNext() {
    if (screens.open || screens.waiting.empty()) return;
    std::shared_ptr<OutsideScreen> screen = screens.open = std::move(screens.waiting.front());
    screens.waiting.pop_front();
    if (screen->pausesGame) application.Pause();
    try {
        screen->OnOpened();
    } catch (...) {
        screen->Close(); // or the game would stay paused for ever
        throw;
    }
}

void OutsideScreen::Close() {
    if (screens.open.get() != this) return;
    std::shared_ptr<OutsideScreen> self = std::move(screens.open);
    screens.open = nullptr;
    OnClosed();
    if (pausesGame) application.Resume();
    Post(&OutsideScreen::OpenNext);
}

} // namespace engine
