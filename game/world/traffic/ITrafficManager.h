#pragma once

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace engine {
class AudioClip;
}

namespace TrafficSystem {

class TrafficLineGroup;
class TrafficRouteContainer;

// A manager of cars or people, as these and their followers see it.
class ITrafficManager {
public:
    virtual ~ITrafficManager() = default;

    virtual engine::Ref<engine::AudioClip> GetRandomCarHornAudio() = 0; // may be none
    virtual bool GameStateRecorderIsRewinding() const = 0;
    virtual const std::vector<engine::Handle<TrafficLineGroup>>& TrafficLineGroups() const = 0;
    virtual bool DeactivateBehaviours() const = 0;

    engine::Handle<TrafficRouteContainer> routeContainer;
    bool UseDisabledRoutes = false;
    engine::Event<int> GroupTriggered; // the route's place in the container
};

} // namespace TrafficSystem
