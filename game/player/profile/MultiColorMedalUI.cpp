/*
 * Draws a player's medals of one kind as picture, background and count, and handles the clicks on
 * them. Init fills the widget from a MultiColorMedalProperty or blanks it when there are none. The
 * id that it stores is what the click methods pass to PlayerProfileManager, after which a visible
 * profile window is refreshed.
 */
#include "game/player/profile/MultiColorMedalUI.h"

#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/player/profile/UIPlayerProfileWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MultiColorMedalUI) {
    c.Base<Component>().FIELD(id).FIELD(setChosenMedalOnClick);
    c.FIELD(mainImage).FIELD(amountBackground).FIELD(amount);
    c.FIELD(isDebug).FIELD(debugAmount).FIELD(debugIncreaseButton).FIELD(debugDecreaseButton);
    c.METHOD(SetAsChosenMedal).METHOD(IncreaseMedalNumber).METHOD(DecreaseMedalNumber);
}

namespace {

void ShowMedalPicture(Image& image, const std::string& path) {
    // Without a path the image is left as it is, so one that ShowNothing has hidden stays hidden.
    if (path.empty()) return;
    image.SetEnabled(true);
    image.SetSprite(resources.Load<Sprite>(path));
}

void RefreshOpenProfile() {
    Handle<UIPlayerProfileWindow> window = Core::UI()->GetWindow<UIPlayerProfileWindow>();
    if (window && window->IsVisible()) window->Refresh();
}

} // namespace

void MultiColorMedalUI::OnCreated() {
    if (isDebug) return;
    for (Handle<Component> part :
         std::initializer_list<Handle<Component>>{debugAmount, debugIncreaseButton, debugDecreaseButton}) {
        // Debug parts that were not assigned are skipped, so a widget may lack them.
        if (part) part->Object().SetActive(false);
    }
}

void MultiColorMedalUI::Init(const MultiColorMedalProperty& medal) {
    // This is the total over all colours, unlike the count below, and it stands before the early
    // return so that zero is shown too.
    if (isDebug && debugAmount) debugAmount->SetContent(medal.Amount());
    int count = medal.GetAmountOnCurrentLevel();
    // In this case id keeps its former value, and the debug buttons go on acting on that medal.
    if (count < 1) return ShowNothing();

    id = medal.Info().id;
    MultiColorMedalProperty::SpritePaths paths = medal.GetMedalSpritePaths();
    ShowMedalPicture(*mainImage, paths.medal);
    ShowMedalPicture(*amountBackground, paths.amountBackground);
    // An earlier ShowNothing may have disabled the label, so it has to be enabled again when the
    // widget is reused.
    amount->SetEnabled(true);
    amount->SetContent(count);
}

void MultiColorMedalUI::ShowNothing() {
    amount->SetTextDirectly("");
    amount->SetEnabled(false);
    amountBackground->SetEnabled(false);
    mainImage->SetEnabled(false);
}

void MultiColorMedalUI::SetAsChosenMedal() {
    // The flag lets the same widget serve in places where a click must not change the chosen
    // medal.
    if (!setChosenMedalOnClick) return;
    PlayerProfileManager::SetPlayerChosenMedalId(id);
    RefreshOpenProfile();
}

void MultiColorMedalUI::IncreaseMedalNumber() {
    PlayerProfileManager::RewardMedal(id);
    RefreshOpenProfile();
}

void MultiColorMedalUI::DecreaseMedalNumber() {
    PlayerProfileManager::RemoveMedal(id);
    RefreshOpenProfile();
}

} // namespace Lotmark
