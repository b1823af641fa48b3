/*
 * Follows the active people from frame to frame and reports what they do wrong as test failures.
 * The constructor subscribes to the agents' leaving and the zebras are listed with it, so a watch
 * must be made after the level is loaded. Look then judges each person against the track kept
 * under his ID, and crossed tells afterwards how often the lights were put to the test.
 */
#pragma once

#include "engine/navigation/NavigationAgent.h"
#include "engine/scene/Scene.h"
#include "game/flow/states/GameplayState.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/pedestrians/NavMeshCrossing.h"
#include "game/world/pedestrians/agents/RagdollNavMeshAgent.h"
#include "game/world/roads/TrafficUtils.h"

#include <gtest/gtest.h>
#include <map>

namespace Lotmark {

// Fails the test when somebody stands for long, vanishes in view, walks on at red or strays onto the road.
class PeopleWatch {
public:
    PeopleWatch() {
        for (const auto& person : engine::scenes.FindAll<RagdollNavMeshAgent>(true)) {
            // The callback holds this, so the watch must stay where it was made.
            leaving.push_back(person->Despawned.Add([this](INavMeshAgent& gone) {
                EXPECT_FALSE(gone.IsVisible());
                // Agents are used again under the same ID, and the next life must start with a new
                // track.
                tracks.erase(gone.ID());
            }));
        }
    }

    // After each frame.
    void Look() {
        for (const auto& person : GameplayState::Instance()->LocalNavMeshManager->activeAgents)
            Judge(*person);
        // Noted after the judging, so that Judge still sees the lights of the frame before.
        for (const auto& zebra : zebrasWithLights) wasGreen[zebra] = zebra->IsGreenLight();
    }

    int crossed = 0; // steps onto a zebra with lights

private:
    // The place is the last one noted, not that of the last frame, and since is when it was noted.
    struct Track {
        engine::Vector3 place;
        double since = 0;
        bool wasOnZebra = true; // who is first seen on one has not stepped onto it
    };

    void Judge(INavMeshAgent& person) {
        Track& track = tracks[person.ID()];
        const engine::Vector3 place = person.Position();
        auto zebra = std::ranges::find_if(zebras, [&](auto& each) { return each->Holds(person); });
        bool isOnZebra = zebra != zebras.end();
        const bool isGoingRound = person.SceneObject().Get<engine::NavigationAgent>()->IsGoingRound();
        // Even a slow walker gets a metre from the noted place in time, which starts his clock
        // anew.
        if (Distance(track.place, place) > 1) {
            track.place = place;
            track.since = engine::GameTime();
            EXPECT_TRUE(isOnZebra || isGoingRound ||
                        !TrafficSystem::TrafficUtils::GetClosestTrafficPoint(place, 1.5f))
                << "on the road at " << place.x << " " << place.z;
        }
        if (engine::GameTime() - track.since > 60) {
            ADD_FAILURE() << "somebody " << (person.IsStopped() ? "waits" : "is stuck") << " at " << place.x
                          << " " << place.z << " on his way to " << person.TargetID();
            // Starts the minute again, so one who is stuck is reported once a minute and not in
            // each frame.
            track.since = engine::GameTime();
        }
        // Going round a car can take him off the zebra and back. Marking him as already on it
        // keeps his return from being judged as a new step.
        if (isGoingRound) track.wasOnZebra = true; // where a car stands on it
        // Goes on only in the frame in which he comes from outside onto a zebra, and stores where
        // he is now for the next frame.
        if (std::exchange(track.wasOnZebra, isOnZebra) || !isOnZebra) return;
        auto lights = engine::As<CrossingWithLights>(*zebra);
        // Green in the frame before is enough, as the light may change just as he steps. A zebra
        // without lights passes and is not counted.
        EXPECT_TRUE(!lights || lights->IsGreenLight() || wasGreen[lights] || person.IsStopped());
        crossed += bool(lights);
    }

    std::vector<engine::Handle<NavMeshCrossing>> zebras = engine::scenes.FindAll<NavMeshCrossing>();
    std::vector<engine::Handle<CrossingWithLights>> zebrasWithLights =
        engine::scenes.FindAll<CrossingWithLights>();
    std::unordered_map<engine::Handle<CrossingWithLights>, bool> wasGreen; // in the frame before
    std::map<int, Track> tracks;
    // Declared last and so destroyed first, while the tracks its callbacks use still exist.
    std::vector<engine::Subscription> leaving;
};

} // namespace Lotmark
