#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "game/player/profile/RoomPlayer.h"
#include "game/ui/motion/RotateImage.h"

namespace Lotmark {

class MultiColorMedalUI;

// One seat of a joint mission: its player with picture and medal, or a spinner while it is free.
class UISimplePlayerPanel final : public engine::Component {
    DESCRIBED(UISimplePlayerPanel)

public:
    engine::Handle<engine::SceneObject> panel;
    engine::Handle<Nembrio::UI::Label> name;    // beside a medal
    engine::Handle<Nembrio::UI::Label> bigName; // without one
    engine::Handle<engine::Image> avatar;
    engine::Handle<engine::Image> avatarBackground;
    engine::Handle<MultiColorMedalUI> medal; // these three may be none
    engine::Handle<engine::Image> car;       // that he brings to the mission
    engine::Handle<engine::Image> carPaint;  // over it
    bool changingSlotsAvaible = false;
    int slot = 0;
    std::string waitingKey;
    engine::Ref<engine::Sprite> waitingSprite;
    engine::Handle<RotateImage> rotateImage;

    const RoomPlayer& Player() const { return player; } // none while it is free
    void SetPlayer(RoomPlayer seated);
    void SetWaitingForPlayer();
    void TogglePanel(bool active) { panel->SetActive(active); }

    void OnButtonClick(); // takes a free seat if that is allowed, or else opens the profile

private:
    void TakeSeat();

    RoomPlayer player;
};

} // namespace Lotmark
