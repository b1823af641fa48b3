/*
 * Shares the games of the catalogue's queue among the registered places. ShowIcon takes the next
 * game and marks it and the place as used, and the icon's events drive the rest: a show is
 * tracked, while a hide or failure goes through Hide, which frees place, object and game before
 * another is tried. Rotation and clicks only hide icons and let that chain bring the next ones. A
 * show or hide can raise these events inside the call and so change registered, which is why loops
 * gather ids first and places are looked up again.
 */
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"

#include "engine/base/Number.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/PMInteractiveIcon.h"
#include "pluginmanager/services/PMAdTracker.h"
#include "pluginmanager/toolkit/OlvexCameraScript.h"
#include "pluginmanager/toolkit/VelkanAnimationPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(PMInteractiveIconsManager) {
    c.Base<Component>();
}

namespace {

constexpr const char* providerTag = "II";
constexpr float hideSeconds = 0.35f;
constexpr int mostFailures = 2; // after which an icon tries again

Handle<PMInteractiveIconsManager> runningManager;

std::string PlaceText(int x, int y) {
    return ToText(x) + ", " + ToText(y);
}

} // namespace

Handle<PMInteractiveIconsManager> PMInteractiveIconsManager::Instance() {
    return runningManager;
}

void PMInteractiveIconsManager::Initialize(Handle<SceneObject> parent) {
    runningManager = this;
    if (parent) Object().SetParent(parent, false);
    screenSize = PMInteractiveIcon::ScreenSize();
    PluginManager::EnableAllTouchesEvent.Add(this, [this] { touchesOn = true; });
    PluginManager::DisableAllTouchesEvent.Add(this, [this] { touchesOn = false; });
    OlvexCameraScript::SizeChanged.Add(this, &PMInteractiveIconsManager::RepositionIcons);
    scenes.loaded.Add(this, &PMInteractiveIconsManager::SceneWasLoaded);
    catalogue = Object().Add<IconsCatalogue>();
    // Subscribed before LoadKeptList, or a list announced within that call would be missed.
    catalogue->ListChanged.Add(this, &PMInteractiveIconsManager::TakeList);
    catalogue->LoadKeptList();
}

void PMInteractiveIconsManager::LoadRemoteIconsList(const std::string& url) {
    catalogue->LoadRemoteList(url);
    std::optional<int> limit = ParseInt(PluginManager::GetRemoteParameter("PM_INTERACTIVE_ICONS_LIMIT"));
    // A parameter that does not parse keeps the limit in force; -1 means no limit. Only Register
    // looks at it, so icons already registered stay.
    limitOfInteractiveIcons = limit.value_or(limitOfInteractiveIcons);
}

void PMInteractiveIconsManager::TakeList() {
    // The first list fills the waiting places at once; a later one replaces the games on show at
    // the end of the frame.
    if (std::exchange(haveConfig, true))
        Start(ExchangeAll());
    else
        ShowIconsAgain();
}

int PMInteractiveIconsManager::GetAvailableIconsCount() const {
    return int(std::ranges::count_if(
        Queue().AppIds(), [](const std::string& appId) { return !PluginManager::AppIsInstalled(appId); }));
}

// Places

void PMInteractiveIconsManager::RegisterIconPlace(int x, int y, int iconSize) {
    auto icon = Make<PMInteractiveIcon>(PMInteractiveIconPlace{x, y, iconSize}, this);
    Register(icon, icon, "CAN NOT Register icon place [" + PlaceText(x, y) + "]");
}

void PMInteractiveIconsManager::RegisterSceneInteractiveIcon(int iconId) {
    auto icon = Make<PMInteractiveIcon>(iconId, this);
    Register(icon, icon, "CAN NOT register scene interactive icon " + ToText(iconId));
}

void PMInteractiveIconsManager::RegisterCoreIcon(Handle<IInteractiveIcon> icon) {
    // Without an own reference the icon belongs to somebody else and may vanish, so place.icon is
    // tested before use.
    Register(icon, nullptr, "CAN NOT register an icon of a window");
}

