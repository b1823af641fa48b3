/*
 * Runs the shared part of the views that show navigation points: a marker for each point, plus a
 * tracking list and a configuration common to the views of a level. StartTracking enters the view
 * in the list, places and shows it, then raises TrackingStarted so that points can call AddPoint.
 * While the view is shown, the subscription from OnWillShow calls the derived UpdateNavigation,
 * which places the markers of the active entries. StopTracking ends this, and the last view to
 * leave resets the shared state.
 */
#include "game/world/map/NavigationWindow.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "game/ui/windows/TemplateLoader.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

#include <algorithm>
#include <set>

namespace Lotmark {

using namespace engine;

DESCRIBE(NavigationWindow) {
    c.Base<Nembrio::UI::HudWindow>();
    c.FIELD(Layers).FIELD(movingPart).FIELD(zoomLevel).FIELD(zoomStep).FIELD(minZoom).FIELD(maxZoom);
    c.METHOD(ZoomIn).METHOD(ZoomOut);
}

namespace {

// What the views of one level have in common. It ends with the last of them.
struct SharedByViews {
    std::vector<Handle<NavigationWindow>> tracking;
    Ref<UINavigationConfig> replacedConfig;
    std::set<std::string> missingTemplates; // each is reported once
} sharedByViews;

} // namespace

std::vector<Handle<NavigationWindow>> NavigationWindow::Tracking() {
    return sharedByViews.tracking;
}

Ref<UINavigationConfig> NavigationWindow::Config() {
    // A replacement wins over the delivered configuration. With neither, callers get a default
    // object whose show flags are all false.
    if (sharedByViews.replacedConfig) return sharedByViews.replacedConfig;
    auto delivered =
        Core::Config()->GetDeserializedPropertyTree<UINavigationConfig>(UINavigationConfig::configKey);
    return delivered ? delivered : Make<UINavigationConfig>();
}

void NavigationWindow::ReplaceConfig(Ref<UINavigationConfig> newConfig) {
    sharedByViews.replacedConfig = newConfig;
    // Tracking views hold their own reference, so they have to be handed the new one. A view
    // initialized later picks it up through Config().
    for (const Handle<NavigationWindow>& window : sharedByViews.tracking) window->config = newConfig;
}

Handle<NavigationWindow> NavigationWindow::FindOrLoad(const std::string& key,
                                                      const std::string& templatePath) {
    if (Handle<NavigationWindow> known = Core::UI()->GetWindow<NavigationWindow>(key)) return known;
    return As<NavigationWindow>(Core::UI()->LoadAndRegisterWindow(templatePath, key));
}

Handle<Transform> NavigationWindow::Player() {
    return PlayersCar::Vehicle() ? &PlayersCar::Vehicle()->Transform() : nullptr;
}

float NavigationWindow::HeadingOf(const engine::Transform& car) {
    // Measured from the car to north, so a turn to the right counts up: facing north gives 0,
    // facing east gives 90. Height is dropped first, so a slope does not change the heading.
    return SignedAngle(car.Forward().XZ(), Vector2::Up());
}

// Its life

void NavigationWindow::Initialize() {
    HudWindow::Initialize();
    config = Config();
}

void NavigationWindow::StartTracking() {
    if (!CanShow()) return;
    // A repeated call must not enter the view twice. Entering comes before the event, so a
    // listener that asks Tracking() already finds this view; raising the event again makes no
    // second marker, because AddPoint returns the known one.
    if (std::ranges::count(sharedByViews.tracking, Handle<NavigationWindow>(this)) == 0)
        sharedByViews.tracking.push_back(this);
    PositionAndShow();
    TrackingStarted.Raise(this);
}

void NavigationWindow::PositionAndShow() {
    RectGroup().Place(Rect());
    // Not in the template: until the window has its place, that canvas would be a root and take the screen's
    // size.
    if (movingPart) movingPart->GetOrAdd<engine::Canvas>()->SetSortingOrder(-1);
    if (!IsShownOrOnItsWay()) Show();
}

void NavigationWindow::OnWillShow() {
    HudWindow::OnWillShow();
    updating = Core::TarselHost()->Update.Add({this, &NavigationWindow::UpdateNavigation});
}

void NavigationWindow::OnWillHide() {
    HudWindow::OnWillHide();
    updating.End();
}

void NavigationWindow::DeInit() {
    StopTracking();
    if (ParentHierarchy()) Core::UI()->UnloadAndUnregisterWindow(Handle<Nembrio::UI::IWindow>(this));
}

void NavigationWindow::OnDestroyed() {
    StopTracking();
    HudWindow::OnDestroyed();
}

// DeInit and OnDestroyed both come here, so it has to bear repetition. It forgets the markers but
// does not destroy them. Once the list is empty, the replaced configuration and the missing
// templates go as well, so the next level starts from the delivered configuration and tries each
// template again.
void NavigationWindow::StopTracking() {
    entries.clear();
    updating.End();
    std::erase(sharedByViews.tracking, Handle<NavigationWindow>(this));
    if (sharedByViews.tracking.empty()) sharedByViews = {};
}

void NavigationWindow::SetZoomLevel(float level) {
    // Needs minZoom to be no greater than maxZoom. With the default limits and step, zooming in
    // from 2.95 asks for 3.05 and gets 3.
    zoomLevel = std::clamp(level, minZoom, maxZoom);
    Zoom();
}

// Its markers

Handle<NavigationItem> NavigationWindow::ItemOf(const NavigationPoint& point) const {
    for (const Entry& entry : entries) {
        if (entry.item && entry.item->Point() == Handle<const NavigationPoint>(&point)) return entry.item;
    }
    return nullptr;
}

Handle<NavigationItem> NavigationWindow::AddPoint(NavigationPoint& point) {
    if (Handle<NavigationItem> known = ItemOf(point)) return known;
    Handle<NavigationItem> item = Takes(point) ? LoadNavigationItem(point) : nullptr;
    if (!item) return nullptr;
    item->SetActiveWithoutStateUpdate(false); // until the view has found its place
    item->SetPoint(point);
    // The cast turns a negative layer into a huge number, so one check covers both ends. A marker
    // without a matching layer stays under NavigationItemParent().
    if (std::size_t(item->Layer) < Layers.size())
        item->Object().SetParent(Layers[std::size_t(item->Layer)], false);
    ChangeItemPosition(*item);
    // Decided once, here: a point that is neither known nor discoverable now is passed over by
    // ForEachActiveItem until SetActive turns its entry on.
    entries.push_back({item, point.IsKnown() || point.CanBeDiscovered()});
    SetItemInfo(point, *item);
    return item;
}

Handle<NavigationItem> NavigationWindow::LoadNavigationItem(const NavigationPoint& point) {
    const std::string& path = ItemTemplateOf(point);
    // Without this, each further point with the same broken path would repeat the load, in each
    // view.
    if (sharedByViews.missingTemplates.contains(path)) return nullptr;
    Handle<NavigationItem> item = TemplateLoader::LoadObject<NavigationItem>(path, NavigationItemParent());
    if (!item) sharedByViews.missingTemplates.insert(path);
    return item;
}

void NavigationWindow::RemovePoint(const NavigationPoint& point) {
    constexpr float grace = 0.5f; // seconds for those who still hold the marker
    Handle<NavigationItem> item = ItemOf(point);
    if (!item) return;
    // The entry goes at once, so ItemOf no longer finds the marker and the point can be added
    // afresh during the grace time. Don't call this from a ForEachActiveItem visitor: the walk
    // goes by index and would skip the entry that moves up.
    std::erase_if(entries, [&](const Entry& entry) { return entry.item == item; });
    item->SetActiveWithoutStateUpdate(false);
    item->Object().Destroy(grace);
}

void NavigationWindow::SetActive(const Handle<NavigationItem>& item, bool active) {
    auto entry = std::ranges::find(entries, item, &Entry::item);
    // Callers may pass the result of ItemOf unchecked, so null is ignored.
    if (!item || entry == entries.end()) return;
    entry->isActive = active;
    if (!active) item->SetActive(false); // it shows once the view has found its place
}

void NavigationWindow::OnPointAdded(NavigationPoint& point) {
    // The flag is cleared before the call because SetState raises it again when this point has no
    // marker either. With both requests pending, the reset comes last and wins.
    if (std::exchange(setsNextState, false)) SetState(point);
    if (Handle<NavigationItem> item = ItemOf(point); std::exchange(resetsNextState, false) && item)
        item->ResetColor();
    PointAdded.Raise(point);
}

// The flag remembers no point: whichever comes next through OnPointAdded is coloured by its own
// state.
void NavigationWindow::SetState(NavigationPoint& point) {
    if (Handle<NavigationItem> item = ItemOf(point))
        item->SetStateColor(point.State());
    else
        setsNextState = true;
}

void NavigationWindow::SetState(NavigationPoint& point, std::string_view stateName) {
    point.SetStateByName(stateName);
    SetState(point);
}

void NavigationWindow::ResetState(NavigationPoint& point) {
    if (Handle<NavigationItem> item = ItemOf(point))
        item->ResetColor();
    else
        resetsNextState = true;
}

} // namespace Lotmark
