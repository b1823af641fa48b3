#pragma once

#include "engine/base/DateTime.h"
#include "engine/scene/Component.h"
#include "game/progression/crates/OnceConnected.h"

namespace engine {
class Selectable;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// One offer to have crates dropped: for Diamonds, or for a video and then not again for some minutes.
class DropLootCratesButton final : public engine::Component {
    DESCRIBED(DropLootCratesButton)

public:
    using Label = engine::Handle<Nembrio::UI::Label>;

    // Keys: of what the other players read, of the number of crates, of the time until the next video.
    std::string textToShowOnSpawn, cratesTextKey, avaibleInTextKey;
    Label priceCount, rewardCount, cratesLabel; // each may be none
    Label topLabel, topLabelAvaible;            // of the video's offer: one of them shows
    bool isAdButton = false;
    engine::Handle<engine::Selectable> button;

    inline static engine::Event<> OnCratesSpawned; // this player has bought a drop

    void FillContent();
    bool CanBeHad() const; // now, with what he owns
    void OnClick();
    static void SetEndTime(float minutes); // from now, of the wait for the next video
    static engine::TimeSpan RemainingTime();

    void OnFrame() override;

private:
    void ShowCoolDown();
    void BuyForVideo();
    void BuyForDiamonds();
    void DropCrates(int price);

    float timeCounter = 0; // seconds since the wait was last shown
    OnceConnected onceConnected;
};

} // namespace Lotmark