// A place on the screen may stay empty for now; the others go when there is no game for them.
void PMInteractiveIconsManager::Register(Handle<IInteractiveIcon> icon, Ref<PMInteractiveIcon> own,
                                         const std::string& refusal) {
    failCounter = -1;
    int id = icon->Id();
    bool isFull = limitOfInteractiveIcons != -1 && int(registered.size()) >= limitOfInteractiveIcons;
    if (Find(id) || isFull) {
        return PMLogger::Info([&] {
            return refusal + (isFull ? ", limit: " + ToText(limitOfInteractiveIcons) +
                                           ", registered: " + ToText(registered.size())
                                     : " - already registered!");
        });
    }
    PMLogger::Info([&] { return "Register icon: " + ToText(id); }, LogPriority::Low);
    Registered& place = registered.emplace_back();
    place.icon = icon;
    place.own = std::move(own);
    // Connected before ShowIcon, because a missing picture raises ShowIconFailEvent inside that
    // call.
    place.events = {
        icon->IconClickedEvent.Add([this](int clicked) { IconClicked(clicked); }),
        icon->IconHideEvent.Add([this](Handle<SceneObject> object, int hidden) { IconHide(object, hidden); }),
        icon->ShowIconFailEvent.Add(
            [this](Handle<SceneObject> object, int failed) { ShowIconFail(object, failed); }),
        icon->IconShowEvent.Add([this](int shown) { OnInteractiveIconWasShown(shown); })};
    // Before the first list the icon just stays registered and waits for TakeList. From here on id
    // and icon are used instead of place, since handlers running in ShowIcon may change the vector
    // and leave the reference dangling.
    if (haveConfig && !ShowIcon(id) && icon->IsSceneIcon()) Remove(id);
    RestartRotation();
}

PMInteractiveIconsManager::Registered* PMInteractiveIconsManager::Find(int id) {
    // Compares the current id, which for a screen icon follows from where it stands now: 120, 80
    // gives 120 + 80 * 10000 = 800120. After RepositionIcons the same icon may answer to another
    // id.
    auto found = std::ranges::find_if(
        registered, [&](const Registered& place) { return place.icon && place.icon->Id() == id; });
    return found == registered.end() ? nullptr : &*found;
}

int PMInteractiveIconsManager::FindFree() const {
    // The first free place in order of registration, so the icon that has just hidden need not be
    // the one that gets the next game.
    auto found = std::ranges::find_if(
        registered, [](const Registered& place) { return place.icon && !place.isUsed && !place.isLeaving; });
    return found == registered.end() ? -1 : found->icon->Id();
}

bool PMInteractiveIconsManager::IsIconPlaceRegistered(int x, int y) const {
    return std::ranges::any_of(registered,
                               [id = PMInteractiveIconPlace{x, y}.GetId()](const Registered& place) {
                                   // Scene icons share the number range: one with id 5 would
                                   // otherwise answer for the place 5, 0.
                                   return place.icon && !place.icon->IsSceneIcon() && place.icon->Id() == id;
                               });
}

// An owner knows his place as he registered it, whatever size the screen has now.
void PMInteractiveIconsManager::UnregisterIconPlace(int x, int y, float secondsToHide) {
    int id = PMInteractiveIconPlace{x, y}.GetId();
    auto found = std::ranges::find_if(registered, [&](const Registered& place) {
        return place.own && !place.own->IsSceneIcon() && place.own->RegisteredId() == id;
    });
    // Turns the registered number into the current one. An icon registered at 500, 100 that now
    // stands at 750, 100 is asked for as 1000500, but Find knows it as 1000750. Without a match
    // the number goes on unchanged.
    Unregister(found == registered.end() ? id : found->own->Id(), secondsToHide);
}

void PMInteractiveIconsManager::UnregisterSceneInteractiveIcon(int iconId, float secondsToHide) {
    Unregister(iconId, secondsToHide);
}

