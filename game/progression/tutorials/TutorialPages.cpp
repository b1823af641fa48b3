/*
 * Decides after a level has loaded which explaining pages are due, and whether to ask for a name.
 * ShowPages collects the pages and fills the window; AskForName holds back while that window is
 * open or queued. Pages that are shown once have a flag in the local container, which is set when
 * the window closes and not when it opens. While a won lesson is being repeated, nothing is shown.
 */
#include "game/progression/tutorials/TutorialPages.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "game/common/Moment.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/player/profile/UINameGeneratorWindow.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/screens/menus/UITutorialWindow.h"

namespace Tutorials {

using namespace engine;
using Lotmark::LevelsConfigHelper;
using Lotmark::TutorialsHandler;

namespace {

constexpr const char* townPageShown = "TutorialFinishedPopupShown";
constexpr const char* passedPageShown = "TutorialMission1PopupShown";
constexpr const char* rulesPageShown = "TutorialMission4PopupShown";
constexpr const char* nameWindowShown = "TutorialNameGeneratorShown";

Ref<Nembrio::SmartProperty<bool>> ShownFlag(const char* key) {
    return Core::Data()->GetProperty<bool>(key, false, Core::Data()->DefaultLocalContainerKey());
}

Subscription SetFlagsOnClosing(Nembrio::UI::IWindow& window, std::vector<const char*> flags) {
    return window.WillHide.Add([flags] {
        // A window that hides because the game shuts down or changes state was not closed by the
        // player, so its flags stay unset and its pages come again.
        bool isTakenAway = Core::IsDeinitializing() || Core::States()->IsSwitchingState();
        if (isTakenAway || flags.empty()) return;
        for (const char* flag : flags) ShownFlag(flag)->SetValue(true);
        // One save after the loop covers all flags of this window.
        Core::Data()->SaveAllImmediately();
    });
}

// The pages of the next lesson would not fit the one that he has just won and drives again.
bool IsRepeatingALesson() {
    const Ref<Lotmark::LotmarkMission>& level = LevelsConfigHelper::LoadedMission();
    return Lotmark::Moment::IsLesson() && level && TutorialsHandler::MissionIsTutorial(level->Identifier()) &&
           level->WasCompleted();
}

} // namespace

bool WasMissionWon(std::string_view missionID) {
    Ref<Lotmark::LotmarkMission> mission = LevelsConfigHelper::GetMission(missionID);
    return mission && mission->WasCompleted();
}

void TutorialPages::MarkAllShown() {
    for (const char* flag : {townPageShown, passedPageShown, rulesPageShown, nameWindowShown})
        ShownFlag(flag)->SetValue(true);
}

void TutorialPages::ShowWhatIsDue(bool isFirstLessonAhead) {
    if (IsRepeatingALesson()) return;
    ShowPages(isFirstLessonAhead);
    AskForName();
}

void TutorialPages::ShowPages(bool isFirstLessonAhead) {
    Handle<Lotmark::UITutorialWindow> window = Core::UI()->GetWindow<Lotmark::UITutorialWindow>();
    if (!window) return;
    std::vector<Page> pages;
    std::vector<const char*> flags;
    // Page and flag are added together, so closing the window marks just the one-time pages that
    // were in it. Welcome and Parking bypass this and come back as long as their condition holds.
    auto addOnce = [&](Page page, const char* flag) {
        if (ShownFlag(flag)->Value()) return;
        pages.push_back(page);
        flags.push_back(flag);
    };
    if (!Lotmark::Moment::isNewPlayer) addOnce(Town, townPageShown);
    if (isFirstLessonAhead) pages.push_back(Welcome);
    if (TutorialsHandler::GetTutorialStep(TutorialsHandler::policeTutorial) >= 0) pages.push_back(Parking);
    // If another page is in the list already, Rules is left out and its flag stays unset, so it
    // gets its turn at a later loading.
    if (WasMissionWon("level11") && pages.empty()) addOnce(Rules, rulesPageShown); // one fills the screen
    if (WasMissionWon("level09")) addOnce(FirstLessonPassed, passedPageShown);
    if (pages.empty()) return;

    for (Page page : pages) window->Populate(page);
    pagesClosing = SetFlagsOnClosing(*window, flags);
    // A window that is open or queued already has received the new pages above and need not be
    // shown again.
    if (window->IsHidden() && !window->IsRegisteredInShowQueue()) window->Show();
}

// Once he has read the pages, if there are any: when the next level has loaded.
void TutorialPages::AskForName() {
    Handle<Lotmark::UITutorialWindow> pages = Core::UI()->GetWindow<Lotmark::UITutorialWindow>();
    // ShowPages has run just before, so pages opened by it put off the name until a later loading.
    if (pages && (!pages->IsHidden() || pages->IsRegisteredInShowQueue())) return;
    auto window = Core::UI()->GetWindow<Lotmark::UINameGeneratorWindow>();
    // The name is asked for once, and only after the last driving lesson has been won.
    if (!window || ShownFlag(nameWindowShown)->Value() || !WasMissionWon(lastDrivingLesson)) return;
    nameClosing = SetFlagsOnClosing(*window, {nameWindowShown});
    if (window->IsHidden() && !window->IsRegisteredInShowQueue()) window->Show();
}

} // namespace Tutorials
