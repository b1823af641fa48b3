/*
 * Emits and moves particles on the processor and writes them out for drawing. Once a frame
 * AdvanceAll runs Advance on enabled systems that are started or still have particles. Advance
 * gathers what is due, lets Emit and Bear create the whole ones at the places Depart picks, then
 * ages, moves and removes particles; Write turns those left into three vectors each. Positions and
 * velocities are kept in the world or in the emitter's own space, as isInWorld says, so birth,
 * movement and writing all have to follow that flag.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/base/Clock.h"
#include "engine/render/EnabledList.h"
#include "engine/render/Quality.h"
#include "engine/render/drawing/GpuData.h"

namespace engine {

DESCRIBE(EmitterShape) {
    c.VALUE(Point).VALUE(Sphere).VALUE(HalfSphere).VALUE(Cone).VALUE(Box).VALUE(Circle);
}
DESCRIBE(ParticleBurst) {
    c.Name("ParticleBurst").FIELD(time).FIELD(count);
}
DESCRIBE(ParticleSystem) {
    c.Name("ParticleSystem").Base<Component>();
    c.FIELD(playsWhenActivated).FIELD(emits).FIELD(loops).FIELD(duration).FIELD(rate).FIELD(ratePerMetre);
    c.FIELD(bursts).FIELD(maxParticles).FIELD(usesRealTime);
    c.FIELD(shape).FIELD(shapeSize).FIELD(coneAngle).FIELD(lifetime).FIELD(speed).FIELD(size).FIELD(turn);
    c.FIELD(startColor);
    c.FIELD(isInWorld).FIELD(gravity).FIELD(drag).FIELD(wind).FIELD(spin).FIELD(speedOverLife);
    c.FIELD(sizeOverLife).FIELD(colorOverLife).FIELD(atDeath).FIELD(atDeathCount);
    c.FIELD(material).FIELD(stretch).FIELD(sheet).FIELD(playsSheet).FIELD(sortingOrder);
}

namespace {

constexpr float earthGravity = 9.81f; // metres a second, each second

std::string WriteRange(const ParticleRange& range) {
    return TextOfValue(ClassOf<float>(), &range.min) + " " + TextOfValue(ClassOf<float>(), &range.max);
}

// "2" stands for 2 2.
std::optional<ParticleRange> ReadRange(std::string_view text) {
    Value both = Value::FromText(ClassOf<Vector2>(), text);
    if (both) return ParticleRange{both.Get<Vector2>().x, both.Get<Vector2>().y};
    Value one = Value::FromText(ClassOf<float>(), text);
    if (one) return ParticleRange{one.Get<float>(), one.Get<float>()};
    return {};
}

// A curve at even steps, so that thousands of particles need not walk its keys.
template <class T>
struct Steps {
    static constexpr int count = 32;
    // At(1) has index 32 and still reads its right neighbour, so there are 34 values; the source
    // is asked slightly past 1 for the last.
    std::array<T, count + 2> values;

    template <class Source>
    explicit Steps(const Source& source) {
        for (int i = 0; i < count + 2; i++) values[i] = source(float(i) / count);
    }
    T At(float time) const {
        float place = time * count;
        // Time 0.51 gives place 16.32: value 16 and 32 hundredths of the way to value 17.
        int index = std::clamp(int(place), 0, count);
        return values[index] + (values[index + 1] - values[index]) * (place - float(index));
    }
};

// Without a list of them, because some are told to play in every frame.
template <class Action>
void VisitSystems(const SceneObject& object, const Action& action) {
    for (const Ref<Component>& component : object.Components()) {
        if (auto* system = dynamic_cast<ParticleSystem*>(component.Get())) action(*system);
    }
    for (const Ref<SceneObject>& child : object.Children()) VisitSystems(*child, action);
}

Steps<float> FactorSteps(const Curve& curve) {
    return Steps<float>([&](float time) { return curve.keys.empty() ? 1.0f : curve.Evaluate(time); });
}

// Where a particle begins and flies to, seen from its system.
struct Departure {
    Vector3 start;
    Vector3 way = Vector3::Forward();
};

Departure Depart(const ParticleSystem& system, Random& random) {
    float radius = system.shapeSize.x * 0.5f;
    switch (system.shape) {
    case EmitterShape::Point: break;
    case EmitterShape::Sphere:
    case EmitterShape::HalfSphere: {
        // Even heights give even directions, because slices of a sphere of equal height have equal
        // surface.
        float height = random.Range(-1.0f, 1.0f);
        float around = random.Range(0.0f, 2 * Pi);
        float flat = std::sqrt(1 - height * height);
        Vector3 way = {flat * Cos(around), flat * Sin(around), height};
        if (system.shape == EmitterShape::HalfSphere) way.z = std::abs(way.z);
        // The volume grows with the cube of the radius, so the cube root fills it evenly: 0.125
        // gives half the radius.
        return {way * (radius * std::cbrt(random.Value())), way};
    }
    case EmitterShape::Circle: {
        float around = random.Range(0.0f, 2 * Pi);
        Vector3 way = {Cos(around), Sin(around), 0};
        return {way * (radius * std::sqrt(random.Value())), way};
    }
    case EmitterShape::Cone: {
        float around = random.Range(0.0f, 2 * Pi);
        // One number sets both place and tilt, so paths spread from the axis. With 0.25 it is 0.5:
        // half the radius and, for a cone of 25 degrees, a tilt of 12.5.
        float outwards = std::sqrt(random.Value());
        Vector3 side = {Cos(around), Sin(around), 0};
        float angle = ToRadians(system.coneAngle) * outwards;
        return {side * (radius * outwards), side * Sin(angle) + Vector3::Forward() * Cos(angle)};
    }
    case EmitterShape::Box:
        return {
            Scale(system.shapeSize, {random.Value() - 0.5f, random.Value() - 0.5f, random.Value() - 0.5f})};
    }
    return {};
}

} // namespace

DESCRIBE(ParticleRange) {
    c.Name("ParticleRange").Text<&WriteRange, &ReadRange>();
}

void ParticleSystem::OnEnabled() {
    EnabledList<ParticleSystem>::Add(this);
    // Only itself: systems below go by their own playsWhenActivated.
    if (playsWhenActivated) Play(false);
}

void ParticleSystem::OnDisabled() {
    EnabledList<ParticleSystem>::Remove(this);
    Stop(false);
    Clear(false);
}

template <class Action>
void ParticleSystem::Do(bool childrenToo, const Action& action) {
    if (childrenToo)
        VisitSystems(Object(), action);
    else
        action(*this);
}

void ParticleSystem::Play(bool childrenToo) {
    // While this system plays, those below are left alone too, even stopped ones.
    if (IsPlaying()) return;
    Do(childrenToo, [](ParticleSystem& system) {
        if (system.IsPlaying() || !system.IsActive()) return;
        system.isStarted = true;
        system.time = 0;
        system.due = 0;
        // Without this, the way travelled since the last Advance would count for ratePerMetre.
        system.lastPosition = system.Transform().Position();
        system.random.Seed(Random::Shared().Next());
    });
}

void ParticleSystem::Stop(bool childrenToo) {
    Do(childrenToo, [](ParticleSystem& system) { system.isStarted = false; });
}

void ParticleSystem::Clear(bool childrenToo) {
    Do(childrenToo, [](ParticleSystem& system) { system.particles.clear(); });
}

bool ParticleSystem::IsPlaying() const {
    // Running out does not clear isStarted; time and the last death end it, and then Play can
    // start it again.
    return isStarted && (loops || time < duration || !particles.empty());
}

void ParticleSystem::Emit(int count) {
    Emit(count, isInWorld ? Transform().World() : Matrix4());
}

void ParticleSystem::EmitAt(const Vector3& point, int count) {
    Matrix4 place = Matrix4::Translate(point);
    // The place has the axes of the world, so the shape does not turn with the emitter; the
    // inverse brings it into the emitter's space.
    Emit(count, isInWorld ? place : Transform().World().Inverse() * place);
}

void ParticleSystem::Emit(int count, const Matrix4& place) {
    // With 995 of 1000 alive, 10 become 5. Below zero, when maxParticles was lowered, the loop
    // does nothing.
    count = std::min(count, maxParticles - int(particles.size()));
    for (int i = 0; i < count; i++) Bear(place);
}

void ParticleSystem::Bear(const Matrix4& place) {
    auto one = [this](const ParticleRange& range) { return random.Range(range.min, range.max); };
    Departure departure = Depart(*this, random);
    Particle& particle = particles.emplace_back();
    particle.position = place.Point(departure.start);
    // Normalizing takes out the scale of the place, so that only the drawn speed counts.
    particle.velocity = place.Direction(departure.way).Normalized() * one(speed);
    // Advance and Write divide by the lifetime, so it must stay above 0.
    particle.lifetime = std::max(one(lifetime), 0.001f);
    particle.size = one(size);
    particle.turn = one(turn);
    particle.spin = one(spin);
    particle.color = startColor.Evaluate(random.Value()).To32();
    particle.frame = random.Value();
}

void ParticleSystem::Advance(float seconds) {
    float before = time;
    if (isStarted) time += seconds;
    Vector3 position = Transform().Position();
    // Measured even when nothing is emitted, so that distance does not pile up until emission
    // resumes.
    float metres = Distance(position, std::exchange(lastPosition, position));
    // Tests the time before this step, so the frame that crosses the end still emits.
    bool isEmitting = isStarted && emits && (loops || before < duration);
    if (isEmitting) {
        float share = Quality::Current().particles;
        due += (rate * seconds + ratePerMetre * metres) * share;
        float start = loops && duration > 0 ? std::floor(before / duration) * duration : 0;
        for (const ParticleBurst& burst : bursts) {
            // A frame can reach into the next round. With duration 5, a step from 4.99 to 5.01 and
            // a burst at 0, the second value, 5, is the one that fires.
            for (float at : {start + burst.time, start + duration + burst.time}) {
                // Start included, end excluded: neighbouring frames can't both fire a burst, and
                // one at 0 fires in the first frame.
                bool isNow = at >= before && at < time && (loops || at < duration);
                if (isNow) due += std::max(float(burst.count) * share, 1.0f);
            }
        }
        int count = int(due);
        // The fraction waits for later frames: 0.16 a frame gives one particle in the seventh,
        // with 0.12 left. What Emit cuts off at maxParticles is not made up later.
        due -= float(count);
        Emit(count);
    }

    Steps<float> speeds = FactorSteps(speedOverLife);
    Vector3 pull = Vector3::Down() * (gravity * earthGravity * seconds);
    if (!isInWorld) pull = Transform().DirectionToLocal(pull);
    // Stops at 0, or strong drag in a long frame would turn the flight around.
    float kept = std::max(1 - drag * seconds, 0.0f);
    for (std::size_t i = 0; i < particles.size();) {
        Particle& particle = particles[i];
        particle.age += seconds;
        if (particle.age >= particle.lifetime) {
            // Taken before the last particle overwrites this slot. The index then stays, so that
            // the moved one gets its turn.
            Vector3 place = isInWorld ? particle.position : Transform().ToWorld(particle.position);
            particle = particles.back();
            particles.pop_back();
            // Comes after the removal because atDeath may be this system, whose list can then grow
            // and move; the reference is not used again.
            if (atDeath) atDeath->EmitAt(place, atDeathCount);
            continue;
        }
        particle.velocity = (particle.velocity + pull) * kept;
        float factor = speedOverLife.keys.empty() ? 1 : speeds.At(particle.age / particle.lifetime);
        // The factor is not stored in the velocity, so it does not build up from frame to frame.
        particle.position += (particle.velocity * factor + wind) * seconds;
        particle.turn += particle.spin * seconds;
        i++;
    }
}

void ParticleSystem::Write(GpuData& data) const {
    Steps<float> sizes = FactorSteps(sizeOverLife);
    Steps<Color> colors([this](float at) { return colorOverLife.Evaluate(at); });
    Matrix4 place = isInWorld ? Matrix4() : Transform().World();
    int frames = std::max(sheet.x * sheet.y, 1);
    // Appends behind what the list already holds.
    std::size_t at = data.vectors.size();
    data.vectors.resize(at + particles.size() * 3);
    for (const Particle& particle : particles) {
        float life = particle.age / particle.lifetime;
        Vector3 position = place.Point(particle.position);
        Vector3 flight = stretch == 0 ? Vector3() : place.Direction(particle.velocity) * stretch;
        Color color = colors.At(life) * Color(particle.color);
        // A sheet of 4 by 2 has 8 frames, so half a life gives frame 4. With opacity 0.5 that is
        // written as 4.5; the limit of 0.999 keeps full opacity from spilling into the next frame.
        float frame = std::floor((playsSheet ? life : particle.frame) * float(frames));
        data.vectors[at++] = {position.x, position.y, position.z, particle.size * sizes.At(life)};
        data.vectors[at++] = {flight.x, flight.y, flight.z, ToRadians(particle.turn)};
        // The frame rides on the opacity.
        data.vectors[at++] = {color.r, color.g, color.b,
                              std::clamp(color.a, 0.0f, 0.999f) + std::min(frame, float(frames - 1))};
    }
}

void ParticleSystem::AdvanceAll() {
    for (ParticleSystem* system : EnabledList<ParticleSystem>::All()) {
        // Stopped systems go on until their last particle is gone.
        if (!system->isStarted && system->particles.empty()) continue;
        system->Advance(system->usesRealTime ? Clock::UnscaledFrameTime() : FrameTime());
    }
}

} // namespace engine
