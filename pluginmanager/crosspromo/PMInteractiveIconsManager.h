#pragma once

#include "pluginmanager/crosspromo/IInteractiveIcon.h"
#include "pluginmanager/crosspromo/IconsCatalogue.h"

#include <array>

namespace PM {

class PMInteractiveIcon;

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
    int GetAlternativesCount(const std::string& appId) const {
        return catalogue->GetAlternativesCount(appId);
    }
    bool TouchesOn() const { return touchesOn; }
    const IconQueue& Queue() const { return catalogue->queue; }

    void RegisterIconPlace(int x, int y, int iconSize = -1);
    void RegisterSceneInteractiveIcon(int iconId);
    void RegisterCoreIcon(engine::Handle<IInteractiveIcon> icon); // one of a window
    bool IsIconPlaceRegistered(int x, int y) const;
    void UnregisterIconPlace(int x, int y, float secondsToHide);
    void UnregisterSceneInteractiveIcon(int iconId, float secondsToHide);
    void UnregisterCoreIcon(engine::Handle<IInteractiveIcon> icon, float secondsToHide);
    void UnregisterAllIconPlaces(float secondsToHide);

    // The objects in which icons show themselves. They come back when the icon has hidden.
    engine::Handle<engine::SceneObject> GetInteractiveIconObject();
    engine::Handle<engine::SceneObject> GetSceneInteractiveIcon(int iconId); // none: no scene has it

private:
    struct Registered {
        engine::Handle<IInteractiveIcon> icon;
        engine::Ref<PMInteractiveIcon> own; // keeps it; an element of a window lives by itself
        bool isUsed = false;                // shows a game, or is about to
        bool isLeaving = false;             // goes when it has hidden
        std::array<engine::Subscription, 4> events;
    };

    void TakeList();
    void Register(engine::Handle<IInteractiveIcon> icon, engine::Ref<PMInteractiveIcon> own,
                  const std::string& refusal);
    void Unregister(int id, float secondsToHide);
    Registered* Find(int id);
    engine::Handle<engine::SceneObject> FindInScenes(int iconId);
    int FindFree() const; // -1: none
    void Remove(int id);

    bool ShowIcon(int id);
    void ShowIconsAgain();
    void HideIcon(int id, float secondsToHide);
    void HideAll(float secondsToHide);
    void Hide(engine::Handle<engine::SceneObject> object, int id, bool hasFailed);
    void IconHide(engine::Handle<engine::SceneObject> object, int id);
    void ShowIconFail(engine::Handle<engine::SceneObject> object, int id);
    void OnInteractiveIconWasShown(int id);
    void IconClicked(int id);
    engine::Routine HideClicked(int id);
    engine::Routine ExchangeAll();

    bool IsAnyUsed() const;
    void RestartRotation();
    engine::Routine RefreshIcons();
    void RepositionIcons();
    void SceneWasLoaded(engine::Handle<engine::Scene> scene);

    engine::Handle<IconsCatalogue> catalogue;
    bool haveConfig = false; // a list from the net was read
    std::vector<Registered> registered;
    std::vector<engine::Handle<engine::SceneObject>> freeObjects; // of places on the screen
    std::map<int, engine::Handle<engine::SceneObject>> sceneObjects;
    int failCounter = -1; // failures in a row; -1 as long as all goes well
    int limitOfInteractiveIcons = -1;
    float refreshTime = -1; // seconds
    bool touchesOn = true;
    engine::Vector2 screenSize;
    engine::RunningRoutine rotation;
};

} // namespace PM
