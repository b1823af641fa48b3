/*
 * Leads from the menu into the game and shows the name, version and distance driven. Play first
 * starts the music and stores the rule for passing the garage by, then switches state, so both are
 * in place before the switch begins. The music hangs on one static subscription to the loading
 * window's Hidden event: while it is held the music counts as enabled, and StopMusic gives up both
 * together.
 */
#include "game/screens/menus/UIStartScreen.h"

#include "engine/base/Format.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "game/audio/PlayBackgroundMusic.h"
#include "game/common/Moment.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/garage/ui/LotmarkGarageWindow.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/progression/goals/ShownCount.h"
#include "game/progression/tutorials/Tutorial.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIStartScreen) {
    c.Base<Nembrio::UI::StandardWindow>().FIELD(title).FIELD(distance).FIELD(version);
    c.METHOD(Play).METHOD(ShowExitPopup).METHOD(SkipGarage).METHOD(SkipGarageTutorialCheck);
    c.METHOD(PlayMusic).METHOD(StopMusic);
}

void UIStartScreen::Play() {
    // A second press during a switch ends here, before it touches the music or the garage rule.
    if (Core::States()->IsSwitchingState()) return;
    PlayMusic();
    SkipGarageTutorialCheck(true);
    Core::States()->SwitchState(MiscConfigNode::Config()->GarageStateName);
}

void UIStartScreen::ShowExitPopup() {
    GameplayCommands::ShowExitPopup();
}

void UIStartScreen::SkipGarage(bool skip) {
    Garage::GarageLoader::SkipGarage = [skip] { return skip; };
}

void UIStartScreen::SkipGarageTutorialCheck(bool skip) {
    // The rule is stored as a function, so the lesson is looked up when the garage asks and not
    // when Play is pressed. With skip true and a lesson in the garage the answer is true && !true,
    // so the garage is visited; with skip false it is false in every case.
    Garage::GarageLoader::SkipGarage = [skip] {
        Ref<Tutorials::Tutorial> lesson = TutorialsHandler::GetCurrentFirstSessionTutorial();
        if (!lesson || !Moment::IsLesson()) return skip;
        if (lesson->IsAtDealer()) Garage::LotmarkGarageWindow::forceDealerFromTrigger = true;
        return skip && !lesson->IsInGarage();
    };
}

void UIStartScreen::PlayMusic() {
    // Enables only if no subscription is held, so that repeated calls are matched by the single
    // DisableMusic in StopMusic.
    if (!untilLoaded) PlayBackgroundMusic::EnableMusic();
    untilLoaded = Core::UI()->GetWindow<Nembrio::UI::ILoadingWindow>()->Hidden.Add([] { StopMusic(); });
}

void UIStartScreen::StopMusic() {
    if (!untilLoaded) return;
    untilLoaded.reset();
    PlayBackgroundMusic::DisableMusic();
}

void UIStartScreen::OnWillShow() {
    StandardWindow::OnWillShow();
    title->SetTextDirectly(application.name);
    version->SetText("start.version", application.version);
    ShowDistance();
}

// The settings may have changed the language, and with it how numbers are written.
void UIStartScreen::OnElementEnabled() {
    StandardWindow::OnElementEnabled();
    ShowDistance();
}

void UIStartScreen::ShowDistance() {
    float kilometres = ExperienceModule::TotalDistance() / 1000;
    ShownCount shown = ShownCount::Of(kilometres, kilometres, true);
    // The number gets one decimal and the separators of the player's culture, which is why it must
    // be written anew after a change of language.
    distance->SetText("start.driven", Format(Nembrio::Localization::PlayersCulture(), "{0:N1}", shown.done),
                      shown.unit);
}

} // namespace Lotmark
