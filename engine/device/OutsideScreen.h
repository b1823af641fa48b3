#pragma once

#include <memory>

namespace engine {

// A screen that on a phone would cover the game: an alert, a store page, an advert. While it is open the game
// is paused, so each gives exactly one pair of "paused" and "resumed". One is open at a time; the others wait
// until "resumed" has been told.
class OutsideScreen : public std::enable_shared_from_this<OutsideScreen> {
public:
    virtual ~OutsideScreen() = default;

    // Opens it with the main-thread queue, as soon as its turn comes. It lives until it is closed.
    static void Show(std::shared_ptr<OutsideScreen> screen);
    static bool IsAnyOpen();

    // Closes it and lets the next one open; nothing when it isn't open.
    void Close();

protected:
    // Some screens belong into the game even on a phone and don't pause it.
    explicit OutsideScreen(bool pausesGame = true) : pausesGame(pausesGame) {}

    virtual void OnOpened() = 0;
    virtual void OnClosed() {}

private:
    static void OpenNext();

    bool pausesGame;
};

} // namespace engine
