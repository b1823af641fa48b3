#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Gradient.h"
#include "engine/base/IntVector2.h"
#include "engine/base/Random.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

enum class EmitterShape { Point, Sphere, HalfSphere, Cone, Box, Circle };

class GpuData;

// A number that each particle draws anew between two ends.
struct ParticleRange {
    float min = 1;
    float max = 1;

    bool operator==(const ParticleRange&) const = default;
};

struct ParticleBurst {
    float time = 0; // seconds after the start
    int count = 10;
};

// Smoke, rain, sparks: many small pictures that are born here, fly and fade.
class ParticleSystem final : public Component {
    DESCRIBED(ParticleSystem)

public:
    // All of these take the particle systems below along, unless told otherwise.
    void Play(bool childrenToo = true); // changes nothing while it plays
    void Stop(bool childrenToo = true); // the living particles die out
    void Clear(bool childrenToo = true);
    void Emit(int count);
    void EmitAt(const Vector3& point, int count); // a place in the world

    // True until the last particle has died or it was stopped.
    bool IsPlaying() const;
    int Count() const { return int(particles.size()); }

    // Emission.
    bool playsWhenActivated = true;
    bool emits = true;
    bool loops = true;
    float duration = 5; // seconds of emission
    float rate = 10;    // particles a second
    float ratePerMetre = 0;
    std::vector<ParticleBurst> bursts;
    int maxParticles = 1000;
    bool usesRealTime = false;

    // Birth. A shape sends them outwards, a point, a box and a cone along the forward axis.
    EmitterShape shape = EmitterShape::Cone;
    Vector3 shapeSize = {1, 1, 1};   // metres: the box; x is the diameter of the others
    float coneAngle = 25;            // degrees between axis and side
    ParticleRange lifetime = {5, 5}; // seconds
    ParticleRange speed = {5, 5};    // metres a second
    ParticleRange size = {1, 1};     // metres
    ParticleRange turn = {0, 0};     // degrees
    Gradient startColor;             // one of its colours by chance

    // Life.
    bool isInWorld = false;      // the emitter may move on and leaves its particles behind
    float gravity = 0;           // times that of the earth
    float drag = 0;              // share of the speed lost in a second
    Vector3 wind;                // metres a second, of the world
    ParticleRange spin = {0, 0}; // degrees a second
    Curve speedOverLife;         // factors over 0..1; without keys 1
    Curve sizeOverLife;
    Gradient colorOverLife;
    Handle<ParticleSystem> atDeath; // emits where a particle dies
    int atDeathCount = 10;

    // Looks.
    Ref<Material> material;
    float stretch = 0;         // seconds of flight that the picture is long
    IntVector2 sheet = {1, 1}; // columns and rows of the picture's frames
    bool playsSheet = true;    // over the life; otherwise each particle keeps one by chance
    int sortingOrder = 0;

    // For the drawing: goes on by these seconds; writes three vectors for each particle.
    void Advance(float seconds);
    void Write(GpuData& data) const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class SceneDrawing;

    struct Particle {
        Vector3 position;
        float age = 0;
        Vector3 velocity;
        float lifetime = 0;
        Color32 color;
        float size = 0;
        float turn = 0;
        float spin = 0;
        float frame = 0; // 0..1
    };

    static void AdvanceAll(); // once a frame
    template <class Action>
    void Do(bool childrenToo, const Action& action);
    void Emit(int count, const Matrix4& place);
    void Bear(const Matrix4& place);

    std::vector<Particle> particles;
    bool isStarted = false;
    float time = 0; // seconds since the start
    float due = 0;  // part of the next particle
    Vector3 lastPosition;
    Random random{1};
};

} // namespace engine
