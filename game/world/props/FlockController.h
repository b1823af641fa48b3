#pragma once

#include "engine/base/Vector2.h"
#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

namespace engine {
class Template;
}

namespace Lotmark {

// Birds that circle above its object, settle on their spots, and rise before the player's car.
class FlockController final : public engine::Component {
    DESCRIBED(FlockController)

public:
    engine::Ref<engine::Template> birdTemplate; // with a "LeftWing" and a "RightWing"
    int desiredCount = 12;                      // reached by one bird a frame, as far as the tier allows
    std::vector<engine::Vector3> landingSpots;  // along its own axes; each bird has the one of its number
    engine::Vector2 radii = {8, 16};            // metres, of the circles
    engine::Vector2 heights = {7, 14};
    float speed = 7;                     // metres per second
    engine::Vector2 flyTimes = {8, 25};  // seconds
    engine::Vector2 sitTimes = {15, 45}; // likewise
    float scareDistance = 9;             // metres
    float sightDistance = 220;           // from further away nobody sees them, and they stand still

    int Count() const { return int(birds.size()); }
    int SittingCount() const;

    void OnCreated() override;
    void OnFrame() override;

private:
    enum class Doing { Circling, Landing, Sitting };
    struct Bird {
        engine::Handle<engine::SceneObject> object, leftWing, rightWing;
        engine::Vector3 position, velocity; // along the flock's axes
        float radius = 0, height = 0;
        float beat = 0;     // radians of the wings' swing
        float timeLeft = 0; // of circling or sitting
        Doing doing = Doing::Circling;
    };

    void AddBird();
    void Decide(Bird& bird, const engine::Vector3* spot, const engine::Vector3& car);
    void Fly(Bird& bird, const engine::Vector3* spot);
    static void SpreadWings(const Bird& bird, float lift, float sweep, float length);

    std::vector<Bird> birds;
};

} // namespace Lotmark
