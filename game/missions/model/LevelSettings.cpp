/*
 * Waits for the level to load and then, if it is a new one, starts the mission, opens the
 * navigation windows and applies the comfort rules, in that order. A window needs both the switch
 * of this level and that of the shared navigation config. Those opened here are kept in
 * ownWindows, and the end of the component closes them.
 */
#include "game/missions/model/LevelSettings.h"

#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/finish/LotmarkFinishController.h"
#include "game/missions/scoring/ComfortRules.h"
#include "game/world/map/MinimapWindow.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(LevelSettings) {
    c.Base<Component>().FIELD(enableAll).FIELD(canBeChanged).FIELD(speedLimit).FIELD(blinkers);
    c.FIELD(stopSigns).FIELD(crashes).FIELD(doubleLines).FIELD(noEntrySigns).FIELD(crossings);
    c.FIELD(pedestrianHitting).FIELD(regeneration).FIELD(teachesRules).FIELD(taskText).FIELD(enableGPS);
    c.FIELD(visibleFromStart).FIELD(gpsTarget).FIELD(_ShowCompass).FIELD(_ShowRadar).FIELD(_ShowMinimap);
    c.FIELD(_ShowMap);
}

namespace {

// Reads the templates of the maps with their pictures while the first level loads. They stay, or each level
// would stop the loading picture to read them anew.
void KeepMapsReady() {
    static std::vector<Ref<Template>> kept;
    static bool isAsked = false;
    // The exchange sets the flag and returns its former value, so only the first call passes. A
    // template that could not be read is not asked for again.
    if (std::exchange(isAsked, true)) return;
    Ref<UINavigationConfig> config = NavigationWindow::Config();
    for (const std::string& path : {config->minimapTemplatePath, config->mapTemplatePath}) {
        resources.LoadLater<Template>(path).Then([](const Answer<Ref<Template>>& read) {
            if (read.Succeeded()) kept.push_back(read.Value());
        });
    }
}

} // namespace

void LevelSettings::OnCreated() {
    instance = this;
    KeepMapsReady();
    GameplayEvents::LevelLoaded.Add(this, &LevelSettings::HandleLevelLoaded);
}

void LevelSettings::OnDestroyed() {
    // Raised before the windows go, so that a listener can still reach them.
    Destroyed.Raise();
    DestroyNavigation();
}

void LevelSettings::HandleLevelLoaded() {
    if (!Moment::isLevelNew) return;
    Log::Info("<color=orange>[LevelSettings] HandleLevelLoaded</color>");
    using Missions::LotmarkFinishController;
    if (auto finish = LotmarkFinishController::Init<LotmarkFinishController>(Scene())) finish->StartMission();
    CreateNavigation();
    SetComfortPoints();
}

std::vector<Handle<NavigationWindow>> LevelSettings::NavigationWindows() {
    return NavigationWindow::Tracking();
}

void LevelSettings::CreateNavigation() {
    Ref<UINavigationConfig> config = NavigationWindow::Config();
    ownWindows.clear();
    // With _ShowCompass set and showCompass off in the config, no compass is made; the other three
    // follow the same rule.
    if (_ShowCompass && config->showCompass) ownWindows.push_back(CompassWindow::Init());
    if (_ShowRadar && config->showRadar) ownWindows.push_back(RadarWindow::Init());
    if (_ShowMinimap && config->showMiniMap) ownWindows.push_back(MinimapWindow::Init());
    if (_ShowMap && config->showMap) ownWindows.push_back(MapWindow::Init());
    for (const Handle<NavigationWindow>& window : ownWindows) {
        if (window) window->StartTracking();
    }
}

void LevelSettings::DestroyNavigation() {
    // The exchange empties ownWindows before the first DeInit, so a second call finds nothing to
    // close. A handle that is empty by now is passed over.
    for (const Handle<NavigationWindow>& window : std::exchange(ownWindows, {})) {
        if (window) window->DeInit();
    }
}

bool LevelSettings::Scores(bool rule) const {
    // With enableAll on, a rule whose own switch is off still scores; during a lesson the result
    // is false whatever the switches say.
    return (enableAll || rule) && !Moment::IsLesson();
}

void LevelSettings::SetComfortPoints() {
    Log::InfoFormat("<color=orange>[LevelSettings] SetComfortPoints: </color>{0}",
                    enableAll ? "True" : "False");
    // The rules come first, as listeners to SettingsLoaded count on finding them applied.
    ComfortRules::Apply(*this);
    SettingsLoaded.Raise();
}

} // namespace Lotmark
