/*
 * Draws by chance whether a load finds an advert, and ends a showing as the set outcome says. Each
 * showing opens an outside screen: AdvertScreen when the player decides, else an UnseenAdvert that
 * closes in its first frame, so callbacks still arrive through a screen's opening and closing.
 * Failures take that way too.
 */
#include "pluginmanager/partners/SimulatedNetwork.h"

#include "engine/base/MainThread.h"
#include "engine/base/Random.h"

namespace partners {

using namespace engine;

namespace {

// An advert that nobody sees, which ends in its first frame.
class UnseenAdvert : public OutsideScreen {
public:
    UnseenAdvert(bool pausesGame, std::function<void()> opened, std::function<void()> ended)
        : OutsideScreen("", pausesGame), opened(std::move(opened)), ended(std::move(ended)) {}

private:
    void OnOpened() override { opened(); }
    void OnFrame() override { Close(); }
    void OnClosed() override { Post(ended); } // the game runs again by then

    std::function<void()> opened;
    std::function<void()> ended;
};

} // namespace

SimulatedNetwork::SimulatedNetwork(std::string name)
    : SimulatedPartner(std::move(name)), chance(settings["chance"].Number(1)),
      loadSeconds(settings["loadSeconds"].Number()), videoSeconds(settings["videoSeconds"].Number(8)),
      error(settings["error"].Text()),
      shownName(settings.Has("shownName") ? settings["shownName"].Text() : this->name) {}

void SimulatedNetwork::Load(std::function<void()> loaded, std::function<void(const std::string&)> failed) {
    // Drawn at the call, so changing the chance during the wait doesn't alter the answer. The test
    // against 0 keeps a chance of 0 from succeeding when the random value is 0 as well.
    bool isThere = chance > 0 && Random::Shared().Value() <= chance;
    Later(loadSeconds, [=, this] { isThere ? loaded() : failed(error); });
}

void SimulatedNetwork::Show(Advert advert, bool isReady, std::function<void(const std::string&)> failed) {
    advert.network = shownName;
    if (!isReady || outcome == Outcome::Failed) {
        auto fail = [failed = std::move(failed), why = error] { failed(why); };
        return OutsideScreen::Show(std::make_shared<UnseenAdvert>(
            advert.pausesGame, [] {}, fail));
    }
    if (outcome == Outcome::Ask)
        return OutsideScreen::Show(std::make_shared<AdvertScreen>(std::move(advert)));
    // The outcome is copied here, so a change before the screen opens has no effect on this
    // advert.
    auto opened = [advert, wasClicked = outcome == Outcome::Clicked] {
        if (advert.opened) advert.opened();
        if (wasClicked && advert.clicked) advert.clicked();
    };
    // Left counts as unseen only for a video: with videoSeconds 8 closed gets false, with 0 it
    // gets true.
    auto ended = [advert, wasSeen = outcome != Outcome::Left || advert.videoSeconds == 0] {
        if (advert.closed) advert.closed(wasSeen);
    };
    OutsideScreen::Show(std::make_shared<UnseenAdvert>(advert.pausesGame, opened, ended));
}

} // namespace partners
