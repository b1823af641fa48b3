#pragma once

#include "pluginmanager/crosspromo/IInteractiveIcon.h"

namespace PM {

// Lets the promoted games take turns in all places that show their icons. Places and sizes are pixels.
class PMInteractiveIconsManager : public engine::Component {
    DESCRIBED(PMInteractiveIconsManager)

public:
    static engine::Handle<PMInteractiveIconsManager> Instance();

    engine::Event<int, int> InteractiveIconWasShownEvent; // with the place
    engine::Event<int, int> InteractiveIconWasHiddenEvent;

    void Initialize(engine::Handle<engine::SceneObject> parent);
    void LoadRemoteIconsList(const std::string& url);
    void SetRefreshTime(float seconds); // -1: games don't change by themselves

    int GetAvailableIconsCount() const; // listed games that are not installed
    int GetAlternativesCount(const std::string& appId) const;
    bool TouchesOn() const { return true; }

    void RegisterIconPlace(int x, int y, int iconSize = -1);
    void RegisterSceneInteractiveIcon(int iconId);
    void RegisterCoreIcon(engine::Handle<IInteractiveIcon> icon); // one of a window
    void UnregisterIconPlace(int x, int y, float secondsToHide);
    void UnregisterSceneInteractiveIcon(int iconId, float secondsToHide);
    void UnregisterCoreIcon(engine::Handle<IInteractiveIcon> icon, float secondsToHide);
    void UnregisterAllIconPlaces(float secondsToHide);
};

} // namespace PM
