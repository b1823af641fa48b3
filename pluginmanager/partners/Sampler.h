#pragma once

#include "engine/scene/Component.h"

namespace partners {

// Shows each screen of the simulated partners at the press of a button: ./play --template Partners/Sampler
class Sampler : public engine::Component {
    DESCRIBED(Sampler)

public:
    void OnCreated() override;

    void ShowInterstitial(); // inside the game
    void ShowModule();       // one that pauses it
    void ShowVideo();
    void ShowStrip();
    void HideStrip();
    void ShowStore();
    void ShowSignIn();
    void ShowBoards();
    void ShowAchievements();
    void ShowSavedGames();
    void ShowPost();
    void ShowInvitation();
};

} // namespace partners
