#pragma once

#include "engine/ui/Selectable.h"
#include "pluginmanager/common/AbstractManager.h"
#include "pluginmanager/crosspromo/PMMGAppList.h"

namespace PM {

class AppIcon;
class MoreGamesScreen;
class MoreGamesView;

// The window that lists all promoted games: the strip of one on top, below it a grid with all of them. It
// opens with the first picture, and fails when there is none.
class OlvexMoreGamesWindowManager : public AbstractManager {
    DESCRIBED(OlvexMoreGamesWindowManager)

public:
    static engine::Handle<OlvexMoreGamesWindowManager> Instance() {
        return Shared<OlvexMoreGamesWindowManager>();
    }

    // After each ShowMoreGames one of the last two follows.
    engine::Event<> MoreGamesOpened;
    engine::Event<> MoreGamesFailed;
    engine::Event<> MoreGamesClosed;

    void Initialize(engine::Handle<engine::SceneObject> parent);
    void ShowMoreGames();
    void Exit(); // also while it still waits for pictures
    int CountMoreGamesAppsToShow() const;
    void UpdateContentPanel(engine::Handle<AppIcon> icon); // scrolls until it is seen

    // What the icons of the grid tell.
    void AppIconLoaded(AppIcon& icon);
    void AppIconFailed(AppIcon& icon); // it leaves the grid

    void OnPaused(bool isPaused) override;

private:
    friend class MoreGamesScreen;

    void OnScreenOpened(engine::Handle<MoreGamesView> opened);
    engine::Routine CreateIcons(std::vector<PMMGAppInfo> apps);
    engine::Routine WaitForPicture();
    void OnMoreGamesOpened();
    void End(const engine::Event<>& outcome);
    void UpdateAppWindowHeight();
    engine::Routine UpdateInstalledApps();
    engine::Handle<engine::Selectable> FirstControl() const;

    std::shared_ptr<MoreGamesScreen> screen; // while the window is wanted
    engine::Handle<MoreGamesView> view;      // while it is there
    std::vector<engine::Handle<AppIcon>> appIconsCreated;
    int appsToLoad = 0; // games in the grid, also those that are still to come
    int loadedIcons = 0;
    bool isOpen = false; // there is something to see
    engine::RunningRoutine creating, opening;
};

} // namespace PM