void PMInteractiveIconsManager::UnregisterCoreIcon(Handle<IInteractiveIcon> icon, float secondsToHide) {
    Unregister(icon->Id(), secondsToHide);
}

void PMInteractiveIconsManager::Unregister(int id, float secondsToHide) {
    failCounter = -1;
    Registered* place = Find(id);
    if (!place)
        return PMLogger::Info([&] {
            return "Unregister interactive icon: " + ToText(id) +
                   " not possible, this icon was never registered.";
        });
    if (place->isUsed) {
        // Set before hiding, because with 0 seconds the hide runs to its end inside the call and
        // reads the flag there to remove the place. Otherwise the place stays until the shrinking
        // is over.
        place->isLeaving = true;
        HideIcon(id, secondsToHide);
    } else {
        Remove(id);
    }
    if (!IsAnyUsed()) rotation.Stop();
}

void PMInteractiveIconsManager::UnregisterAllIconPlaces(float secondsToHide) {
    std::vector<int> ids;
    for (const Registered& place : registered)
        if (place.icon) ids.push_back(place.icon->Id());
    for (int id : ids) Unregister(id, secondsToHide);
    // Icons still shrinking count as used, so Unregister can have left the rotation running.
    rotation.Stop();
}

void PMInteractiveIconsManager::Remove(int id) {
    // Places whose icon is gone are swept out along the way.
    std::erase_if(registered, [&](const Registered& place) { return !place.icon || place.icon->Id() == id; });
    if (registered.empty()) catalogue->queue.RefreshQueueAfterHidingPanel();
}

Handle<SceneObject> PMInteractiveIconsManager::GetInteractiveIconObject() {
    // Idle objects may have been destroyed meanwhile, and their null handles must not be handed
    // out. A new object is made only when none is left; null is answered when the template does
    // not load.
    std::erase(freeObjects, nullptr);
    Handle<SceneObject> object;
    if (freeObjects.empty()) {
        Ref<Template> icon = resources.Load<Template>("PluginManager/InteractiveIcons/InteractiveIcon");
        object = icon ? icon->Create(&OlvexCameraScript::Instance()->Object()) : nullptr;
    } else {
        object = freeObjects.back();
        freeObjects.pop_back();
    }
    if (object) object->SetActive(true);
    return object;
}

Handle<SceneObject> PMInteractiveIconsManager::GetSceneInteractiveIcon(int iconId) {
    Handle<SceneObject> object = FindInScenes(iconId);
    if (object) object->SetActive(true);
    return object;
}

Handle<SceneObject> PMInteractiveIconsManager::FindInScenes(int iconId) {
    // Scans when the id is unknown or its object is gone. One scan notes all the scene icons it
    // meets; of two objects with the same id the first found is kept, and the other only brings a
    // warning.
    if (!sceneObjects[iconId]) {
        for (const Handle<VelkanAnimationPMGUI>& icon : scenes.FindAll<VelkanAnimationPMGUI>(true)) {
            if (icon->sceneIconId < 0) continue;
            Handle<SceneObject>& known = sceneObjects[icon->sceneIconId];
            if (!known)
                known = &icon->Object();
            else if (known.Get() != &icon->Object())
                LogWarning("Duplicate icon ID: " + ToText(icon->sceneIconId) + " - " + icon->Object().Name() +
                           ". Change ID.");
        }
    }
    return sceneObjects[iconId];
}

// Turns

