/*
 * Opens the window with other games and reports how it went. ShowMoreGames creates the screen,
 * which calls OnScreenOpened once it is there; that fills a canvas still switched off and starts
 * two routines, one creating the icons, the other waiting for a first picture before it shows the
 * canvas. End is the one way out for the player's exit and for failures. While screen is set, a
 * window is open or on its way, and view is only valid between OnScreenOpened and End.
 */
#include "pluginmanager/crosspromo/OlvexMoreGamesWindowManager.h"

#include "engine/base/Number.h"
#include "engine/device/DialogScreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/Template.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/crosspromo/AppIcon.h"
#include "pluginmanager/crosspromo/MoreGamesChoice.h"
#include "pluginmanager/crosspromo/MoreGamesView.h"

namespace PM {

using namespace engine;

DESCRIBE(OlvexMoreGamesWindowManager) {
    c.Base<AbstractManager>();
}

namespace {

constexpr double iconLoadDelay = 0.01; // seconds between two icons of the grid

// These are units of the window.
constexpr float titleAndMarginHeight = 220;
constexpr float minScrollViewHeight = 200;
constexpr float rowHeight = 270;
// In rows this is 933 / 270, about three and a half; the rest is reached by scrolling.
constexpr float highestUpright = 933;
constexpr float highestFlat = 470;
constexpr int iconsInRow = 3;

std::string TemplateFor(const std::string& name) {
    return "PluginManager/OlvexMoreGames/" + name + (PMUtils::IsLandscape() ? "Landscape" : "Portrait");
}

} // namespace

// The window's template, over a game that goes on.
class MoreGamesScreen : public DialogScreen {
public:
    explicit MoreGamesScreen(Handle<OlvexMoreGamesWindowManager> manager)
        : DialogScreen(TemplateFor("OlvexMoreGamesCanvas"), false), manager(manager) {}

private:
    void OnOpened() override {
        // The manager may have ended this window before it opened; it then closes itself and
        // touches nothing.
        bool isWanted = manager && manager->screen.get() == this;
        isWanted ? manager->OnScreenOpened(Root().Get<MoreGamesView>()) : Close();
    }
    void OnFrame() override {
        if (EscapeWasTyped()) return manager->Exit();
        // FirstControl needs the manager's view, which is there while isOpen is true.
        if (manager->isOpen) KeepSelection();
    }
    // Nothing when the manager has closed it.
    void OnClosed() override {
        // End clears screen before it calls Close, so the comparison fails then and no second
        // event is raised. A close from elsewhere counts as a failure.
        if (manager && manager->screen.get() == this) manager->End(manager->MoreGamesFailed);
    }

    // The first control is selected until the player moves on, also when it arrives late.
    void KeepSelection() {
        // An active selection other than standIn is the player's, and is left alone. While standIn
        // itself is selected the search goes on, so that the selection moves from the close button
        // to the first icon once that can be used.
        Handle<SceneObject> selected = EventDispatcher::Current()->Selected();
        if (selected && selected->IsActive() && selected != standIn) {
            standIn = nullptr;
            return;
        }
        Handle<Selectable> first = manager->FirstControl();
        standIn = &first->Object();
        if (selected != standIn) first->Select();
    }

