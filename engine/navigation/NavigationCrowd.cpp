/*
 * Moves agents over the mesh with a Detour crowd, in which obstacles take part as rows of circles.
 * Once a frame Update places the obstacles, leads agents with a way round by hand, and has Walk
 * simulate the others: seen ones in each frame, unseen ones in turns with longer strides. Move and
 * Put carry the result to the object. An agent's "seen" is the position last put there, so a
 * difference means that someone else moved it. Its number is valid only in the present crowd, and
 * negative while it is detached.
 */
#include "engine/navigation/NavigationCrowd.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"

#include <numeric>
#include <recastnavigation/DetourCrowd.h>

namespace engine {

namespace {

// Agents and the circles of obstacles share these places; addAgent returns -1 when none is free.
constexpr int maxAgents = 256;
constexpr float maxRadius = 1.5f;
constexpr float attachDistance = 2;   // metres
constexpr float pointDistance = 1;    // from a destination to the mesh
constexpr float finalDistance = 0.6f; // from here on it goes straight to the point
constexpr float acceleration = 8;     // m/s²
constexpr float patience = 2;         // seconds before what stands in the way
// For those with nobody near: it leaves out the search for a velocity that avoids others.
constexpr unsigned char flagsAlone =
    DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO | DT_CROWD_SEPARATION;
constexpr unsigned char flags = flagsAlone | DT_CROWD_OBSTACLE_AVOIDANCE;

// Enters Update in the frame before main begins; the variable exists only for this effect.
[[maybe_unused]] const bool isInFrame = [] {
    Frame::Add(Frame::BeforeLate, 0, [] { NavigationCrowd::Get().Update(FrameTime()); });
    return true;
}();

Vector3 ToVector(const float* v) {
    return {v[0], v[1], v[2]};
}

dtCrowdAgentParams Walker(float radius, float height, float speed) {
    dtCrowdAgentParams params = {};
    params.radius = radius;
    params.height = height;
    params.maxSpeed = speed;
    params.maxAcceleration = acceleration;
    params.collisionQueryRange = 4;
    params.pathOptimizationRange = 10;
    params.separationWeight = 1;
    params.updateFlags = flags;
    return params;
}

} // namespace

NavigationCrowd& NavigationCrowd::Get() {
    // Never destroyed, so that agents switched off while the program ends can still sign off.
    static auto& crowd = *new NavigationCrowd;
    return crowd;
}

void NavigationCrowd::SetMesh(const Bytes& newTiles) {
    if (mesh && tiles == newTiles) return;
    // Loaded before anything is changed: if the data is damaged, the exception leaves the old mesh
    // and its crowd in use.
    auto loaded = std::make_unique<DetourMesh>(newTiles);
    for (NavigationAgent* agent : agents) Detach(*agent);
    // Their circles go with the old crowd; the next Update adds new ones.
    for (NavigationObstacle* obstacle : obstacles) obstacle->numbers.clear();
    // The old crowd points to the old mesh, so it is replaced first.
    crowd = {dtAllocCrowd(), dtFreeCrowd};
    mesh = std::move(loaded);
    tiles = newTiles;
    crowd->init(maxAgents, maxRadius, &mesh->Mesh());
    for (NavigationAgent* agent : agents) Attach(*agent);
}

void NavigationCrowd::Add(NavigationAgent& agent) {
    agents.push_back(&agent);
    // Spreads the agents over the frames, so that their long strides do not fall into the same
    // one.
    agent.turn = int(agents.size()) % FramesOfStride;
    agent.wasMissed = agent.strides = false;
    agent.pushed = {};
    Attach(agent);
}

void NavigationCrowd::Remove(NavigationAgent& agent) {
    std::erase(agents, &agent);
    Detach(agent);
    agent.destination.reset();
    agent.velocity = {};
    agent.nextStep = 0;
}

void NavigationCrowd::Remove(NavigationObstacle& obstacle) {
    std::erase(obstacles, &obstacle);
    for (int number : obstacle.numbers) crowd->removeAgent(number);
    obstacle.numbers.clear();
}

void NavigationCrowd::Attach(NavigationAgent& agent) {
    agent.seen = agent.Transform().Position();
    // Expects an agent without a number, since an old place in the crowd would otherwise never be
    // freed.
    MeshPoint start = mesh ? mesh->Nearest(agent.seen, attachDistance) : MeshPoint();
    if (start) {
        dtCrowdAgentParams params = Walker(agent.radius, agent.height, agent.speed);
        agent.number = crowd->addAgent(&start.position.x, &params);
    }
    if (agent.number < 0) {
        // Prepare tries again in later frames, so the message is given once until the agent is
        // added anew.
        if (!std::exchange(agent.wasMissed, true)) {
            LogInfo(agent.Object().Path() + " stands off the navigation mesh");
        }
        return;
    }
    // Gives the way back after a change of mesh or place. This does not go in circles, because
    // Prepare finds the agent attached and in place.
    if (agent.destination) SetDestination(agent, *agent.destination);
}

void NavigationCrowd::Detach(NavigationAgent& agent) {
    if (agent.number >= 0) crowd->removeAgent(agent.number);
    agent.number = -1;
}

bool NavigationCrowd::SetDestination(NavigationAgent& agent, const Vector3& point) {
    Prepare(agent); // it may have been put elsewhere in this frame
    if (agent.number < 0 || !std::isfinite(point.LengthSquared())) return false;
    MeshPoint end = mesh->Nearest(point, pointDistance);
    dtPolyRef start = crowd->getAgent(agent.number)->corridor.getFirstPoly();
    // Without this check Detour would accept the target and lead the agent to the point closest to
    // it.
    if (!end || !mesh->AreConnected(start, end.polygon)) return false;
    if (!crowd->requestMoveTarget(agent.number, end.polygon, &end.position.x)) return false;
    // The point as it was asked for, not the one on the mesh: Move walks the last stretch to it
    // directly.
    agent.destination = point;
    return true;
}

void NavigationCrowd::Update(float seconds) {
    // Put divides by the time, so a frame without duration must not get there.
    if (!mesh || seconds <= 0) return;
    for (NavigationObstacle* obstacle : obstacles) {
        Place(*obstacle);
        Watch(*obstacle, seconds);
    }
    turn = (turn + 1) % FramesOfStride;
    // A ring of the latest frame times. Its sum is the time since an agent last had its turn,
    // which is what a long stride has to cover.
    lastFrames[std::size_t(turn)] = seconds;
    walking.clear();
    striding.clear();
    for (NavigationAgent* agent : agents) {
        if (agent->IsGoingRound()) {
            GoRound(*agent, seconds);
            continue;
        }
        bool isDue = agent->turn == turn;
        if (!agent->strides)
            walking.push_back(agent);
        else if (isDue)
            striding.push_back(agent);
        // Changes only on the agent's own turn. He still walks normally in this frame, so his
        // first long stride, one round later, covers exactly the frames he left out.
        if (isDue) agent->strides = agent->isUnseen; // from the next frame on
    }
    Walk(walking, seconds);
    Walk(striding, std::reduce(lastFrames.begin(), lastFrames.end()));
}

// The others stand in the way meanwhile.
void NavigationCrowd::Walk(std::span<NavigationAgent* const> walkers, float seconds) {
    if (walkers.empty()) return;
    for (const NavigationAgent* agent : agents) {
        // The crowd does not move agents in this state but still counts them as neighbours.
        // Prepare then wakes those whose turn it is.
        if (agent->number >= 0) crowd->getEditableAgent(agent->number)->state = DT_CROWDAGENT_STATE_INVALID;
    }
    for (NavigationAgent* agent : walkers) Prepare(*agent);
    crowd->update(seconds, nullptr);
    for (NavigationAgent* agent : walkers) {
        if (agent->number < 0) continue;
        Move(*agent, seconds);
        LosePatience(*agent, seconds);
    }
}

void NavigationCrowd::Prepare(NavigationAgent& agent) {
    // Who was put elsewhere goes on from there.
    if (agent.number >= 0 && Distance(agent.Transform().Position(), agent.seen) > 1e-3f) Detach(agent);
    if (agent.number < 0) Attach(agent);
    if (agent.number < 0) return;
    dtCrowdAgent& walker = *crowd->getEditableAgent(agent.number);
    walker.state = DT_CROWDAGENT_STATE_WALKING;
    // A speed of 0 stops the agent and leaves his target in the crowd.
    walker.params.maxSpeed = agent.isStopped ? 0 : agent.speed;
    // The neighbours are those of the last crowd update.
    walker.params.updateFlags = agent.strides && walker.nneis == 0 ? flagsAlone : flags;
}

// The crowd knows only round things: a box is a row of them.
void NavigationCrowd::Place(NavigationObstacle& obstacle) {
    const Transform& transform = obstacle.Transform();
    Vector3 size = Scale(obstacle.size, transform.Scale());
    bool isLong = size.z >= size.x;
    float length = isLong ? size.z : size.x, width = isLong ? size.x : size.z;
    // A box of 4 by 1 m gets ceil(4 / 1) + 1 = 5 circles, 0.8 m apart, with a radius of hypot(1,
    // 0.8) / 2 = 0.64 m. So each circle reaches the corners of its slice, as long as maxRadius
    // allows it. The lower limit for the width prevents a division by zero.
    int count = std::clamp(int(std::ceil(length / std::max(width, 0.1f))) + 1, 1, 8);
    float spacing = length / float(count);
    float radius = std::min(std::hypot(width, spacing) / 2, maxRadius);

    // A new size or scale may need another number of circles; then the row is built anew.
    if (int(obstacle.numbers.size()) != count) {
        for (int number : obstacle.numbers) crowd->removeAgent(number);
        obstacle.numbers.clear();
    }
    for (int i = 0; i < count; ++i) {
        float along = (float(i) + 0.5f) * spacing - length / 2;
        Vector3 place = Scale(obstacle.centre, transform.Scale()) +
                        (isLong ? Vector3{0, 0, along} : Vector3{along, 0, 0});
        Vector3 position = transform.Position() + transform.Rotation() * place;
        if (i == int(obstacle.numbers.size())) {
            dtCrowdAgentParams params = Walker(radius, size.y, 0);
            int number = crowd->addAgent(&position.x, &params);
            // The crowd is full. The next Update finds too few circles and starts the row again.
            if (number < 0) return;
            obstacle.numbers.push_back(number);
        }
        dtCrowdAgent& round = *crowd->getEditableAgent(obstacle.numbers[i]);
        round.state = DT_CROWDAGENT_STATE_INVALID; // nobody moves it but the object
        std::copy_n(&position.x, 3, round.npos);
        round.params.radius = radius;
    }
}

void NavigationCrowd::Move(NavigationAgent& agent, float seconds) {
    const dtCrowdAgent& walker = *crowd->getAgent(agent.number);
    Vector3 onMesh = ToVector(walker.npos);
    Vector3 position = agent.seen;
    float reach = agent.isStopped ? 0 : agent.speed * seconds;
    bool isNearEnd = agent.destination && walker.targetState == DT_CROWDAGENT_TARGET_VALID &&
                     Distance(onMesh, ToVector(walker.targetPos)) < finalDistance;
    // The point itself may lie beside the mesh, as may the start.
    if (isNearEnd) {
        // At most one step of his speed, so he does not overshoot the point.
        position += ClampLength(*agent.destination - position, reach);
    } else {
        Vector3 way = ToVector(walker.vel) * seconds;
        // The object follows the crowd's velocity and is drawn to its place on the mesh by at most
        // half a step more. An agent attached from 2 m away so glides onto the mesh and does not
        // jump.
        position += way + ClampLength(onMesh - position - way, reach / 2);
    }
    Put(agent, position, seconds);
}

void NavigationCrowd::Put(NavigationAgent& agent, Vector3 position, float seconds) {
    // A push counts once and is part of the velocity.
    position += std::exchange(agent.pushed, {});
    agent.velocity = (position - agent.seen) / seconds;

    if (position == agent.seen) return;
    Transform& transform = agent.Transform();
    Quaternion rotation = transform.Rotation();
    Vector3 heading = agent.velocity.WithY(0);
    // Below 0.1 m/s the direction says little, and the object would twitch.
    if (heading.Length() > 0.1f)
        rotation = RotateTowards(rotation, Quaternion::LookRotation(heading), agent.turnSpeed * seconds);
    transform.SetPose(position, rotation);
    // Must match the object, or Prepare and GoRound would take this move for someone else's.
    agent.seen = transform.Position();
}

// Who is still beside it when it rolls on goes back; who is before it already gets out of its way.
void NavigationCrowd::Watch(NavigationObstacle& obstacle, float seconds) {
    constexpr float shake = 0.1f; // metres
    const Vector3 place = obstacle.Transform().Position();
    obstacle.stood += seconds;
    // Measured from where it last came to rest, so slow creeping also counts as moving once it
    // adds up to 0.1 m.
    if (Distance(place, obstacle.stoodAt) < shake) return;
    obstacle.stoodAt = place;
    obstacle.stood = 0;
    obstacle.nextPass = patience;
    auto sideways = [&](const Vector3& point) {
        return obstacle.Transform().ToLocal(point).x - obstacle.centre.x;
    };
    auto isStillBeside = [&](const NavigationAgent& agent) {
        // On step 1 he is still at its side. On step 2 he counts as beside it until he has come in
        // front of its width; on step 3 he is past it.
        if (agent.nextStep != 2) return agent.nextStep == 1;
        const float end = sideways(agent.wayRound[2]), now = sideways(agent.seen);
        return end * now < 0 && std::abs(now) > obstacle.size.x / 2;
    };
    for (NavigationAgent* agent : agents) {
        if (agent->obstacle != &obstacle || !isStillBeside(*agent)) continue;
        // Makes the place where he left the mesh the last point of his way and sends him straight
        // there.
        agent->wayRound.back() = agent->wayRound.front();
        agent->nextStep = agent->wayRound.size() - 1;
    }
}

void NavigationCrowd::LosePatience(NavigationAgent& agent, float seconds) {
    constexpr float hardly = 0.6f; // metres
    agent.held += seconds;
    // The time runs while he stays within 0.6 m of one place, so shuffling to and fro does not
    // reset it. A stopped agent is not waiting.
    if (agent.isStopped || Distance(agent.seen, agent.heldAt) > hardly) {
        agent.heldAt = agent.seen;
        agent.held = 0;
    }
    if (agent.held < patience) return;
    // Ends with the first obstacle that has a way round; FindWayRound stores that way in the
    // agent.
    std::ranges::any_of(obstacles,
                        [&](NavigationObstacle* obstacle) { return FindWayRound(agent, *obstacle); });
}

// Along its side, across before its front, and back to the mesh on the other side. Who is behind it already
// passes there.
bool NavigationCrowd::FindWayRound(NavigationAgent& agent, NavigationObstacle& obstacle) {
    constexpr float near = 1.5f, gap = 0.6f; // metres
    constexpr float lane = 0.7f;             // those who come towards him keep so much farther off
    constexpr float betweenTwo = 0.8f;       // seconds
    const dtCrowdAgent& walker = *crowd->getAgent(agent.number);
    if (obstacle.stood < obstacle.nextPass || walker.ncorners == 0) return false;

    const Transform& transform = obstacle.Transform();
    const Vector3 half = obstacle.size / 2, place = transform.ToLocal(agent.seen) - obstacle.centre,
                  corner = transform.ToLocal(ToVector(walker.cornerVerts)) - obstacle.centre;
    const float side = corner.x > place.x ? 1 : -1;
    const bool isBeforeIt = std::abs(place.x) < half.x + near && std::abs(place.z) < half.z + near;
    // No way is needed if he is not close, is already past the far side, or his next corner does
    // not lie beyond it.
    if (!isBeforeIt || place.x * side > half.x || corner.x * side < half.x) return false;

    const float end = place.z < -half.z ? -1 : 1;
    // With a half length of 2 m he crosses at 2.6 m, or at 3.3 m when heading for negative x, so
    // that two who meet do not collide. Who is farther out already stays at his distance.
    const float across = end * std::max(end * place.z, half.z + gap + (side > 0 ? 0 : lane)),
                beyond = side * (half.x + gap);
    auto inWorld = [&](float x, float z) {
        return transform.ToWorld(obstacle.centre + Vector3{x, place.y, z});
    };
    // Straight across from where he stands now; without connected mesh there he could not go on.
    const MeshPoint back = mesh->Nearest(inWorld(beyond, place.z), attachDistance);
    if (!back || !mesh->AreConnected(walker.corridor.getFirstPoly(), back.polygon)) return false;
    agent.wayRound = {agent.seen, inWorld(place.x, across), inWorld(beyond, across), back.position};
    agent.nextStep = 1;
    agent.obstacle = &obstacle;
    // The next one may start 0.8 s later, so that they pass one after another.
    obstacle.nextPass = obstacle.stood + betweenTwo;
    return true;
}

void NavigationCrowd::GoRound(NavigationAgent& agent, float seconds) {
    Detach(agent); // a new destination has attached him
    if (Distance(agent.Transform().Position(), agent.seen) > 1e-3f) {
        agent.nextStep = 0; // he was put elsewhere
        return;
    }
    float reach = agent.isStopped ? 0 : agent.speed * seconds;
    if (agent.nextStep == 2) { // who is pushed ahead crosses farther on
        const Vector3 across = agent.wayRound[2] - agent.wayRound[1];
        // Only the part of the push across his direction moves the crossing; both corners shift by
        // it, so the line stays parallel.
        const Vector3 ahead = ProjectOnPlane(agent.pushed, across.Normalized());
        for (std::size_t corner : {1, 2}) agent.wayRound[corner] += ahead;
        if (ahead != Vector3()) reach = 0; // he gives way to the nearer side, which may not be his
    }
    const Vector3 step = agent.wayRound[agent.nextStep];
    Put(agent, agent.seen + ClampLength(step - agent.seen, reach), seconds);
    // After the last point this becomes 0. The next Update sends him through Walk again, where
    // Prepare attaches him to the mesh and renews his destination.
    if (Distance(agent.seen, step) < 0.01f) agent.nextStep = (agent.nextStep + 1) % agent.wayRound.size();
}

} // namespace engine
