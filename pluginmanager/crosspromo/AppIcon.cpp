/*
 * Fills one cell of the grid from a game's record and reports to the window what became of its
 * picture. SetAndLoad stores the record first, since the title, the stars, the installed mark and
 * the later OnPicture all read it. A press is tracked with the title before the shared button
 * behaviour runs.
 */
#include "pluginmanager/crosspromo/AppIcon.h"

#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/OlvexMoreGamesWindowManager.h"
#include "pluginmanager/services/PMAdTracker.h"

namespace PM {

using namespace engine;

DESCRIBE(AppIcon) {
    c.Base<AppButton>();
    c.FIELD(appFrame).FIELD(icon).FIELD(appName).FIELD(stars).FIELD(hasApp).FIELD(dontHaveApp);
}

void AppIcon::SetActive(bool isShown) {
    appFrame->SetActive(isShown);
    SetInteractable(isShown);
}

void AppIcon::SetAndLoad(PMMGAppInfo shown) {
    app = std::move(shown);
    appName->SetTextDirectly(app.title);
    SetInstalledAppGraphics();
    SetStars();
    PMActivityTracker::TrackAppImpression(app.appId, PMImpressionType::MoreGamesIcon);
    picture.Load(
        app.iconInResources, [this](const Ref<Texture>& loaded) { OnPicture(loaded); }, true);
}

void AppIcon::OnPicture(const Ref<Texture>& loaded) {
    Handle<OlvexMoreGamesWindowManager> window = OlvexMoreGamesWindowManager::Instance();
    PMLogger::Info([&] { return (loaded ? "Loaded: " : "Failed to load: ") + app.iconInResources; });
    if (!loaded) return window->AppIconFailed(*this);
    // The texture is in place before the window hears of it, so the window can reveal a finished
    // cell at once.
    icon->SetTexture(loaded);
    window->AppIconLoaded(*this);
}

void AppIcon::SetStars() {
    stars->SetActive(app.rating > 0);
    // A rating of 3.5 gives the stars 3.5, 2.5, 1.5, 0.5 and -0.5. One or more stands for full and
    // zero or less for empty, so the fourth is half filled.
    float full = 0; // stars before this one
    for (const Ref<SceneObject>& star : stars->Children())
        star->Children().front()->Get<Image>()->SetFillAmount(app.rating - full++);
}

void AppIcon::SetInstalledAppGraphics() {
    bool isInstalled = IsAppInstalled();
    hasApp->SetActive(isInstalled);
    dontHaveApp->SetActive(!isInstalled);
}

// The press is what counts: arrows select a game only to go on to the next.
void AppIcon::Tap() {
    PMAdTracker::Instance()->TrackSelectMGApp(PMAdType::MoreGames, app.title);
    AppButton::Tap();
}

} // namespace PM
