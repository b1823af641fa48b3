/*
 * Ties a pedestrian's rigid body to his networking view: OnStarted hooks SetPosition and
 * AddAccelerationPrediction into the view, which hands them snapshots. SetPosition keeps the
 * snapshot it was given in lastObjectData, and the prediction measures the pace from that one.
 * Enabling and disabling are announced to the room by the master client alone.
 * CanDisablePedestrian answers from the reporter that OnStarted sets up.
 */
#include "game/multiplayer/world/PedestrianWatcher.h"

#include "engine/physics/RigidBody.h"
#include "engine/render/Renderer.h"
#include "framework/networking/Networking.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/world/VisibilityReporter.h"
#include "game/rewind/traffic/PedestrianStateRecorder.h"
#include "game/world/pedestrians/lanes/PedestrianBehaviour.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(PedestrianWatcher) {
    c.Base<Component>().FIELD(view).FIELD(fixPositionTreshold);
}

void PedestrianWatcher::OnStarted() {
    view->setPosition.Add(this, &PedestrianWatcher::SetPosition);
    view->calculatePhysics = {this, &PedestrianWatcher::AddAccelerationPrediction};
    visibilityReporter = Object().GetOrAdd<VisibilityReporter>();
    visibilityReporter->Initialize(view, GetBelow<Renderer>(true));
}

void PedestrianWatcher::OnEnabled() {
    Announce(true);
    if (auto recorder = GetAbove<PedestrianStateRecorder>(); recorder && !Networking::isMasterClient())
        recorder->Destroy();
    // Set after Announce, so the first enabling isn't announced; later ones are.
    fullyLoaded = true;
}

void PedestrianWatcher::OnDisabled() {
    Announce(false);
    // After a pause the old snapshot would give a false pace, so the first new one is used
    // unpredicted.
    lastObjectData.reset();
}

void PedestrianWatcher::Announce(bool active) {
    if (fullyLoaded && view && view->IsInRoom() && Networking::isMasterClient())
        view->SetNetworkActive(active, true);
}

void PedestrianWatcher::SetPosition(const Snapshot& data) {
    constexpr float strolling = 0.3f; // m/s
    RigidBody& body = *view->myRigidbody;
    float gap = Distance(body.Position(), data.position);
    // Below the threshold he closes part of the gap per call: 4 percent at 0.02 s a frame. The
    // clamp keeps frames longer than half a second from overshooting.
    float share = gap >= fixPositionTreshold ? 1 : Clamp01(2 * FrameTime());
    body.SetPosition(Lerp(body.Position(), data.position, share));
    body.SetRotation(Lerp(body.Rotation(), data.rotation, share));
    body.SetVelocity(Lerp(body.Velocity(), data.velocity, share));
    body.SetAngularVelocity(Lerp(body.AngularVelocity(), data.angularVelocity, share));
    lastObjectData = data;
    // He walks if this call moves him faster than strolling pace. While he glides, share is twice
    // the frame time, so that means a gap above 0.15 m.
    if (auto person = Get<TrafficSystem::PedestrianBehaviour>())
        person->AnimationController()->Set(ParameterId::Of("Move"), gap * share > strolling * FrameTime());
}

PedestrianWatcher::Snapshot
PedestrianWatcher::AddAccelerationPrediction(const Snapshot& data, const Ref<Networking::NetworkInputData>&,
                                             float seconds) {
    constexpr float least = 0.01f; // metres, and seconds
    Snapshot predicted = data;
    if (!lastObjectData) return predicted;
    if (predicted.sendTimestamp == 0) predicted.sendTimestamp = float(GameTime());
    float metres = Distance(data.position, lastObjectData->position);
    float between = predicted.sendTimestamp - lastObjectData->sendTimestamp;
    // Tiny steps or intervals give no usable pace, and a jump isn't walking. Otherwise 0.2 m in
    // 0.1 s is 2 m/s, so 0.15 s ahead adds 0.3 m along the snapshot's heading.
    if (metres > least && between > least && metres < fixPositionTreshold)
        predicted.position += data.rotation * Vector3::Forward() * (metres / between * seconds);
    return predicted;
}

bool PedestrianWatcher::CanDisablePedestrian() const {
    constexpr float unseenFor = 10, farAway = 100; // seconds, metres
    // Without a reporter, as before OnStarted, he counts as seen and stays.
    if (!visibilityReporter || visibilityReporter->LastSeenAgo() <= unseenFor) return false;
    return std::ranges::none_of(RoomCars::Cars(), [&](const RoomCars::Car& car) {
        return car && Distance(car->myRigidbody->Position(), Transform().Position()) < farAway;
    });
}

} // namespace Lotmark::Multiplayer
