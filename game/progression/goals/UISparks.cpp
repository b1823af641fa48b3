/*
 * Animates a set of small images, either as one burst from the middle or as sparks that keep
 * drifting upwards. Play creates and launches them, OnFrame ages them, and Draw derives place and
 * glow from the age alone. Age is a share of the lifetime, from 0 to 1.
 */
#include "game/progression/goals/UISparks.h"

#include "engine/base/Random.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

#include <cmath>
#include <numbers>

namespace Lotmark {

using namespace engine;

DESCRIBE(UISparks) {
    c.Base<UiComponent>().FIELD(sprite).FIELD(color).FIELD(count).FIELD(size).FIELD(speed);
    c.FIELD(lifetime).FIELD(bursts);
}

void UISparks::Play() {
    // The images are kept and reused, so a later Play creates just those that are lacking.
    while (std::ssize(sparks) < count) {
        Handle<SceneObject> object = Object().CreateChild("Spark");
        object->Add<RectTransform>();
        Handle<Image> image = object->Add<Image>();
        image->SetSprite(sprite);
        image->SetHitTarget(false);
        sparks.push_back({image});
    }
    for (Spark& spark : sparks) {
        Launch(spark);
        // Drifting sparks start at random ages, or they would all glow and fade in step.
        if (!bursts) spark.age = Random::Shared().Value();
        Draw(spark);
    }
    isPlaying = true;
}

void UISparks::Stop() {
    for (const Spark& spark : sparks) spark.image->SetColor({1, 1, 1, 0});
    isPlaying = false;
}

void UISparks::OnFrame() {
    if (!isPlaying) return;
    for (Spark& spark : sparks) {
        spark.age += Clock::UnscaledFrameTime() / lifetime;
        // The sparks of a burst are launched together and age alike, so the first to finish ends
        // them all.
        if (spark.age >= 1 && bursts) return Stop();
        if (spark.age >= 1) Launch(spark);
        Draw(spark);
    }
}

void UISparks::Launch(Spark& spark) {
    constexpr float halfTurn = std::numbers::pi_v<float>;
    Random& random = Random::Shared();
    float angle = bursts ? random.Range(-halfTurn, halfTurn) : random.Range(-0.3f, 0.3f); // from straight up
    // In shares of the room from its middle; Draw multiplies them by the current size.
    spark.start = bursts ? Vector2() : Vector2(random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f));
    spark.velocity = Vector2{std::sin(angle), std::cos(angle)} * speed * random.Range(0.3f, 1.f);
    spark.age = 0;
    spark.image->Rect().SetSizeDelta(Vector2{size, size} * random.Range(0.4f, 1.f));
}

// A burst starts bright and slows down; drifting sparks glow up and fade.
void UISparks::Draw(const Spark& spark) const {
    float left = 1 - spark.age;
    // A burst's speed falls evenly to zero, so at age 0.5 it has gone 0.375 of the full-speed way,
    // and 0.5 at the end.
    float way = bursts ? (1 - left * left) / 2 : spark.age;
    Vector2 room = Rect().Size(); // which may be laid out only after the launch
    Vector2 start = {room.x * spark.start.x, room.y * spark.start.y};
    // A burst stays at full glow for half its life. A drifting spark peaks at age 0.5, where 4 *
    // 0.5 * 0.5 is 1.
    float glow = bursts ? std::min(2 * left, 1.f) : 4 * spark.age * left;
    spark.image->Rect().SetAnchoredPosition(start + spark.velocity * (way * lifetime));
    spark.image->SetColor({color.r, color.g, color.b, color.a * glow});
}

} // namespace Lotmark
