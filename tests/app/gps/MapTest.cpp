/*
 * Plays the town's maps as a user would, with keys, gamepad and mouse, and compares what they show
 * with where the car and the navigation points really are. The fixture puts a car into the town,
 * opens the map over it, finds which arrow presses reach which marker, and adds points of its own
 * from template text. Control runs from simulated input through the windows to the GPS, and the
 * checks read back markers, guiding arrows and the car's motion. The map has to be open before a
 * marker on it is looked up or stepped to, and content or missions that the game reads at its
 * start are laid down before that start.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/render/Curtain.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/localization/Label.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/missions/ui/MapMission.h"
#include "game/spare/DragMap.h"
#include "game/vehicles/entities/Car.h"
#include "game/world/map/GPSNavigationItem.h"
#include "game/world/map/MinimapWindow.h"
#include "game/world/map/PlayerNavigationPoint.h"
#include "game/world/map/worldmap/MapCursor.h"
#include "game/world/map/worldmap/MapVehicle.h"
#include "tests/app/gps/GpsTest.h"
#include "tests/game/RoomGuest.h"
#include "tests/support/WrittenMissions.h"
#include "tests/support/player/Sight.h"

#include <deque>

namespace Lotmark {
namespace {

using namespace engine;

// Adds the handling of map, minimap and navigation points to the quiet town and movable car of
// GpsTest.
class MapTest : public GpsTest {
protected:
    static MinimapWindow& Minimap() { return *Core::UI()->GetWindow<MinimapWindow>(); }

    // Two more frames run once the window is up, because callers read marker places and move the
    // selection straight away.
    void OpenMap() {
        player.Tap("Map");
        player.WaitFor(MapWindow::mapWindowKey);
        player.Step(2);
    }
    // The binding is a parameter so that a test can leave by another key than Cancel. The window
    // is awaited as hidden, not as destroyed, so Map() can still be asked afterwards.
    void CloseMap(std::string_view binding = "Cancel") {
        player.Tap(binding);
        player.WaitUntil(
            "the map to close", [] { return Map().IsHidden(); }, 2);
        player.Step(2);
    }
    // The presses of arrows that lead from the car to each marker.
    static std::map<const NavigationItem*, std::vector<const char*>> WaysToMarkers() {
        // Directions are as seen on the screen: up is +y here, though it stands for the world's z
        // on the map.
        constexpr std::pair<const char*, Vector2> arrows[] = {
            {"MoveLeft", {-1, 0}}, {"MoveRight", {1, 0}}, {"MoveUp", {0, 1}}, {"MoveDown", {0, -1}}};
        std::map<const NavigationItem*, std::vector<const char*>> ways;
        // A breadth-first search that starts at the car with no presses. Ways are taken from the
        // queue in order of length, so the first way found to a marker is also one with the fewest
        // presses.
        std::deque<std::pair<Vector3, std::vector<const char*>>> open = {{Car()->Transform().Position(), {}}};
        for (; !open.empty(); open.pop_front()) {
            for (auto [binding, direction] : arrows) {
                Handle<NavigationItem> next =
                    Map().GetBelow<MapCursor>()->NextFrom(open.front().first, direction);
                // A marker already reached keeps its first way. As each marker enters the queue
                // once, the search ends even though arrows lead back and forth between the same
                // markers.
                if (!next || ways.contains(next.Get())) continue;
                (ways[next.Get()] = open.front().second).push_back(binding);
                // The search goes on from where the cursor would stand after these presses. If
                // Left reaches A and Up leads from A to B, then B gets Left, Up.
                open.emplace_back(next->WorldPosition(), ways[next.Get()]);
            }
        }
        return ways;
    }
    // Presses are counted from the car, so the selection must not have been moved to another
    // marker before. A point without an item, or one that no arrows reach, makes at() throw and
    // fails the test.
    void StepTo(const NavigationPoint& point) {
        auto ways = WaysToMarkers();
        for (const char* binding : ways.at(Map().ItemOf(point).Get())) player.Tap(binding);
        // A failed ASSERT leaves this method only; the calling test goes on.
        ASSERT_EQ(NavigationListener::Selected(), Map().ItemOf(point));
        EXPECT_TRUE(Sight::IsInView(NavigationListener::Selected()->Rect()));
    }
    // Press and release fall into different frames, so that the interface meets them one after the
    // other as it would with a real mouse.
    void Click(Vector2 place) {
        DeviceEvents::MouseDown(MouseButton::Left, place);
        player.Step();
        DeviceEvents::MouseUp(MouseButton::Left, place);
        player.Step(2);
    }
    // The components are template markup and must include a NavigationPoint or a type derived from
    // it, as that is what is handed back.
    Handle<NavigationPoint> AddPoint(const Vector3& at, std::string_view components) {
        return FromText(
                   Format(R"(<template><object name="Point" position="{0} {1} {2}">{3}</object></template>)",
                          at.x, at.y, at.z, components))
            ->Get<NavigationPoint>();
    }
    Handle<NavigationPoint> AddPointOfKind(const Vector3& at, std::string_view item) {
        return AddPoint(at, Format(R"(<NavigationPoint ItemTemplatePath="UI/Navigation/Items/{0}"/>)", item));
    }
    static Handle<NavigationPoint> DoorOf(std::string_view place) {
        return scenes.FindObject("Garages")->Child(place)->Get<NavigationPoint>();
    }
    // The text in "more" lands among the attributes of the navigation point, for example
    // ActiveByDefault="false". The minimap and the large map get different item templates, and the
    // mission is assigned once the object exists.
    Handle<NavigationPoint> AddMission(const Vector3& at, Ref<LotmarkMission> mission,
                                       std::string_view more = "") {
        auto point = AddPoint(at, Format(R"(<MissionTrigger/><MissionNavigationPoint {0}
            ItemTemplatePath="UI/Navigation/Items/Mission" MapItemTemplatePath="UI/Navigation/Items/JobOnMap"/>)",
                                         more));
        point->Get<MissionTrigger>()->SetAssignedMission(mission);
        return point;
    }
};

using LongMapTest = MapTest;

// One goal is picked with each device, and the car then really drives there by the guiding arrows
// alone, so that picking, routing and arrows are tested as one chain.
TEST_F(LongMapTest, APlaceIsPickedWithKeysOrGamepadAndReachedByTheArrows) {
    GeneratedMissionSpawner::disableMissionGenerator = true; // he would stop in their marks
    DriveOff();
    driver.speed = 60;
    for (auto [device, goal] :
         {std::pair(InputDevice::Keyboard, "Lookout"), {InputDevice::Gamepad, "Docks"}}) {
        player.Use(device);
        OpenMap();
        // Guards against markers that no sequence of arrows can reach: at least twenty must be
        // reachable from where the car stands.
        EXPECT_GE(WaysToMarkers().size(), 20u);
        StepTo(Landmark(goal));
        EXPECT_TRUE(player.Sees(goal));
        player.Tap("Submit");
        CloseMap();
        // The place is copied before the drive, so that the check on arrival does not need the GPS
        // to have a target still.
        const Vector3 target = Gps().CurrentTarget()->Position();
        driver.FollowArrows();
        EXPECT_LT(CarDistanceTo(target), 15) << goal;
    }
    // Looked at after both drives, so a bump on either one fails the test.
    EXPECT_EQ(driver.Touched(), std::vector<std::string>());
}

TEST_F(MapTest, TheOpenMapHoldsTheCarAndItsKeysAndEveryWayOutFreesIt) {
    DriveOff();
    for (const char* wayOut : {"Cancel", "Map"}) {
        PutCar("NorthBridge");
        // Velocity is in metres per second: 100 km/h is 100 / 3.6, about 27.8.
        Car()->Body()->SetVelocity(Car()->Transform().Forward() * (100 / 3.6f));
        OpenMap();
        EXPECT_TRUE(Curtain::IsClosed());
        Vector3 held = Car()->Transform().Position();
        // The first two keys belong to the map, the third to the car. The car must neither move
        // nor blink while they are held.
        for (const char* key : {"MapLeft", "MapZoomIn", "BlinkLeft"}) player.Hold(key, 0.3);
        EXPECT_LT(CarDistanceTo(held), 0.01);
        EXPECT_FALSE(Car()->Get<Lotmark::Car>()->LeftBlinkers->Value());
        CloseMap(wayOut);
        EXPECT_FALSE(Curtain::IsClosed());
        // The speed from before the map has to come back. The bound is 80 and not 100 because a
        // few frames have already passed since the map closed.
        EXPECT_GT(Car()->Velocity() * 3.6f, 80) << "it drives on as it did";
        player.Hold("Throttle", 1);
        EXPECT_GT(CarDistanceTo(held), 0.5) << wayOut;
    }
    // Starting a level with the map open is a third way out. It must lift the curtain and give the
    // car back just as the keys do, and the map must open again inside the level.
    OpenMap();
    Play("level00");
    EXPECT_FALSE(Curtain::IsClosed());
    player.Hold("Throttle", 1);
    EXPECT_GT(Car()->Velocity(), 1);
    OpenMap();
}

TEST_F(MapTest, TheMouseOpensZoomsGuidesAndStopsGuiding) {
    DriveOff();
    player.Use(InputDevice::Mouse);
    player.Press("OpenMap");
    player.WaitFor(MapWindow::mapWindowKey);
    // The item is held as its GPS type, since the icon that marks it as the target is checked
    // below.
    auto marker = As<GPSTargetNavigation>(Map().ItemOf(Landmark("School")));
    Vector2 place = Sight::CentreOf(marker->Rect());
    DeviceEvents::MouseMove(place);
    // The pointer rests on the marker while the wheel turns, so zooming must keep that spot under
    // it: the marker's centre may shift by less than one unit.
    DeviceEvents::Wheel({0, 3});
    player.Step(2);
    EXPECT_GT(Map().ZoomLevel(), 1.5);
    EXPECT_LT(Distance(Sight::CentreOf(marker->Rect()), place), 1);

    // The first click only picks the marker and shows its name. The two in the loop then switch
    // guiding on and off again.
    Click(place);
    EXPECT_TRUE(player.Sees("School"));
    for (bool isTracked : {true, false}) {
        Click(place);
        EXPECT_EQ(marker->gpsTargetIcon[0]->IsActive(), isTracked);
        EXPECT_EQ(!Driver::Arrows().empty(), isTracked);
    }
    // The assignment runs over the whole list of lanes: those whose GUID starts with SchoolLane
    // are closed, the others are opened. With the school cut off, a click must say that there is
    // no way.
    for (const Lane& lane : Lanes()) lane->Disabled = lane->GUID.starts_with("SchoolLane");
    Click(place);
    EXPECT_TRUE(player.Sees("map.noWay"));
    player.Press("Back");
    player.WaitUntil(
        "the map to close", [] { return Map().IsHidden(); }, 2);
}

TEST_F(MapTest, TheCarsArrowLiesWhereTheCarIsAndPointsItsWay) {
    DriveOff();
    // Where a place of the world lies on the screen, by the town's picture alone.
    auto onScreen = [](const RectTransform& picture, const Vector3& world) {
        // Metres are scaled to the picture's size, with the world's z as the picture's y. On a
        // picture 1000 wide for a map of 2000 m, a car at x = 500 lies at 250.
        Vector2 metres = NavigationWindow::Config()->mapSize, size = picture.Size();
        return picture.ToWorld({world.x / metres.x * size.x, world.z / metres.y * size.y, 0});
    };
    auto check = [&](const RectTransform& picture, const Vector3& arrow, const Vector3& pointing) {
        Vector3 car = Car()->Transform().Position(), there = onScreen(picture, car);
        // One metre ahead of the car, measured on the screen. Its length serves as the tolerance,
        // so the arrow may be off by less than a metre of the world at each zoom, and its
        // direction is what the arrow must point along.
        Vector3 metreAhead = onScreen(picture, car + Car()->Transform().Forward()) - there;
        EXPECT_LT(Distance(there, arrow), metreAhead.Length());
        EXPECT_LT(Angle(pointing, metreAhead), 2);
    };
    for (auto [spot, zoom] : {std::pair("Hotel", 0.5f), {"Lookout", 1}, {"Docks.yard", 3}}) {
        PutCar(spot);
        // A new car comes in at one of the stops, so both arrows must follow the car that is there
        // now and not the one they began with.
        if (zoom == 1) ChangeCar("van");
        Minimap().SetZoomLevel(zoom);
        player.Step(2);
        // The minimap's arrow points along its own right side, the large map's along its up side,
        // hence the different vectors passed to the check.
        check(*Minimap()._Map, Minimap()._PlayerIcon->Position(), Minimap()._PlayerIcon->Right());
        OpenMap();
        // Looked at before the zoom is set, as the map must already open on the player.
        EXPECT_TRUE(Sight::IsInView(*Map().playerIcon)) << spot;
        Map().SetZoomLevel(zoom);
        player.Step(2);
        check(*Map().map, Map().playerIcon->Position(), Map().playerDirection->Up());
        CloseMap();
    }
}

TEST_F(MapTest, PointsComeAndGoAndKeepToRimAndCompass) {
    DriveOff();
    PutCar("NorthBridge");
    Vector3 car = Car()->Transform().Position(), ahead = Car()->Transform().Forward();
    // The two waypoints differ only in place: 300 m ahead and 50 m behind. The compass must show
    // the first and hide the second.
    auto far = AddPointOfKind(car + ahead * 300, "Waypoint"),
         behind = AddPointOfKind(car - ahead * 50, "Waypoint");
    auto crate = AddPointOfKind(car + ahead * 600, "Crate");
    // The message is announced before the three points are made whose item template is missing.
    // The other points must work on regardless.
    Expect("couldn't load template");
    for (int i = 0; i < 3; ++i) AddPointOfKind(car, "Missing");
    player.Wait(1);

    // The compass starts after the points were added, so it has to pick up those that already
    // exist.
    Handle<CompassWindow> compass = CompassWindow::Init();
    EXPECT_TRUE(compass->ItemOf(*far)->IsActive());
    EXPECT_FALSE(compass->ItemOf(*behind)->IsActive());
    EXPECT_FALSE(compass->ItemOf(*crate)->IsActive());
    // Here the handle itself is empty: a landmark gets no item on the compass, whereas the points
    // above have one that is switched off.
    EXPECT_FALSE(compass->ItemOf(Landmark("Hotel")));
    EXPECT_FALSE(Minimap().ItemOf(*crate)->IsActive());
    Handle<NavigationItem> pointer = Minimap().ItemOf(*far);
    // The point is straight ahead of the car, so its item must sit straight above the player's
    // icon, held at the rim 120 units from the centre, with its out-of-range mark turned outwards.
    Vector3 outwards = pointer->Rect().Position() - Minimap()._PlayerIcon->Position();
    EXPECT_NEAR(pointer->Rect().AnchoredPosition().Length(), 120, 0.1);
    EXPECT_LT(Angle(outwards, Vector3::Up()), 2);
    EXPECT_LT(Angle(outwards, pointer->OutOfRange->Transform().Up()), 1);

    Color own = pointer->InitialColor();
    Minimap().SetState(*far, "ahead");
    EXPECT_EQ(pointer->_Icons[0]->Color(), Color::White());
    // A state that the item does not know gives it back its own colour instead of leaving the
    // white of the state before.
    Minimap().SetState(*far, "unheard of");
    EXPECT_EQ(pointer->_Icons[0]->Color(), own);

    far->Object().Destroy();
    // Time for the item to go after its point. The compass strip must vanish too, although the
    // point behind and the crate still exist, because neither shows on it.
    player.Wait(0.6);
    EXPECT_FALSE(pointer);
    EXPECT_FALSE(compass->strip->IsActive());
}

TEST_F(MapTest, WhoSeesTheTownMirroredHasItsMapMirroredToo) {
    DriveOff();
    SharedProperties::InvertCamera()->SetValue(true);
    OpenMap();
    const Vector3 car = Car()->Transform().Position();
    // In the mirrored view a place 100 m further along the world's x lies to the left of the car.
    EXPECT_LT(Map().PlaceInView(car + Vector3{100, 0, 0}).x, Map().PlaceInView(car).x);
    // The arrows go by what is seen: Right must reach a marker on the right of the picture, even
    // though it lies the other way in the world.
    player.Tap("MoveRight");
    ASSERT_TRUE(NavigationListener::Selected());
    EXPECT_GT(Map().PlaceInView(NavigationListener::Selected()->WorldPosition()).x, Map().PlaceInView(car).x);
}

TEST_F(MapTest, SwitchesFilterAndAreKeptAndGaragesOfferTheirWays) {
    DriveOff();
    auto home = DoorOf("Home"), police = DoorOf("PoliceStation");
    // Changed before the map opens, so that its items are made with one garage unavailable.
    Garage::GarageModule::Config()->GetItems()[2]->isAvailable = false;
    OpenMap();
    EXPECT_FALSE(Map().ItemOf(*home)->IsActive());
    // Opens the switches, flips two of them and closes the panel. Between them they turn missions
    // off and garages on, which is also what must be found after the restart at the end.
    for (const char* key : {"MapSwitches", "Submit", "MoveDown", "Submit", "MapSwitches"}) player.Tap(key);
    EXPECT_TRUE(Map().ItemOf(*home)->IsActive());

    StepTo(*police);
    EXPECT_FALSE(player.Sees("map.fastTravel"));
    // With no fast travel on offer, Submit brings up a popup. The map is disabled beneath it and
    // must come back once the popup is closed.
    player.Tap("Submit");
    player.WaitFor("UIPopupWindow");
    EXPECT_FALSE(Map().IsEnabled());
    player.Back();
    player.WaitFor(MapWindow::mapWindowKey);
    player.Wait(1);
    CloseMap();

    OpenMap();
    StepTo(*home);
    EXPECT_TRUE(player.Sees("map.fastTravel"));
    player.Tap("MapTravel");
    EXPECT_TRUE(Contains(events, "LevelUnloaded")) << events;
    player.Wait(1);

    // The core is stopped and the level unloaded, and the town is entered afresh, so that the
    // switches have to be read back from what was kept.
    StopCore();
    scenes.Unload("Missions/level00");
    player.Step(2);
    DriveOff();
    EXPECT_FALSE(Map().IsShowingMissions());
    EXPECT_TRUE(Map().IsShowingGarages());
}

TEST_F(MapTest, AHiddenMissionIsDiscoveredFromNearby) {
    using namespace Written;
    // DriveOff is taken apart here, since the mission must be listed after the application has
    // loaded and before the game starts.
    application.Load();
    ListBesideCareer(
        {AMission("m1", {Needs({New("Lotmark.DiscoverRequirement"), New("Lotmark.AttemptsRequirement")})})});
    StartGame();
    PressDrive();
    WaitForLevel();
    auto point =
        AddMission(PlaceOf("Hotel"), LevelsConfigHelper::GetMission("m1"), "ActiveByDefault=\"false\"");
    player.Wait(0.5);
    // Negating the "or" demands that both are false; the check after the move demands that both
    // are true.
    EXPECT_FALSE(point->IsKnown() || Get().IsUnlocked());
    PutCar(PlaceOf("MintCorner"), Vector3::Forward());
    player.Wait(0.5);
    EXPECT_TRUE(point->IsKnown() && Get().IsUnlocked());
    EXPECT_TRUE(player.Sees("missionUnlocked"));

    // The effects are asked for just before the map covers the minimap. They must wait: the glow
    // stays at 0 for two seconds under the open map, shows once it closes, and then fades out.
    Minimap().PlayNewMissionEffects();
    OpenMap();
    Handle<MapMission> details = Map().ItemOf(*point)->Get<MapMission>();
    EXPECT_TRUE(details->forVideo->IsActive()); // it allows no attempt
    EXPECT_FALSE(details->carRequirement->IsActive());
    EXPECT_TRUE(player.Sees("0:00:30"));
    player.Wait(2);
    Handle<CanvasGroup> glow = Minimap().borderRotationEffect->Get<CanvasGroup>();
    EXPECT_EQ(glow->Opacity(), 0);
    CloseMap();
    player.WaitUntil(
        "the glow", [&] { return glow->Opacity() > 0.9; }, 2);
    player.Wait(2);
    EXPECT_EQ(glow->Opacity(), 0);
}

TEST_F(MapTest, TrafficShowsByItsRemoteValueWhileItDrives) {
    // Laid down before the game starts, so that the value is there when it is read.
    AddContent("device/remote-values.json", R"({"SHOW_TRAFFIC_ON_MAP": "true"})");
    // The base version is called because the one in GpsTest also stops the traffic, which is
    // needed here. Only the guiding to the first mission is switched off by hand.
    FlowTest::DriveOff();
    Manager().Deactivate();
    PutCar("TownSquare");
    OpenMap();
    player.WaitUntil("dots", [] { return Map().Object().GetAllBelow<GPSNavigationItem>().size() > 2; });
    // The dots must go with the traffic while the map stays open, down to the last one.
    TrafficSystem::TrafficManager::Instance().Deactivate();
    player.Step(2);
    EXPECT_FALSE(Map().GetBelow<GPSNavigationItem>());
}

TEST_F(MapTest, ADraggedPictureGoesOnlyAsFarAsTheZoomAllows) {
    DriveOff();
    OpenMap();
    // The picture starts from its centre, so that its position after the drag is the drag's doing
    // alone.
    Map().map->SetAnchoredPosition({});
    Map().SetZoomLevel(1.1f);
    Handle<DragMap> drag = Map().map->Object().Add<DragMap>();
    player.Step();
    PointerEvent pointer;
    pointer.position = {600, 400};
    drag->OnDragBegin(pointer);
    // The pointer goes 600 to the right and 400 down, far more than zoom 1.1 leaves free. The
    // picture stops at a tenth of its extent, to the right in x and downwards in y, hence 0.1 and
    // -0.1.
    pointer.position = {1200, 0};
    drag->OnDrag(pointer);
    EXPECT_LT(Distance(Map().map->AnchoredPosition(), Scale(Map().MapExtent(), {0.1f, -0.1f})), 0.1);
}

TEST_F(LongMapTest, Pictures) {
    DriveOff();
    Lane lane = LaneBeforeLights();
    Line line = Through(lane, *WayOf(lane, TrafficSystem::Direction::Left));
    // The line begins with the lane's own points, so this is the last but one of them: with 5
    // points it is line[3], shortly before the lights.
    Vector3 car = line[lane->points.size() - 2], ahead = (line[1] - line[0]).Normalized();
    PutCar(car, ahead);
    // The target lies past the end of the line by nine times its last stretch: 4 m between the
    // last two points would put it 36 m further on, so the route leads through the left turn.
    Manager().ActivateGPSToSpecifiedTarget(line.back() + (line.back() - line.end()[-2]) * 9, true);
    auto job = Make<GeneratedMission>();
    // 4000 seconds are 1 h 6 min 40 s, so the time left runs past an hour.
    job->generationData->disapearTime = GeneratedMission::CurrentTime() + TimeSpan::FromSeconds(4000);
    AddMission(car + Vector3{90, 0, -70}, job);
    AddPointOfKind(car + ahead * 60 + Vector3{12, 0, 0}, "Ghost");
    AddPointOfKind(car + ahead * 300 - Vector3{80, 0, 80}, "Robber");
    AddPointOfKind(car - ahead * 50, "Crate");
    auto other = AddPoint(car - Vector3{60, 0, 60},
                          R"(<PlayerNavigationPoint ItemTemplatePath="UI/Navigation/Items/Player"
                                                      MapItemTemplatePath="UI/Navigation/Items/PlayerOnMap"/>)");
    As<PlayerNavigationPoint>(other)->actorId = 7;
    player.Step();
    using Shown = OrderedMap<std::string, RoomGuest::Value>;
    // The name contains a size tag, so that the pictures show how the map draws a name with markup
    // in it.
    Map().ItemOf(*other)->Get<MapVehicle>()->SetGuest(Make<RoomGuest>(Shown{{"Name", "<size=900>x"}}));
    player.Wait(2);
    player.Picture("map/drive");
    Map().SetShowingGarages(true);
    // A narrow 4:3 screen and a wide 21:9 one, the latter in a language written from right to
    // left.
    for (auto [size, language] : {std::pair(Vector2{1024, 768}, "German"), {Vector2{1260, 540}, "Arabic"}}) {
        Screen::SetResolution(int(size.x), int(size.y), false);
        Core::Localization()->SetActiveLanguage(language);
        OpenMap();
        player.Tap("MoveUp");
        player.Tap("Submit");
        player.Picture(Format("map/{0}", language));
        player.Inspect(MapWindow::mapWindowKey);
        player.Hold("MapZoomOut", 1);
        player.Picture(Format("map/{0}-whole", language));
        // Undoes the zooming out, so that the next language starts from the same zoom.
        Map().SetZoomLevel(1);
        CloseMap();
    }
    // The minimap is taken down first, and the radar then appears in its place for the last
    // picture.
    Minimap().DeInit();
    RadarWindow::Init()->StartTracking();
    player.Wait(0.5);
    player.Picture("map/radar");
}

} // namespace
} // namespace Lotmark
