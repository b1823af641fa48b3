/*
 * Fills the profile window for one player: name, picture or car, medals, and buttons that suit
 * him. A null player means the local one, and SetPlayer switches to another of the room. Refresh
 * redraws everything and runs on opening, on a change of player and on a change of login status.
 * Pictures can arrive after Refresh has ended, so the choice between picture and car is made anew
 * in OnFrame.
 */
#include "game/player/profile/UIPlayerProfileWindow.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/ui/CarPaint.h"
#include "game/player/panels/PlayerPropertiesPanel.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/LotmarkFacebook.h"
#include "game/player/profile/MultiColorMedalUI.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/player/profile/UIFacebookButtons.h"
#include "game/services/ResultsReporter.h"

namespace Lotmark {

using namespace engine;

using Social::LotmarkFacebook;

DESCRIBE(UIPlayerProfileWindow) {
    c.Base<Nembrio::UI::ModalWindow>();
    c.FIELD(playerImage).FIELD(playerNameLabel).FIELD(regenerateNameButton).FIELD(milestoneLevelLabel);
    c.FIELD(carPicture).FIELD(carPaint).FIELD(chosenMedal).FIELD(medalTemplate).FIELD(medalsParent);
    c.FIELD(noMedalsLabel).FIELD(playerPropertiesPanel).FIELD(fbButtons).FIELD(gameServices);
    c.METHOD(ShowLeaderboards).METHOD(ShowAchievements);
}

void UIPlayerProfileWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    Refresh();
}

void UIPlayerProfileWindow::OnShown() {
    ModalWindow::OnShown();
    // A login or logout can change the name, the picture and the buttons, so everything is redrawn
    // whatever the new status is.
    followingLogin = LotmarkFacebook::LoginStatusChanged.Add({this, [this](bool) { Refresh(); }});
}

void UIPlayerProfileWindow::OnHidden() {
    followingLogin.End();
    // Back to the local player, so that the next opening does not show the one seen last.
    player = nullptr;
    ModalWindow::OnHidden();
}

void UIPlayerProfileWindow::SetPlayer(RoomPlayer shown) {
    // The local player is in view already. With a player given, even the same one as before, the
    // window is redrawn.
    if (!shown && !player) return;
    player = std::move(shown);
    Refresh();
}

int UIPlayerProfileWindow::MilestoneLevel() const {
    return PlayerProfileManager::GetPlayerMilestoneLevel(player);
}

void UIPlayerProfileWindow::SetMilestoneLevel(int level) {
    milestoneLevelLabel->SetContent(level);
    // Saved only while no player is set; with one, just the label changes.
    PlayerProfileManager::SetPlayerMilestoneLevel(level, player);
}

void UIPlayerProfileWindow::Refresh() {
    ShowNameAndPicture();
    // Asks for no player at all, which is stricter than IsLocal below: the local player's own room
    // object hides this button but keeps the others.
    regenerateNameButton->SetActive(!player && !UIFacebookButtons::IsLoggedIn() && !Moment::IsLesson());
    fbButtons->SetButtonsVisibility(IsLocal(player));
    gameServices->SetActive(IsLocal(player) && ResultsReporter::IsAvailable());
    milestoneLevelLabel->SetContent(MilestoneLevel());
    ShowCar();
    ShowMedals();
    ShowChosenMedal();
    playerPropertiesPanel->RefreshProperties();
}

void UIPlayerProfileWindow::ShowLeaderboards() {
    ResultsReporter::ShowLeaderboards();
}

void UIPlayerProfileWindow::ShowAchievements() {
    ResultsReporter::ShowAchievements();
}

