/*
 * Shows the town's picture with markers, route and player, and moves and zooms it. PlaceOnPicture
 * turns world metres into places on the picture, PlaceInView adds the picture's own position, and
 * MoveBy keeps that position within the edges. Initialize must come first, as it binds the saved
 * switches that the filters read; each opening then sets side, filters and view anew. A switch
 * goes through ApplyFilters to the markers' filtered flag, which UpdateMissionItems turns into
 * visibility. From opening until hidden the window holds a lock on those beneath it.
 */
#include "game/world/map/worldmap/MapWindow.h"

#include "engine/input/Input.h"
#include "engine/render/Curtain.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/Hierarchy.h"
#include "framework/ui/windows/ModalWindow.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/garage/scene/GarageInfo.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/model/LevelSettings.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/missions/ui/MapMission.h"
#include "game/ui/visibility/ShowElementWithConditionFullfiled.h"
#include "game/ui/windows/BlockRequestBack.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/map/PlayerNavigationPoint.h"
#include "game/world/map/worldmap/GarageNavigationPoint.h"
#include "game/world/map/worldmap/MapGarage.h"
#include "game/world/map/worldmap/MapRoute.h"
#include "game/world/map/worldmap/MapVehicle.h"
#include "game/world/triggers/GarageTrigger.h"

