#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Image;
class Sprite;
} // namespace engine
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

// One row of the leaderboard on the HUD.
class MissionPosition final : public engine::Component {
    DESCRIBED(MissionPosition)

public:
    engine::Handle<engine::Image> selection, avatarFrame; // these two take the colours
    engine::Color selectedColor, normalColor;
    engine::Handle<Nembrio::UI::Label> playerName;
    engine::Handle<engine::Image> avatar, stateIcon;
    engine::Handle<engine::CanvasGroup> group;

    void Select(bool selected);
    void SetActive(bool active);
    void SetAvatar(engine::Ref<engine::Sprite> sprite); // none: the usual picture
    void SetPlayerName(const std::string& text);
    void SetState(engine::Ref<engine::Sprite> sprite); // none hides the icon
    void SetPlayerConnected(bool connected);

private:
    bool isInMission = true;
};

} // namespace Lotmark
