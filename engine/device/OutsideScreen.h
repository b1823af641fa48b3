#pragma once

#include "engine/ui/EventDispatcher.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

// A screen that on a phone would cover the game: an alert, a store page, an advert. While it is open the game
// is paused, so each gives exactly one pair of "paused" and "resumed". One is open at a time; the others wait
// until "resumed" has been told. Only one to which another leads, such as a store page, opens over that one
// within the same pause. Its template lies over everything else and takes all pointers and keys.
class OutsideScreen : public std::enable_shared_from_this<OutsideScreen> {
public:
    virtual ~OutsideScreen();

    // Opens it with the main-thread queue, as soon as its turn comes. It lives until it is closed.
    static void Show(std::shared_ptr<OutsideScreen> screen);
    static bool IsAnyOpen();
    // True while "resumed" is told because such a screen has closed: the player never left the game by
    // himself.
    static bool IsReturnFromOne() { return isClosing; }

    // For one that nobody has asked for: what is pressed in its first second was meant for the game.
    static void SparePresses();

    // Closes it and lets the next one open; nothing when it isn't open.
    void Close();

protected:
    // Without a template there is nothing to see. Some screens belong into the game even on a phone and don't
    // pause it.
    explicit OutsideScreen(std::string templatePath = "", bool pausesGame = true)
        : templatePath(std::move(templatePath)), pausesGame(pausesGame) {}

    bool opensOverOthers = false; // another outside screen leads to it

    SceneObject& Root() const { return *root; } // of the template, while it is open

    virtual void OnOpened() {}
    virtual void OnFrame() {} // while it is open, in real time
    virtual void OnClosed() {}

private:
    static void OpenNext();
    static void CoverGui();
    static void KeepKeys();
    static void RunFrame();
    void ShowTemplate();
    void HideTemplate();
    void KeepSelection();

    inline static bool isClosing = false;

    std::string templatePath;
    bool pausesGame;
    Handle<SceneObject> root;
    Handle<SceneObject> place; // holds the template, whatever happens to the scenes

    struct Silenced {
        Handle<EventDispatcher> dispatcher;
        Handle<SceneObject> selected; // selected again afterwards
    };
    std::vector<Silenced> silenced; // the game's, switched off meanwhile
    Handle<SceneObject> ownSelected;
};

} // namespace engine
