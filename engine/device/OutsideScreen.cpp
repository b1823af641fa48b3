#include "engine/device/OutsideScreen.h"

#include "engine/base/MainThread.h"
#include "engine/input/Input.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Gui.h"

namespace engine {

namespace {

struct Screens {
    std::vector<std::shared_ptr<OutsideScreen>> open; // the last one lies on top
    std::deque<std::shared_ptr<OutsideScreen>> waiting;
};
Screens& screens = *new Screens;

} // namespace

OutsideScreen::~OutsideScreen() = default;

void OutsideScreen::Show(std::shared_ptr<OutsideScreen> screen) {
    [[maybe_unused]] static const bool isAdded = [] {
        Frame::Add(Frame::Input, -10, KeepKeys, true); // before the dispatcher's events
        Frame::Add(Frame::Input, 10, RunFrame, true);  // after them
        return true;
    }();
    if (screen->opensOverOthers)
        screens.waiting.push_front(std::move(screen));
    else
        screens.waiting.push_back(std::move(screen));
    Post(&OutsideScreen::OpenNext);
}

bool OutsideScreen::IsAnyOpen() {
    return !screens.open.empty();
}

void OutsideScreen::SparePresses() {
    input.IgnorePresses(1);
}

void OutsideScreen::OpenNext() {
    if (screens.waiting.empty()) return;
    // What pauses the game may also cover a screen that belongs into the game.
    std::shared_ptr<OutsideScreen> screen = screens.waiting.front();
    bool isItsTurn = screens.open.empty() || screen->opensOverOthers ||
                     (!screens.open.back()->pausesGame && screen->pausesGame);
    if (!isItsTurn) return;
    screens.waiting.pop_front();
    screens.open.push_back(screen);
    if (screen->pausesGame) application.Pause();
    try {
        if (!screen->templatePath.empty()) screen->ShowTemplate();
        CoverGui();
        screen->OnOpened();
    } catch (...) {
        screen->Close(); // or the game would stay paused for ever
        throw;
    }
}

// Immediate controls would lie over the screen and take its presses.
void OutsideScreen::CoverGui() {
    Gui::isCovered = std::ranges::any_of(screens.open, [](const auto& screen) { return bool(screen->root); });
}

// A game that goes on below the screen doesn't get its keys.
void OutsideScreen::KeepKeys() {
    if (screens.open.empty() || !screens.open.back()->root) return;
    input.KeepKeysForText();
    screens.open.back()->KeepSelection();
}

void OutsideScreen::RunFrame() {
    if (screens.open.empty()) return;
    std::shared_ptr<OutsideScreen> screen = screens.open.back();
    screen->OnFrame();
}

void OutsideScreen::Close() {
    std::shared_ptr<OutsideScreen> self = shared_from_this();
    auto place = std::ranges::find(screens.open, self);
    if (place == screens.open.end()) return;
    // What it has switched off stays so below the one that lies over it.
    if (auto above = std::next(place); above != screens.open.end())
        std::ranges::move(std::exchange(silenced, {}), std::back_inserter((*above)->silenced));
    screens.open.erase(place);
    HideTemplate();
    CoverGui();
    OnClosed();
    if (pausesGame) {
        isClosing = true;
        application.Resume(); // what its hooks throw is logged
        isClosing = false;
    }
    Post(&OutsideScreen::OpenNext);
}

// Only one dispatcher works at a time. The template brings its own, so the screen also works while the game
// has switched its touches off.
void OutsideScreen::ShowTemplate() {
    Ref<Template> shown = resources.Load<Template>(templatePath);
    if (!shown) throw std::runtime_error("there is no template " + templatePath);
    while (Handle<EventDispatcher> dispatcher = EventDispatcher::Current()) {
        silenced.push_back({dispatcher, dispatcher->Selected()});
        dispatcher->SetEnabled(false);
    }
    Ref<SceneObject> holder = SceneObject::Build("Outside screen");
    holder->KeepForGood();
    place = holder;
    root = shown->Create(place);
}

void OutsideScreen::HideTemplate() {
    if (place) {
        place->SetActive(false);
        place->Destroy();
    }
    for (const auto& [dispatcher, selected] : std::exchange(silenced, {})) {
        if (!dispatcher) continue;
        dispatcher->SetEnabled(true);
        if (selected && selected->IsActive()) dispatcher->SetSelected(selected);
    }
}

// A window that comes up below selects its first control. It gets it when the screen is gone.
void OutsideScreen::KeepSelection() {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    Handle<SceneObject> selected = dispatcher ? dispatcher->Selected() : nullptr;
    if (!selected || !place) return;
    if (selected->IsBelow(*place)) {
        ownSelected = selected;
        return;
    }
    for (Silenced& game : silenced) game.selected = selected;
    dispatcher->SetSelected(ownSelected);
}

} // namespace engine
