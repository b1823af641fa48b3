#pragma once

#include "pluginmanager/partners/AdvertScreen.h"
#include "pluginmanager/partners/SimulatedPartner.h"

namespace partners {

// What the simulations of all advert networks share: whether there is an advert, how long it takes to load,
// how it ends, and whether the game is paused meanwhile. Each adds its own habits.
class SimulatedNetwork : public SimulatedPartner {
public:
    // What becomes of the next adverts.
    enum class Outcome {
        Ask,     // the player sees it and decides
        Seen,    // to the end
        Left,    // a video is closed early; anything else counts as seen
        Clicked, // and seen
        Failed,  // it can't be shown
    };

    // From partners.json; a test may change them.
    Outcome outcome = Outcome::Ask;
    double chance = 1;       // of having an advert when one is loaded
    double loadSeconds = 0;  // until that is known
    double videoSeconds = 8; // until a video is seen
    std::string error;       // why there is none
    std::string shownName;   // on its adverts

protected:
    explicit SimulatedNetwork(std::string name);

    // Tells one of the two after a while; the failure with its reason.
    void Load(std::function<void()> loaded, std::function<void(const std::string&)> failed);

    // Shows the advert as the outcome says. When it isn't ready or can't be shown, it fails instead of
    // ending; the game was paused once all the same.
    void Show(Advert advert, bool isReady, std::function<void(const std::string& why)> failed);
};

} // namespace partners
