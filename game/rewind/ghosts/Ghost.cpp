/*
 * Replays a recording on one part of a ghost. Init copies the samples, shows the start pose and
 * subscribes to what starts the part: its master, the manager's GameStarted, or a trigger looked
 * up later in OnStarted. Play notes the level's time, after which changes of ElapsedTime drive
 * SetFrame and through it ShowAt. The pose follows from the level's time and not from the previous
 * frame, so a rewind can carry the ghost back along its path.
 */
#include "game/rewind/ghosts/Ghost.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Transform.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/rewind/ghosts/GhostParts.h"
#include "game/rewind/ghosts/IGhostManager.h"
#include "game/rewind/recorders/SampleRing.h"
#include "game/screens/signs/GhostsArrowActivator.h"
#include "game/vehicles/effects/PlayerTransparency.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(Ghost) {
    c.Base<Component>().FIELD(body);
}

Handle<engine::Transform> Ghost::FirstBody() {
    return ghosts.empty() ? nullptr : ghosts.front()->body;
}

void Ghost::Init(std::size_t index, const GhostData& ghost, Handle<IGhostManager> ghostManager,
                 Handle<Ghost> master) {
    data = ghost.recordings.at(index).recordArray;
    manager = ghostManager;
    playDelay = ghost.playDelay;
    // A delay of 2 and an endTime of 60 give an arrival of 62.
    arrival = playDelay + ghost.endTime;
    isMaster = !master;
    bodyRigidbody = body->Object().Get<RigidBody>();
    if (auto arrow = GetBelow<GhostsArrowActivator>(true)) arrow->SetArrowActive(ghost.arrowEnabled);
    MakeSeeThrough();
    if (ghost.collisionsEnabled) MakeSolid();
    ghosts.push_back(this);
    // Passing false puts the part straight on its pose with no velocity. The recording and the
    // rigid body must be set by now.
    ShowAt(0, false);

    // A trailer keeps an empty id and runOption. Start events and triggers reach it through its
    // master's StartedPlaying, so the parts start together.
    if (master) {
        starting = master->StartedPlaying.Add({this, &Ghost::Play});
        return;
    }
    id = ghost.id;
    runOption = ghost.runOption;
    if (runOption == RunOptions::triggerActivated) return;
    bool isOnce = runOption == RunOptions::timeActivated;
    starting = manager->GameStarted.Add({this, isOnce ? &Ghost::PlayOnce : &Ghost::Play});
}

void Ghost::MakeSeeThrough() {
    if (Handle<SceneObject> shadow = Object().FindBelow("Shadow")) shadow->SetActive(false);
    if (auto transparency = GetBelow<PlayerTransparency>()) transparency->SetTransparent(true);
    for (const Handle<Renderer>& renderer : Object().GetAllBelow<Renderer>(true))
        renderer->SetCastsShadows(false);
}

void Ghost::MakeSolid() {
    if (!bodyRigidbody) return Log::Error("Ghost car dont have rigidbody so it can't be interactable");
    // Set only once the rigid body is known to exist, which is why Play and ShowAt use it without
    // a test of their own.
    interactionsEnabled = true;
    body->Object().SetLayer(Layers::Find("OtherVehicle"), false);
    bodyRigidbody->SetKinematic(false);
}

void Ghost::OnStarted() {
    if (runOption == RunOptions::triggerActivated) AwaitTrigger();
}

void Ghost::AwaitTrigger() {
    Handle<GhostTrigger> trigger = GhostTrigger::Of(id);
    if (!trigger) return Log::ErrorFormat("[Ghost] couldnt find trigger for ghost {0}!", id);
    starting = trigger->TriggerEntered.Add({this, &Ghost::PlayOnce});
}

void Ghost::OnDestroyed() {
    starting.End();
    Stop();
    // Handles whose ghost has gone are swept out along with this one, so FirstBody does not come
    // upon them.
    std::erase_if(ghosts, [this](const Handle<Ghost>& each) { return !each || each.Get() == this; });
}

void Ghost::PlayOnce() {
    // Ended before playing, so that driving through the trigger again does not restart the run.
    starting.End();
    Play();
}

void Ghost::Play() {
    // Stop leaves a solid body kinematic, so another start has to free it again.
    if (interactionsEnabled) bodyRigidbody->SetKinematic(false);
    playTimestamp = manager->ElapsedTime->Value();
    playing = manager->ElapsedTime->ValueChanged.Add({this, &Ghost::SetFrame});
    ending = GameplayEvents::GameFinished.Add({this, &Ghost::Stop});
    pausing = Moment::isCarPaused.Changed.Add({this, [this](bool isPaused) {
                                                   if (isPaused) Halt(); // its clock may stand meanwhile
                                               }});
    StartedPlaying.Raise();
}

void Ghost::Stop() {
    Halt();
    // Nothing weighs it down, so that a push would send it flying.
    if (interactionsEnabled && bodyRigidbody) bodyRigidbody->SetKinematic(true);
    playing.End();
    ending.End();
    pausing.End();
}

// A solid body would roll on at the last velocity from ShowAt once no more calls of SetFrame come.
void Ghost::Halt() {
    if (interactionsEnabled && bodyRigidbody) bodyRigidbody->SetVelocity({});
}

// What it is carried through in a rewind must not notice it.
void Ghost::SetFrame(const float& time) {
    bool isDriven = !Moment::isRewinding;
    if (bodyRigidbody) bodyRigidbody->SetCollisions(isDriven);
    // Started at level time 10 with a delay of 2, the part shows second 3 of its recording at time
    // 15. Before time 12 the value is negative.
    ShowAt(time - playTimestamp - playDelay, isDriven);
    // While a rewind runs this stays false, so the part remains subscribed and can be carried back
    // past its start. Started at 10 and rewound to 8, it is stopped by the first ordinary change
    // of time.
    bool isUndone = isDriven && time < playTimestamp; // its start was taken back
    if (!isUndone) return;
    Stop();
    // PlayOnce ended the subscription, so a triggered ghost must wait for its trigger anew.
    // Trailers still listen to their master.
    if (runOption == RunOptions::triggerActivated) AwaitTrigger();
}

void Ghost::ShowAt(float seconds, bool isDriven) {
    const auto now = SampledAt(data, seconds);
    Vector3 position = Lerp(now.record.Position(), now.next.Position(), now.progress);
    Quaternion rotation = Lerp(now.record.Rotation(), now.next.Rotation(), now.progress);
    if (!interactionsEnabled) return body->SetPose(position, rotation);

    // The next step carries it on at its recorded speed, so that it pushes whom it meets.
    const float span = now.next.frameTime - now.record.frameTime;
    Vector3 velocity;
    // Samples 3 m and 0.2 s apart give 15 m/s. A span of 0 is left out, as it would divide by
    // zero.
    if (isDriven && span > 0) velocity = (now.next.Position() - now.record.Position()) / span;
    bodyRigidbody->SetVelocity(velocity);
    bodyRigidbody->SetAngularVelocity({});
    if (!isDriven) return body->SetPose(position, rotation);
    // The body is aimed one physics step behind the pose, because its velocity covers that
    // distance in the step: at 15 m/s and 0.02 s this is 0.3 m.
    bodyRigidbody->MoveTo(position - velocity * Clock::StepTime());
    bodyRigidbody->RotateTo(rotation);
}

} // namespace Lotmark
