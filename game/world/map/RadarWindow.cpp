/*
 * Draws the surroundings of the player's car as a round picture and discovers missions nearby.
 * Each update turns the container or the player's icon by the car's heading, then visits the
 * active markers: known points go to Place, unknown ones are unlocked once the car is close
 * enough. HandleItemUnlocked, subscribed for each new marker, then makes the mission's point known
 * and announces the mission if that unlocked it.
 */
#include "game/world/map/RadarWindow.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/logging/Log.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/requirements/ProgressRequirements.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(RadarWindow) {
    c.Base<CompassWindow>();
    c.FIELD(_Container).FIELD(_PlayerIcon).FIELD(northMark).FIELD(_RotateMap).FIELD(_Ratio);
    c.FIELD(_RadarDisatnce).FIELD(_ScaleFactor).FIELD(rotationOffset);
}

Handle<RadarWindow> RadarWindow::Init() {
    return As<RadarWindow>(FindOrLoad(radarWindowKey, Config()->radarTemplatePath));
}

Handle<SceneObject> RadarWindow::NavigationItemParent() const {
    return &_Container->Object();
}

void RadarWindow::SetItemInfo(NavigationPoint&, NavigationItem& item) {
    // AddPoint comes here only for a new marker, so each is subscribed once.
    item.Unlocked.Add(this, &RadarWindow::HandleItemUnlocked);
}

void RadarWindow::PositionAndShow() {
    CompassWindow::PositionAndShow();
    // Worked out here and not per frame: a height of 200 with the default ratio gives a radius of
    // 84. A changed rectangle takes effect when this runs again.
    radarRange = RectGroup().height * _Ratio;
}

// Within a mirrored view a mark has to be mirrored itself to read the right way round.
static void SetSide(engine::Transform& mark, float side) {
    const float width = mark.LocalScale().x;
    // Flips only when the sign disagrees, so it can run each frame: with side -1 a width of 0.5
    // becomes -0.5 and then stays.
    if (width * side < 0) mark.SetLocalScale(SpaceAxis::X, -width);
}

void RadarWindow::UpdateNavigation() {
    Handle<engine::Transform> player = Player();
    if (!player) return;
    float heading = HeadingOf(*player);
    side = SharedProperties::InvertCamera()->Value() ? -1 : 1;
    if (movingPart) SetSide(movingPart->Transform(), side);
    // A positive angle turns counterclockwise. With heading 90 the car faces east, and the turn
    // brings what lies east to the top. In the other mode the icon turns instead: heading 0 gives
    // 90, which lifts it from right to up.
    if (_RotateMap)
        _Container->SetLocalAngles(rotationOffset + Vector3{0, 0, heading});
    else
        _PlayerIcon->SetLocalAngles({0, 0, 90 - heading});
    // Undoes the container's turn by the heading, so that marks inside it stay level.
    Quaternion upright = Quaternion::Euler(0, 0, _RotateMap ? -heading : 0);
    if (northMark) {
        northMark->SetLocalRotation(upright);
        SetSide(*northMark, side);
    }
    Vector3 car = player->Position();
    ForEachActiveItem([&](NavigationItem& item) {
        // At scale 2, a point 50 metres east of the car lands at (100, 0), relative to the
        // container. Discovery below measures in metres and with height, so zooming does not
        // change it.
        if (item.Point()->IsKnown())
            Place(item, (item.WorldPosition2D() - car.XZ()) * Scale(), upright);
        else if (item.Point()->CanBeDiscovered() && Distance(item.WorldPosition(), car) <= _RadarDisatnce)
            item.Unlock();
    });
}

void RadarWindow::Place(NavigationItem& item, Vector2 place, const Quaternion& upright) const {
    bool isInRange = place.LengthSquared() < radarRange * radarRange;
    // Of a long route, only what comes next has a place on the rim.
    const auto& state = item.Point()->State();
    bool isDue = !state || state->name != "visited";
    bool shows = item.IsFiltered() && (isInRange || (item.StaysOnRim() && isDue));
    item.SetActive(shows);
    if (!shows) return;
    item.SetInRadarRange(isInRange);
    // With a radius of 84, a place of (100, 0) is pulled in to (84, 0), which keeps its direction.
    item.SetPosition(isInRange ? place : place.Normalized() * radarRange);
    item.Transform().SetLocalRotation(upright);
    SetSide(item.Transform(), side);
    if (isInRange || !item.OutOfRange) return;
    Quaternion outwards = Quaternion::Euler(0, 0, SignedAngle(Vector2::Up(), place));
    // The arrow hangs below the marker, whose own turn must be taken out first. With heading 90
    // and a point to the east, upright and outwards are both -90, so the arrow gets 0. On a
    // mirrored marker angles run the other way, hence the inverse.
    Quaternion turn = upright.Inverse() * outwards;
    item.OutOfRange->Transform().SetLocalRotation(side < 0 ? turn.Inverse() : turn);
}

void RadarWindow::HandleItemUnlocked(NavigationItem& item) {
    Handle<MissionNavigationPoint> point = As<MissionNavigationPoint>(item.Point());
    Ref<LotmarkMission> mission = point ? point->Mission() : nullptr;
    auto requirements =
        mission ? mission->GetFirstComponent<Nembrio::Missions::RequirementsComponent>() : nullptr;
    Ref<DiscoverRequirement> discovery =
        requirements ? requirements->GetFirstRequirement<DiscoverRequirement>() : nullptr;
    // Each lookup above passes null on, so this one check also covers a missing point, mission or
    // requirements.
    if (!discovery) return;
    auto note = [&](bool isDiscovered) {
        discovery->GetData().isDiscovered = isDiscovered;
        discovery->Update();
    };
    Nembrio::Log::Info("DISCOVERED");
    point->SetKnown(true);
    // Has to precede IsUnlocked(), since the discovery may be the very thing the mission waits
    // for. If something else still holds it back, the requirement's mark is withdrawn without a
    // message, while the point stays known.
    note(true);
    if (!mission->IsUnlocked()) return note(false);
    auto message = Make<MessageInfo>();
    message->SetHeader("newMission");
    message->SetText("missionUnlocked");
    if (Handle<MessagesWindow> messages = MessagesWindow::Init())
        messages->DisplayMessageInIntervals("info", message);
}

} // namespace Lotmark