// An icon may fail inside its call, so it counts as used before.
bool PMInteractiveIconsManager::ShowIcon(int id) {
    Registered* place = Find(id);
    if (!place || place->isUsed) {
        PMLogger::Info([&] { return "Can't Show Icon, " + ToText(id) + " is still in use"; });
        return false;
    }
    std::optional<std::string> appId = catalogue->GetNextIconAppId();
    // The insert tests and reserves in one step, so a game does not stand in two places at once.
    bool isFree = appId && catalogue->queue.actualUsedAppIds.insert(*appId).second;
    if (!isFree) {
        PMLogger::Info(appId ? "Can't Show Icon, this icon is still shown"
                             : "Can't Show Icon, there is no icon to show");
        return false;
    }
    place->isUsed = true;
    Handle<IInteractiveIcon> icon = place->icon;
    if (icon->Show(*appId)) return true;
    // PMInteractiveIcon refuses without raising an event, so game and place are given back here.
    catalogue->queue.actualUsedAppIds.erase(*appId);
    catalogue->queue.PutToQueue(*appId);
    if (Registered* refused = Find(id)) refused->isUsed = false;
    return false;
}

void PMInteractiveIconsManager::ShowIconsAgain() {
    std::vector<int> ids;
    for (const Registered& place : registered)
        if (place.icon && !place.isUsed) ids.push_back(place.icon->Id());
    for (int id : ids) ShowIcon(id);
    RestartRotation();
}

void PMInteractiveIconsManager::HideIcon(int id, float secondsToHide) {
    Registered* place = Find(id);
    if (!place || !place->isUsed) return;
    Handle<IInteractiveIcon> icon = place->icon;
    icon->Hide(secondsToHide);
}

void PMInteractiveIconsManager::HideAll(float secondsToHide) {
    // With 0 seconds each hide refills or removes places at once; the ids gathered beforehand keep
    // a game just shown from being hidden by the same pass.
    std::vector<int> ids;
    for (const Registered& place : registered)
        if (place.icon && place.isUsed) ids.push_back(place.icon->Id());
    for (int id : ids) HideIcon(id, secondsToHide);
}

// What a game that could not be shown leaves behind; it comes back with the next look through the list.
void PMInteractiveIconsManager::Hide(Handle<SceneObject> object, int id, bool hasFailed) {
    if (object) {
        object->SetActive(false);
        auto animation = object->Get<VelkanAnimationPMGUI>();
        // Only objects of the screen go back to the pool, and they do so before the next ShowIcon
        // looks for one. Those of a scene stay where they are.
        if (!animation || animation->sceneIconId < 0) freeObjects.push_back(object);
    }
    Registered* place = Find(id);
    if (!place || !place->isUsed)
        return PMLogger::Info([&] { return "Can't hide icon: " + ToText(id) + ", icon not shown."; });
    Handle<IInteractiveIcon> icon = place->icon;
    place->isUsed = false;
    catalogue->queue.actualUsedAppIds.erase(icon->AppId());
    if (!hasFailed) catalogue->queue.PutToQueue(icon->AppId());
    // Read now, because Remove may take the icon with it.
    int x = icon->X(), y = icon->Y();
    if (place->isLeaving) Remove(id);
    if (!hasFailed) InteractiveIconWasHiddenEvent.Raise(x, y);
}

void PMInteractiveIconsManager::IconHide(Handle<SceneObject> object, int id) {
    Hide(object, id, false);
    failCounter = -1;
    int next = FindFree();
    PMLogger::Info([&] { return "IconHide " + ToText(id) + " with NEXT ICON = " + ToText(next); });
    if (next != -1) ShowIcon(next);
}

void PMInteractiveIconsManager::ShowIconFail(Handle<SceneObject> object, int id) {
    Hide(object, id, true);
    // Counted from the -1 that Register, Unregister and IconHide set: failures 0, 1 and 2 each
    // lead to another try, and the next makes 3 and ends the chain. Without this, ShowIcon and
    // this method could go on calling each other while pictures are missing.
    if (++failCounter > mostFailures) return;
    PMLogger::Info([&] { return "FAIL COUNTER IS: " + ToText(failCounter); }, LogPriority::High);
    int next = FindFree();
    if (next != -1) ShowIcon(next);
}

