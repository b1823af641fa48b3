#pragma once

#include "pluginmanager/partners/PartnerScreen.h"

namespace partners {

// An advert that covers the game, and whom to tell what happens. The end is told once, when the game runs
// again.
struct Advert {
    std::string network;                // that shows it, named on the screen
    const PromotedGame* game = nullptr; // none: the next in turn
    double videoSeconds = 0;            // until a video is seen; 0: it is a picture
    bool pausesGame = true;
    bool opensStore = true; // with a click; otherwise that ends it

    std::function<void()> opened;
    std::function<void()> clicked;
    std::function<void(bool wasSeen)> closed; // a video is seen when it was watched to its end
};

// Shows an advert: the picture of a promoted game over the whole window, its name, and a cross. A video moves
// gently and counts down to the cross; who leaves it earlier hasn't seen it.
class AdvertScreen : public PartnerScreen {
public:
    explicit AdvertScreen(Advert advert);

private:
    void OnOpened() override;
    void OnFrame() override;
    void OnClosed() override;
    void ShowTime();
    void Click();

    bool IsOver() const { return seenSeconds >= advert.videoSeconds; }

    Advert advert;
    double lastFrame = 0; // real time
    double seenSeconds = 0;
    engine::Subscription leaving;
    bool wasVisited = false; // its store page, and the way back leads to the game
    engine::Handle<engine::OutsideButton> close;
    engine::Handle<engine::OutsideButton> look;
    engine::Handle<engine::OutsideButton> leave; // before the end of a video
};

} // namespace partners