void UIPlayerProfileWindow::ShowNameAndPicture() {
    playerNameLabel->SetRich(false);
    playerNameLabel->SetTextDirectly(ExperienceModule::GetPlayername(player));
    // Drops the last player's picture, so that the car can take its place until a new one comes.
    playerImage->SetOverrideSprite(nullptr);
    // Other players' pictures come by way of the room; the login below concerns the local player
    // alone.
    if (!IsLocal(player)) return PlayerProperties::SetAvatar(player, playerImage);
    if (!UIFacebookButtons::IsLoggedIn()) return;
    // Being logged in implies that there is an instance, so it needs no test here.
    LotmarkFacebook::Instance()->SetMyProfileName(playerNameLabel);
    LotmarkFacebook::Instance()->SetMyProfileImage(playerImage);
}

void UIPlayerProfileWindow::ShowCar() {
    const std::string type = IsLocal(player) ? Garage::GarageModule::Config()->LastSelectedVehicle()
                                             : PlayerProperties::GetPlayerVehicleType(player);
    // The type is a store key, while the catalogue goes by id, so the configuration translates one
    // into the other. An unknown key ends with no car.
    Ref<VehicleInfo> driven = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(type);
    Ref<VehicleInfo> car = driven ? VehiclesInfo::GetItem(driven->id) : nullptr;
    // No car clears the picture, and OnFrame then shows the player's image, even an empty one.
    carPicture->SetSprite(car ? resources.Load<Sprite>(car->renderAssetPath) : nullptr);
    if (car) Garage::CarPaint::Show(*carPaint, car->id, player);
}

// His picture may come later.
void UIPlayerProfileWindow::OnFrame() {
    // Exactly one of the two is active. The car shows only while it has a sprite and the player's
    // image has no override; once a picture arrives, the next frame swaps them.
    const bool showsCar = carPicture->GetSprite() && !playerImage->OverrideSprite();
    carPicture->Object().SetActive(showsCar);
    playerImage->Object().SetActive(!showsCar);
}

// The widgets are used again, so that the keys stay on the medal that was just chosen.
void UIPlayerProfileWindow::ShowMedals() {
    std::vector<MultiColorMedalProperty> medals =
        PlayerProfileManager::GetPlayerProfileMedalProperties(player);
    // Must come before the widgets are counted, since each remaining medal gets one.
    std::erase_if(medals, [](const MultiColorMedalProperty& medal) { return medal.Amount() == 0; });

    // Only the difference is destroyed or created: with 5 widgets and 3 medals the last two go,
    // with 2 and 3 one is added.
    for (; medalUIs.size() > medals.size(); medalUIs.pop_back()) medalUIs.back()->Object().Destroy();
    while (medalUIs.size() < medals.size())
        medalUIs.push_back(medalTemplate->Create(medalsParent)->Get<MultiColorMedalUI>());
    for (std::size_t i = 0; i < medals.size(); ++i) {
        medalUIs[i]->Object().SetName(medals[i].Info().id + "Medal");
        // Set on each pass, since a reused widget may have served another player. Clicking someone
        // else's medal must not choose it.
        medalUIs[i]->setChosenMedalOnClick = IsLocal(player);
        medalUIs[i]->Init(medals[i]);
    }
    medalsParent->SetActive(!medals.empty());
    noMedalsLabel->Object().SetActive(medals.empty());
    noMedalsLabel->SetText(IsLocal(player) ? "profile.earnMedals" : "profile.noMedals");
}

void UIPlayerProfileWindow::ShowChosenMedal() {
    std::string id = PlayerProfileManager::GetPlayerChosenMedalId(player);
    std::vector<std::string> offered = PlayerProfileManager::GetPlayerProfileMedalsPropertyKeys();
    // Until he has chosen, the first medal of the profile window stands in.
    if (id.empty() && !offered.empty()) id = offered.front();

    std::optional<MultiColorMedalProperty> medal = PlayerProfileManager::GetMedalProperty(id, player);
    // A medal that was chosen but has a count of zero is hidden like an unknown one.
    bool hasIt = medal && medal->Amount() > 0;
    // The parent is switched, so whatever else it holds disappears along with the medal.
    chosenMedal->Object().Parent()->SetActive(hasIt);
    if (hasIt) chosenMedal->Init(*medal);
}

} // namespace Lotmark
