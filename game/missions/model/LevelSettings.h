#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"

namespace Lotmark {

class NavigationWindow;

// Says which rules of the road count in its level, and what helps the player to find his way. Once the level
// has loaded, it starts the mission and sets that up.
class LevelSettings final : public engine::Component, public engine::OnlyOne<LevelSettings> {
    DESCRIBED(LevelSettings)

public:
    static std::vector<engine::Handle<NavigationWindow>> NavigationWindows();

    bool enableAll = false; // every rule, whatever its own switch says
    bool canBeChanged = false;
    bool speedLimit = false;
    bool blinkers = false;
    bool stopSigns = false;
    bool crashes = false;
    bool doubleLines = false;
    bool noEntrySigns = false;
    bool crossings = false;
    bool pedestrianHitting = false;
    bool regeneration = false;
    bool teachesRules = false; // all of them: the player hears of his faults, and none costs anything

    std::string taskText; // a key; said while the lights count down

    bool enableGPS = false;
    bool visibleFromStart = true;
    engine::Vector3 gpsTarget;
    bool _ShowCompass = false;
    bool _ShowRadar = false;
    bool _ShowMinimap = false;
    bool _ShowMap = false;

    inline static engine::Event<> SettingsLoaded; // the rules were applied
    engine::Event<> Destroyed;

    bool Scores(bool rule) const; // one of the switches above; none counts during a tutorial
    void SetComfortPoints();      // applies the rules, again after a change

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void HandleLevelLoaded();
    void CreateNavigation();
    void DestroyNavigation();

    std::vector<engine::Handle<NavigationWindow>> ownWindows;
};

} // namespace Lotmark