namespace Lotmark {

using namespace engine;

namespace {

// Neither a place of the town nor something that drives about.
bool IsOpenGoal(const NavigationPoint& point) {
    // A point without a state counts as open; one with a state only while that is active.
    const std::optional<NavigationPointState>& state = point.State();
    return point.nameKey.empty() && !dynamic_cast<const MovingNavigationPoint*>(&point) &&
           (!state || state->name == "active");
}

} // namespace

DESCRIBE(MapWindow) {
    c.Base<NavigationWindow>();
    c.FIELD(map).FIELD(town).FIELD(route).FIELD(scrollView).FIELD(playerIcon).FIELD(playerDirection);
    c.FIELD(nameTemplate).FIELD(namesParent).FIELD(curtain).FIELD(topLabel).FIELD(sideColumn);
    c.FIELD(missionsToggle).FIELD(garagesToggle).FIELD(playersToggle).FIELD(legend).FIELD(garagesLegend);
    c.FIELD(togetherLegend).FIELD(missionLegends).FIELD(elementsToShowOnActiveMission);
    c.FIELD(zoomSpeed).FIELD(_ScaleFactor);
    c.FIELD(_MapOffset).METHOD(Close).METHOD(ShowingPlayers).METHOD(HidingPlayers);
    c.METHOD(ZoomSpeedIncreaseDebug).METHOD(ZoomSpeedDecreaseDebug);
}

Handle<MapWindow> MapWindow::Init() {
    return As<MapWindow>(FindOrLoad(mapWindowKey, Config()->mapTemplatePath));
}

// Opening and closing

void MapWindow::Initialize() {
    NavigationWindow::Initialize();
    hudLayer = Nembrio::UI::HudLayer::OverModal; // it takes input under its own lock
    if (!scrollView) scrollView = map->GetAbove<ScrollView>();
    // A configured size is in metres, so 1000 by 800 becomes 1150 by 920 units at the default
    // factor. The template's own size is in units already.
    initMapSize = config->mapSize != Vector2() ? config->mapSize * _ScaleFactor : map->SizeDelta();
    map->SetSizeDelta(initMapSize * ZoomLevel());
    ConnectSwitches();
    WriteNames();
    GameplayEvents::LevelWillUnload.Add(this, [this] {
        if (IsShownOrOnItsWay()) HideWithoutTransition();
    });
}

void MapWindow::WriteNames() {
    if (!nameTemplate) return;
    for (const MapName& name : config->mapNames) {
        Handle<Nembrio::UI::Label> label = nameTemplate->Create(namesParent)->Get<Nembrio::UI::Label>();
        label->SetText(name.text);
        // One entry for each configured name, in the same order: TakeSide pairs the two lists by
        // index.
        names.push_back(&label->Rect());
    }
}

void MapWindow::TakeSide() {
    // Read at each opening, so that a changed setting turns the map the next time.
    side = SharedProperties::InvertCamera()->Value() ? -1 : 1;
    if (town) town->SetLocalScale({side, 1, 1});
    for (std::size_t i = 0; i < names.size(); ++i) {
        Vector2 place = PlaceOnPicture(config->mapNames[i].position), size = map->SizeDelta();
        // Anchors are shares of the picture, counted from its corner: in one 1000 wide a place at
        // -250 from the middle gives 0.25. Place and size grow alike with the zoom, so the share
        // holds at every level.
        Vector2 share{0.5f + place.x / size.x, 0.5f + place.y / size.y};
        names[i]->SetAnchors(share, share);
    }
}

void MapWindow::OnWillShow() {
    NavigationWindow::OnWillShow();
    // YieldToDialogs compares with it to tell a window that came later from the one that was there
    // before.
    focusedBefore = Core::UI()->GetCurrentFocusedWindow();
    if (ParentHierarchy()) ParentHierarchy()->Lock(*this);
    Moment::isMapOpen = true;
    TakeSide();
    for (const Handle<ShowElementWithConditionFullfiled>& element : elementsToShowOnActiveMission)
        Nembrio::Networking::offlineMode ? element->Object().SetActive(false) : element->SetState();
    missionsToggle->SetIsOn(IsShowingMissions());
    garagesToggle->SetIsOn(IsShowingGarages());
    playersToggle->SetIsOn(IsShowingPlayers());
    ApplyFilters();
    NavigationListener::SetSelected(nullptr);
    scrollView->StopMovement();
    // LookAt may zoom out from this level to fit its area, but not in beyond it.
    zoomAtOpening = ZoomLevel();
    // Must be set before UpdateNavigation, which answers it by centring the view.
    followsPlayer = true;
    UpdateNavigation();
}

void MapWindow::OnShown() {
    NavigationWindow::OnShown();
    if (curtain) curtain->SetEnabled(true);
    // In a lesson the picture stays put: pinch, wheel and the cursor's keys ask this flag as well.
    isDragAvailable = !Moment::IsLesson();
    scrollView->SetHorizontal(isDragAvailable);
    scrollView->SetVertical(isDragAvailable);
}

void MapWindow::OnWillHide() {
    NavigationWindow::OnWillHide();
    if (curtain) curtain->SetEnabled(false);
    Moment::isMapOpen = false;
}

void MapWindow::OnHidden() {
    NavigationWindow::OnHidden();
    // Released only here, so the windows beneath stay locked while the map is still on its way
    // out.
    if (ParentHierarchy()) ParentHierarchy()->Unlock(this);
}

void MapWindow::DeInit() {
    // Cleared here and in OnDestroyed too, so that the flag does not outlast the window, whichever
    // way it ends.
    Moment::isMapOpen = false;
    NavigationWindow::DeInit();
}

void MapWindow::OnDestroyed() {
    Moment::isMapOpen = false;
    NavigationWindow::OnDestroyed();
}

void MapWindow::OnFrame() {
    if (!IsVisible()) return;
    // Comes before the test for being enabled, since this call is also what enables the map again
    // once a dialog has gone.
    YieldToDialogs();
    if (!IsEnabled()) return;
    if (input.ButtonWentDown("Map")) return Close();
    Pinch();
}

// A lock does not reach the window that holds one itself. Any window but a dialog would stay locked by the
// map, which therefore makes way for it.
void MapWindow::YieldToDialogs() {
    Handle<Nembrio::UI::IWindow> focused = Core::UI()->GetCurrentFocusedWindow();
    bool isCovered = focused && focused != focusedBefore;
    if (isCovered && !As<Nembrio::UI::ModalWindow>(focused)) return Close();
    if (auto back = Get<BlockRequestBack>()) back->SetEnabled(!isCovered);
    // Covered and enabled should be opposites, so this acts only in the frame in which one of them
    // changed.
    if (isCovered == IsEnabled()) isCovered ? Disable() : Enable();
}

// The switches

void MapWindow::ConnectSwitches() {
    isShowingMissions = Core::Data()->GetProperty<bool>("showingMissionsPropertyKey", true);
    isShowingGarages = Core::Data()->GetProperty<bool>("showingGaragesPropertyKey", false);
    isShowingPlayers = Core::Data()->GetProperty<bool>("showingPlayersPropertyKey", true);
    // The window also sets them itself as it opens, which is nobody's choice.
    missionsToggle->ValueChanged.Add(this, [this](bool isOn) {
        if (IsEnabled()) SetShowingMissions(isOn);
    });
    garagesToggle->ValueChanged.Add(this, [this](bool isOn) {
        if (!IsEnabled()) return;
        SetShowingGarages(isOn);
        if (IsShowingGarages()) OnGarageTogglePressed.Raise();
    });
    playersToggle->ValueChanged.Add(this, [this](bool isOn) {
        if (IsEnabled()) ShowingPlayers(isOn);
    });
}

bool MapWindow::IsInGarage() {
    return !Moment::isGameplay;
}

bool MapWindow::IsShowingMissions() const {
    return isShowingMissions->Value() && Moment::isOpenWorld;
}

bool MapWindow::IsShowingGarages() const {
    // In a garage the garages show whatever the switch says, as they are what the map is there to
    // choose from.
    return IsInGarage() || (isShowingGarages->Value() && Moment::isOpenWorld);
}

bool MapWindow::IsShowingPlayers() const {
    return isShowingPlayers->Value() && temporaryShowingPlayers;
}

void MapWindow::SetShowingMissions(bool show) {
    isShowingMissions->SetValue(show);
    ApplyFilters();
}

void MapWindow::SetShowingGarages(bool show) {
    isShowingGarages->SetValue(show);
    ApplyFilters();
}

void MapWindow::ShowingPlayers(bool show) {
    isShowingPlayers->SetValue(show);
    ApplyFilters();
}

void MapWindow::SetToggles(bool showingPlayers) {
    // Set before the switch, whose handler may filter at once and would otherwise use the old
    // value.
    temporaryShowingPlayers = showingPlayers;
    playersToggle->SetIsOn(showingPlayers);
    // Needed as well, because the handler does nothing while the window is disabled or the switch
    // does not change.
    ApplyFilters();
}

void MapWindow::ShowTogglesAndLegend(bool show) {
    sideColumn->SetActive(show);
}

void MapWindow::SetLabel(const std::string& key) {
    topLabel->SetText(key);
}

void MapWindow::ApplyFilters() {
    // The legend goes altogether when neither missions nor garages would fill it.
    legend->SetActive(IsShowingMissions() || IsShowingGarages());
    garagesLegend->SetActive(IsShowingGarages());
    for (const Handle<SceneObject>& kind : missionLegends) kind->SetActive(IsShowingMissions());
    togetherLegend->SetActive(IsShowingMissions() && !Moment::PlaysOffline());
    for (const Entry& entry : Entries()) {
        // Here filtered means that the item has passed and may be shown.
        if (entry.item) entry.item->SetFiltered(Passes(*entry.item));
    }
}

bool MapWindow::Passes(const NavigationItem& item) const {
    // In a lesson only those missions and garages pass that are marked for it.
    bool isTaught = Moment::IsLesson();
    if (auto mission = As<MissionNavigationPoint>(item.Point()))
        return isShowingMissions->Value() && (!isTaught || mission->enableInTutorial);
    if (auto garage = As<GarageNavigationPoint>(item.Point()))
        return IsShowingGarages() && (!isTaught || garage->enableInTutorial);
    // Points of other kinds have no switch and pass; an item without a point does not.
    return As<PlayerNavigationPoint>(item.Point()) ? IsShowingPlayers() : bool(item.Point());
}

// The markers

const std::string& MapWindow::ItemTemplateOf(const NavigationPoint& point) const {
    // A template made for the map goes before the point's general one.
    return point.MapItemTemplatePath.empty() ? point.ItemTemplatePath : point.MapItemTemplatePath;
}

Handle<SceneObject> MapWindow::NavigationItemParent() const {
    return &map->Object();
}

void MapWindow::SetState(NavigationPoint& point) {
    Handle<NavigationItem> item = ItemOf(point);
    // An existing marker is only updated; a point without one is left to the base class.
    item ? SetItemInfo(point, *item) : NavigationWindow::SetState(point);
}

void MapWindow::SetItemInfo(NavigationPoint& point, NavigationItem& item) {
    // Each kind fills in the component that its template carries, and a marker without that
    // component keeps its look. Only points of no special kind take their colour from their state.
    item.SetFiltered(Passes(item));
    if (auto offer = As<MissionNavigationPoint>(item.Point())) {
        Handle<MapMission> details = item.Get<MapMission>();
        if (details && offer->Mission()) details->SetMission(offer->Mission());
    } else if (auto garage = As<GarageNavigationPoint>(item.Point())) {
        Handle<MapGarage> details = item.Get<MapGarage>();
        if (details && garage->Garage()) details->SetGarage(*garage->Garage(), item, garage->IsCarDealer());
    } else if (auto player = As<PlayerNavigationPoint>(item.Point())) {
        if (Handle<MapVehicle> details = item.Get<MapVehicle>()) details->SetVehicle(*player);
    } else {
        item.SetStateColor(point.State());
    }
}

void MapWindow::UpdateMissionItems() {
    ForEachActiveItem([&](NavigationItem& item) {
        item.SetActive(item.Point()->IsKnown() && item.IsFiltered());
        // Placed anew each time, since zoom and mirroring both enter into the place.
        item.SetPosition(PlaceOnPicture(item.WorldPosition()));
    });
}

std::vector<Handle<NavigationItem>> MapWindow::ShownItems() const {
    std::vector<Handle<NavigationItem>> shown;
    for (const Entry& entry : Entries()) {
        if (entry.item && entry.item->IsActive()) shown.push_back(entry.item);
    }
    return shown;
}

std::optional<Vector3> MapWindow::PlayerPosition() const {
    // The car goes first. Without one, in a garage, the marker of the current garage stands for
    // the player, so this needs the markers to exist.
    if (Player()) return Player()->Position();
    if (!IsInGarage()) return std::nullopt;
    for (const Entry& entry : Entries()) {
        auto garage = entry.item ? As<GarageNavigationPoint>(entry.item->Point()) : nullptr;
        if (garage && garage->Garage() == Garage::GarageModule::CurrentGarage())
            return entry.item->WorldPosition();
    }
    return std::nullopt;
}

void MapWindow::ShowRoute() {
    using TrafficSystem::GPS::TrafficGPS;
    std::vector<Vector2> corners;
    if (Handle<TrafficGPS> gps = TrafficGPS::Instance(); gps && gps->DrawPath()) {
        for (const Vector3& place : gps->WayToTarget()) corners.push_back(PlaceOnPicture(place));
    }
    // Without a path the list is empty, which wipes the old line away.
    route->Show(std::move(corners));
}

void MapWindow::UpdateNavigation() {
    // Goes first, because AreaAround below asks which markers are active.
    UpdateMissionItems();
    ShowRoute();
    const std::optional<Vector3> player = PlayerPosition();
    playerIcon->Object().SetActive(player.has_value());
    if (player) playerIcon->SetAnchoredPosition(PlaceOnPicture(*player));
    // Mirroring reverses the sense of turning: a heading of 90 gives an angle of -90, and 90 on
    // the mirrored map.
    if (Handle<engine::Transform> car = Player())
        playerDirection->SetLocalAngles({0, 0, -HeadingOf(*car) * side});
    // The flag is cleared before LookAt, whose zooming can lead back here through Zoom. It is set
    // again while the window is not yet visible, so the centring repeats until the view has its
    // size. Without a player it stays set and waits for one.
    if (player && std::exchange(followsPlayer, false)) {
        LookAt(AreaAround(*player));
        followsPlayer = !IsVisible();
    } else {
        // A movement of nothing still pulls the picture back within its edges, which matters after
        // its size has changed.
        MoveBy({});
    }
}

// Moving and zooming

// The player, and where no arrows lead also all that he looks for. From a garage that is the others.
engine::Rect MapWindow::AreaAround(const Vector3& player) const {
    Vector2 from = player.XZ(), to = from;
    Handle<LevelSettings> level = LevelSettings::Instance();
    // A single point for an area leaves the zoom as it was, as long as the view has room for it.
    if (!IsInGarage() && (!level || level->enableGPS)) return engine::Rect::FromMinMax(from, to);
    for (const Handle<NavigationItem>& item : ShownItems()) {
        if (!IsInGarage() && !IsOpenGoal(*item->Point())) continue;
        from = Min(from, item->WorldPosition2D());
        to = Max(to, item->WorldPosition2D());
    }
    return engine::Rect::FromMinMax(from, to);
}

void MapWindow::LookAt(const engine::Rect& area) {
    constexpr Vector2 margin{80, 60}; // units, for the markers
    const Vector2 room = scrollView->Viewport()->Size() - margin * 2;
    // At least one unit each way, as a single point has no size to divide by.
    const Vector2 size = Max(area.Size() * _ScaleFactor, {1, 1});
    // An area 1000 metres wide takes 1150 units at the default factor, so 920 units of room give a
    // level of 0.8. A view without room, not yet laid out, leaves the zoom alone.
    if (room.x > 0 && room.y > 0) SetZoomLevel(std::min({zoomAtOpening, room.x / size.x, room.y / size.y}));
    // Worked out after zooming, since the centre's place depends on the level.
    MoveBy(-PlaceInView({area.Centre().x, 0, area.Centre().y}));
}

Vector2 MapWindow::PlaceOnPicture(const Vector3& world) const {
    // With offset {100, 50}, the world's {-300, 150} becomes {-200, 200}, mirrored {200, 200}, and
    // at a scale of 2.3 {460, 460}. The function needs its namespace, as the member of the same
    // name hides it.
    return engine::Scale(_MapOffset + world.XZ(), {side, 1}) * Scale();
}

Vector2 MapWindow::PlaceInView(const Vector3& world) const {
    return map->AnchoredPosition() + PlaceOnPicture(world);
}

Vector2 MapWindow::PlaceOfPointer(Vector2 screenPoint) const {
    Handle<RectTransform> view = scrollView->Viewport();
    Vector2 middle = view->Area().Min() + view->Size() / 2;
    // A pointer that has no place in the view counts as its middle, which gives zero.
    return view->ToLocal(screenPoint, UiComponent::Canvas()->PointerCamera()).value_or(middle) - middle;
}

Vector2 MapWindow::MapExtent() const {
    // Half the picture in metres at the present zoom: 1150 units at a scale of 1.15 give 500, and
    // half of that at twice the zoom.
    return Vector2{initMapSize.y, initMapSize.x} / (2 * Scale());
}

void MapWindow::MoveBy(Vector2 movement) {
    // A picture 2000 wide in a view of 1600 may go 200 either way. One smaller than the view gets
    // no room and stays in the middle.
    Vector2 room = Max((map->SizeDelta() - scrollView->Viewport()->Size()) / 2, {});
    map->SetAnchoredPosition(Min(room, Max(-room, map->AnchoredPosition() + movement)));
}

void MapWindow::Zoom() {
    // The position grows with the picture, which keeps what lies in the view's middle there: 100
    // becomes 150 at a growth of 1.5. It must be taken before the size is set.
    float growth = initMapSize.x * ZoomLevel() / map->SizeDelta().x;
    map->SetSizeDelta(initMapSize * ZoomLevel());
    map->SetAnchoredPosition(map->AnchoredPosition() * growth);
    UpdateNavigation();
}

void MapWindow::ZoomAbout(Vector2 place, float level) {
    // The spot on the picture at level 1, taken before the zoom changes. From level 1 to 2 with
    // the picture centred, the spot at 100 would go to 200, so the picture moves by -100. The
    // level is read back afterwards, so the spot holds even if it was limited.
    Vector2 onPicture = (place - map->AnchoredPosition()) / ZoomLevel();
    SetZoomLevel(level);
    MoveBy(place - onPicture * ZoomLevel() - map->AnchoredPosition());
}

void MapWindow::Pinch() {
    std::span<const Touch> fingers = input.Touches();
    bool pinches = fingers.size() == 2 && isDragAvailable;
    // Off during a pinch, or the fingers would drag the picture as well.
    scrollView->SetEnabled(!pinches);
    if (!pinches) return;
    const Touch &a = fingers[0], &b = fingers[1];
    // The distance now less that before this frame's movement. From 200 to 230 pixels gives 30,
    // which adds 0.3 to the level at the default speed.
    float spread =
        Distance(a.position, b.position) - Distance(a.position - a.movement, b.position - b.movement);
    if (spread != 0)
        ZoomAbout(PlaceOfPointer((a.position + b.position) / 2), ZoomLevel() + spread * zoomSpeed);
}

} // namespace Lotmark
