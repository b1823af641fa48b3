#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
}
namespace Nembrio::Effects {
class Effect;
}
namespace Lotmark {
class GenericItem;
}

namespace DailyRewards {

enum class PanelState { Blocked = 0, CanClaim = 1, Claimed = 2 };

// The card of one day. Today's pays when it is first drawn, and turns a random part over.
class DailyRewardPanel final : public engine::Component {
    DESCRIBED(DailyRewardPanel)

public:
    engine::Handle<engine::SceneObject> claimControlGroup, claimedControlGroup, blockedControlGroup;
    engine::Handle<Nembrio::UI::Label> dayLabel, amountLabel;
    engine::Handle<engine::Image> icon;            // a currency, or a part that is known
    engine::Handle<engine::Image> randomItemImage; // the question mark,
    engine::Handle<engine::Image> partImage;       // and what it turns into
    std::vector<engine::Handle<engine::Image>> elementsToColorize;
    engine::Handle<Nembrio::Effects::Effect> partImageEffect, randomItemEffect;
    engine::Vector2 sizeToClaim; // today's card is larger
    engine::Color dayColorToClaim;

    void Populate(const engine::Ref<Lotmark::GenericItem>& item, int configDayID, int dayCounter,
                  PanelState state);
    void ClaimReward(); // not while the part turns over, and only once

    void OnStarted() override;
    void OnDisabled() override { isRevealing = false; }

private:
    void SetIcon();
    void SetColors();
    engine::Routine AnimateGenerateItem();

    engine::Ref<Lotmark::GenericItem> reward;
    PanelState panelState = PanelState::Blocked;
    bool isRevealing = false;
};

} // namespace DailyRewards