    Handle<OlvexMoreGamesWindowManager> manager;
    Handle<SceneObject> standIn;
};

void OlvexMoreGamesWindowManager::Initialize(Handle<SceneObject> parent) {
    if (parent) Object().SetParent(parent, false);
}

int OlvexMoreGamesWindowManager::CountMoreGamesAppsToShow() const {
    PMLogger::Info("CountAppsToShow", LogPriority::Low);
    return int(MoreGamesChoice::Apps().size());
}

void OlvexMoreGamesWindowManager::ShowMoreGames() {
    PMLogger::Info([] {
        return "ShowMoreGames, Screen width x height: " + ToText(Screen::Width()) + " x " +
               ToText(Screen::Height());
    });
    if (PMMGAppList::IsEmpty()) return MoreGamesFailed.Raise();
    // A call while a window is there does nothing and raises no event of its own.
    if (screen) return;
    // Must be set before Show, because OnOpened compares itself with it.
    screen = std::make_shared<MoreGamesScreen>(this);
    OutsideScreen::Show(screen);
}

void OlvexMoreGamesWindowManager::OnScreenOpened(Handle<MoreGamesView> opened) {
    view = opened;
    view->canvas->SetEnabled(false);
    std::string dimness = PluginManager::GetRemoteParameter("PM_MG_DIMNESS");
    engine::Color shade = view->dimmer->Color();
    // Without a parameter the dimness is 0.8; a text that is no number gives 0, and a number above
    // 1 becomes 1.
    shade.a = dimness.empty() ? 0.8f : Clamp01(NumberIn(dimness).value_or(0));
    view->dimmer->SetColor(shade);
    PMLogger::Info([&] { return "[More Games] Set dimness: " + ToText(shade.a); });
    view->close->clicked.Add(this, &OlvexMoreGamesWindowManager::Exit);
    view->banner->Unfolding.Add(this, &OlvexMoreGamesWindowManager::UpdateAppWindowHeight);

    std::vector<PMMGAppInfo> apps = MoreGamesChoice::Apps();
    PMLogger::Info([] {
        return PMMGAppList::mgAppList.empty() ? "Can't LoadApps, mgAppList is empty."
                                              : "LoadApps/filter: " + ToText(PMMGAppList::mgAppList.size());
    });
    // Games were listed, but the filters left none. With no games listed at all, the window goes
    // on and banners alone may fill it.
    bool hasNoneLeft = apps.empty() && !PMMGAppList::mgAppList.empty();
    if (hasNoneLeft) return End(MoreGamesFailed);
    view->banner->StartBannerSequence(MoreGamesChoice::Banners(),
                                      view->canvas->Object().Get<RectTransform>());
    view->scrollViewLayout->Object().SetActive(!apps.empty());
    // Set before icons are created, since a failing one subtracts itself from it.
    appsToLoad = int(apps.size());
    // Started before WaitForPicture, which would otherwise find neither icons nor a running
    // routine and could report a failure.
    creating = Start(CreateIcons(apps));
    opening = Start(WaitForPicture());
}

// Takes the games by value, because the routine goes on after OnScreenOpened and its vector are
// gone.
Routine OlvexMoreGamesWindowManager::CreateIcons(std::vector<PMMGAppInfo> apps) {
    Ref<Template> icon = resources.Load<Template>(TemplateFor("App"));
    for (const PMMGAppInfo& app : apps) {
        Handle<AppIcon> created = icon->Create(&view->scrollView->Content()->Object())->Get<AppIcon>();
        created->SetActive(false);
        // On the list before it loads, because AppIconFailed takes it off again. It stays inactive
        // until AppIconLoaded.
        appIconsCreated.push_back(created);
        created->SetAndLoad(app);
        co_await RealSeconds(iconLoadDelay);
    }
}

Routine OlvexMoreGamesWindowManager::WaitForPicture() {
    while (loadedIcons == 0 && !view->banner->IsSetUp()) {
        // Hope ends when all icons were created, all of them have failed and so left the list, and
        // the banner expects nothing more.
        bool mayStillCome = creating.IsRunning() || !appIconsCreated.empty() || view->banner->MayStillCome();
        if (!mayStillCome) {
            End(MoreGamesFailed);
            // End has cleared view, which the loop would read again.
            co_return;
        }
        co_await NextFrame();
    }
    OnMoreGamesOpened();
}

void OlvexMoreGamesWindowManager::OnMoreGamesOpened() {
    // Icons that failed before now did not adjust the height, as isOpen was still false.
    UpdateAppWindowHeight();
    isOpen = true;
    view->canvas->SetEnabled(true);
    view->scrollView->Content()->SetAnchoredPosition({});
    MoreGamesOpened.Raise();
    PMLogger::Info("[More Games] More games showed");
}

void OlvexMoreGamesWindowManager::Exit() {
    End(MoreGamesClosed);
}

void OlvexMoreGamesWindowManager::End(const Event<>& outcome) {
    // Taking screen away makes a second call return at once, so a window has one outcome. The
    // local pointer keeps the screen alive during the calls below, also when its own OnFrame led
    // here.
    std::shared_ptr<MoreGamesScreen> closed = std::exchange(screen, nullptr);
    if (!closed) return;
    creating.Stop();
    opening.Stop();
    view = nullptr;
    isOpen = false;
    appIconsCreated.clear();
    loadedIcons = 0;
    closed->Close();
    PMLogger::Info(&outcome == &MoreGamesFailed ? "More Games failed!" : "More Games closed");
    // Raised last: all state is reset by then, so a listener may call ShowMoreGames again.
    outcome.Raise();
}

void OlvexMoreGamesWindowManager::UpdateAppWindowHeight() {
    // Rounds up: 7 games give (7 + 2) / 3 = 3 rows and a height of 810. Upright that fits, while
    // 10 games need 1080 and are held at 933.
    float rows = float((appsToLoad + iconsInRow - 1) / iconsInRow);
    float height = rows * rowHeight;
    // Matters only in landscape: 1920 x 1080 is 1.78 and gets the fixed limit, 2340 x 1080 is 2.17
    // and shares the height with the banner.
    bool isWide = float(Screen::Width()) / float(Screen::Height()) >= 1.8f;
    if (!PMUtils::IsLandscape()) {
        height = std::min(highestUpright, height);
    } else if (!isWide) {
        height = std::min(highestFlat, height);
    } else {
        float canvasHeight = view->canvas->Object().Get<RectTransform>()->Size().y;
        // A canvas of 1000 with a banner of 300 leaves 480 for the grid; one of 600 with a banner
        // of 250 leaves 130, which is raised to 200.
        float left = canvasHeight - view->banner->CalculateBannerTargetHeight() - titleAndMarginHeight;
        height = std::min(left, height);
        if (height < minScrollViewHeight) {
            PMLogger::Warning("FAILSAFE! Setting preferred height to " + ToText(minScrollViewHeight));
            height = minScrollViewHeight;
        }
    }
    view->scrollViewLayout->SetPreferredSize(
        {view->scrollViewLayout->PreferredSize(Axis::Horizontal), height});
}

void OlvexMoreGamesWindowManager::UpdateContentPanel(Handle<AppIcon> icon) {
    if (view && icon) view->scrollView->Reveal(icon->Rect());
}

void OlvexMoreGamesWindowManager::AppIconLoaded(AppIcon& icon) {
    // The first one ends the wait in WaitForPicture.
    ++loadedIcons;
    icon.SetActive(true);
}

// Also removes icons of games that were installed meanwhile. With the last icon gone before the
// window shows, WaitForPicture may give up.
void OlvexMoreGamesWindowManager::AppIconFailed(AppIcon& icon) {
    PMLogger::Info([&] { return "App icon FAILED to load: " + icon.Title() + ". DESTROY object."; });
    std::erase(appIconsCreated, Handle<AppIcon>(&icon));
    --appsToLoad;
    icon.Object().SetActive(false);
    icon.Object().Destroy();
    if (isOpen) UpdateAppWindowHeight();
}

// The player may have installed something meanwhile.
void OlvexMoreGamesWindowManager::OnPaused(bool isPaused) {
    if (!isPaused && isOpen) Start(UpdateInstalledApps());
}

Routine OlvexMoreGamesWindowManager::UpdateInstalledApps() {
    co_await EndOfFrame();
    // The window may have been closed during the wait.
    if (!isOpen) co_return;
    PMLogger::Info("OnInstalledAppsUpdated");
    // Goes through a copy, because AppIconFailed erases from the list itself.
    for (const Handle<AppIcon>& icon : std::vector(appIconsCreated)) {
        if (icon->IsAppInstalled() && !MoreGamesChoice::ShowsInstalledApps())
            AppIconFailed(*icon);
        else
            icon->SetInstalledAppGraphics();
    }
}

// Follows the order of creation, which is that of the grid. The close button stands in while no
// icon can be used, so view must be set.
Handle<Selectable> OlvexMoreGamesWindowManager::FirstControl() const {
    auto first =
        std::ranges::find_if(appIconsCreated, &Selectable::IsInteractable, &Handle<AppIcon>::operator*);
    if (first != appIconsCreated.end()) return *first;
    return view->close;
}

} // namespace PM