void PMInteractiveIconsManager::OnInteractiveIconWasShown(int id) {
    Registered* place = Find(id);
    if (!place) return;
    Handle<IInteractiveIcon> icon = place->icon;
    PMActivityTracker::TrackAppImpression(icon->AppId(), PMImpressionType::InteractiveIcon);
    PMAdTracker::Instance()->TrackDisplay(providerTag, PMAdType::InteractiveIcon, icon->AppId(), "",
                                          icon->GetCreative());
    InteractiveIconWasShownEvent.Raise(icon->X(), icon->Y());
}

void PMInteractiveIconsManager::IconClicked(int id) {
    Registered* place = Find(id);
    if (!place) return;
    PMAdTracker::Instance()->TrackClick(providerTag, PMAdType::InteractiveIcon, place->icon->AppId(), "",
                                        place->icon->GetCreative());
    PMLogger::Info([&] { return "IconClicked: " + ToText(id); });
    // The hide waits for the end of the frame, so it does not run in the midst of the icon's click
    // event.
    Start(HideClicked(id));
}

Routine PMInteractiveIconsManager::HideClicked(int id) {
    co_await EndOfFrame();
    HideIcon(id, hideSeconds);
}

// Each hide brings the next game.
Routine PMInteractiveIconsManager::ExchangeAll() {
    co_await EndOfFrame();
    // With 0 seconds each icon finishes at once and IconHide shows the next game. ShowIconsAgain
    // then fills places still empty and restarts the rotation.
    HideAll(0);
    ShowIconsAgain();
}

// Time and screen

void PMInteractiveIconsManager::SetRefreshTime(float seconds) {
    refreshTime = seconds > 0 ? seconds : -1;
    // Stopped here as well, because RestartRotation returns before its own Stop when the refresh
    // is switched off with 0 or less.
    rotation.Stop();
    RestartRotation();
}

bool PMInteractiveIconsManager::IsAnyUsed() const {
    return std::ranges::any_of(registered, &Registered::isUsed);
}

void PMInteractiveIconsManager::RestartRotation() {
    if (refreshTime <= 0 || !IsAnyUsed()) return;
    rotation.Stop();
    rotation = Start(RefreshIcons());
}

Routine PMInteractiveIconsManager::RefreshIcons() {
    while (IsAnyUsed()) {
        // The wait starts as the shrinking begins: with a refresh time of 30, the 0.35 seconds of
        // shrinking are part of the following 30. Icons still shrinking count as used and keep the
        // loop going.
        double due = Clock::RealTime() + refreshTime;
        do {
            co_await EndOfFrame();
        } while (Clock::RealTime() < due);
        HideAll(hideSeconds);
    }
}

void PMInteractiveIconsManager::RepositionIcons() {
    // The new size is kept for the next change, and the icons get the old one to skip their work
    // when nothing changed.
    Vector2 oldSize = std::exchange(screenSize, PMInteractiveIcon::ScreenSize());
    for (Registered& place : registered)
        if (place.icon && !place.icon->IsSceneIcon()) place.icon->RepositionIcon(oldSize);
}

// Icons whose object went with its scene go too.
void PMInteractiveIconsManager::SceneWasLoaded(Handle<engine::Scene> scene) {
    PMLogger::Info([&] { return "SceneWasLoaded: " + (scene ? scene->Name() : ""); });
    // The kept places hold their order, which FindFree goes by, and gone is the tail with the
    // others. FindInScenes searches again when an old object is gone, so an icon whose number also
    // exists in the new scene stays.
    auto gone = std::ranges::stable_partition(registered, [&](const Registered& place) {
        bool isInScene = place.own && place.own->IsSceneIcon();
        return place.icon && (!isInScene || FindInScenes(place.own->Id()));
    });
    PMLogger::Info([&] { return "Removing " + ToText(gone.size()) + " icons after scene change."; });
    // Done before the erase, which drops the icons and their app ids, and before RefreshQueue, so
    // that it no longer finds these games marked as used.
    for (const Registered& place : gone)
        if (place.own) catalogue->queue.actualUsedAppIds.erase(place.own->AppId());
    registered.erase(gone.begin(), gone.end());
    catalogue->queue.RefreshQueue();
}

} // namespace PM
