#pragma once

#include "framework/ui/windows/ModalWindow.h"
#include "game/player/profile/RoomPlayer.h"

namespace engine {
class Image;
class Template;
} // namespace engine
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class MultiColorMedalUI;
class PlayerPropertiesPanel;
class UIFacebookButtons;

// Shows one player: the one that was set before it opened, or else the local one, who can choose his medal
// here.
class UIPlayerProfileWindow : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIPlayerProfileWindow)

public:
    engine::Handle<engine::Image> playerImage;
    engine::Handle<engine::Image> carPicture, carPaint; // stand in its place while he has no picture
    engine::Handle<Nembrio::UI::Label> playerNameLabel;
    engine::Handle<engine::SceneObject> regenerateNameButton;
    engine::Handle<Nembrio::UI::Label> milestoneLevelLabel;
    engine::Handle<MultiColorMedalUI> chosenMedal; // its parent goes when there is none
    engine::Ref<engine::Template> medalTemplate;
    engine::Handle<engine::SceneObject> medalsParent;
    engine::Handle<Nembrio::UI::Label> noMedalsLabel; // in place of an empty row
    engine::Handle<PlayerPropertiesPanel> playerPropertiesPanel;
    engine::Handle<UIFacebookButtons> fbButtons;
    engine::Handle<engine::SceneObject> gameServices; // the buttons of their panels

    const RoomPlayer& Player() const { return player; }
    void SetPlayer(RoomPlayer shown); // until it is hidden
    int MilestoneLevel() const;
    void SetMilestoneLevel(int level);

    void Refresh();
    void ShowLeaderboards();
    void ShowAchievements();

    void OnFrame() override;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnHidden() override;
    void OnPatched() override { Refresh(); }

private:
    void ShowNameAndPicture();
    void ShowMedals();
    void ShowChosenMedal();
    void ShowCar();

    RoomPlayer player;
    std::vector<engine::Handle<MultiColorMedalUI>> medalUIs;
    engine::Subscription followingLogin;
};

} // namespace Lotmark
