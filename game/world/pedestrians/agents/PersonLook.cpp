/*
 * Gives a person his figure when he is created or chosen by a seed, and fades him in each time he
 * is enabled. Shape makes the draws and leaves behind the skins, the mood and the umbrella that
 * the routines FadeIn and Live work with. Counters shared by all people deal out figures and
 * clothes in turn.
 */
#include "game/world/pedestrians/agents/PersonLook.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/world/weather/RainSystem.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PersonFigure) {
    c.FIELD(body).FIELD(far).FIELD(walk).FIELD(clipSpeed).FIELD(heights).FIELD(speeds);
    c.FIELD(hasBag).FIELD(hasUmbrella);
}
DESCRIBE(PersonLook) {
    c.Base<Component>().FIELD(model).FIELD(body).FIELD(umbrella).FIELD(phone);
    c.FIELD(figures).FIELD(clothes).FIELD(umbrellas).FIELD(walks).FIELD(waits).FIELD(pace).FIELD(fadeTime);
}

namespace {

constexpr ParameterId umbrellaId = ParameterId::Of("Umbrella");
constexpr int reading = 1; // a mood

} // namespace

void PersonLook::OnCreated() {
    Shape(dealtFigures++, Random::Shared());
}

// Figure and clothes come straight from the seed, the rest from a generator started with it. With
// 4 figures and 5 colours, seed 13 takes figure 1 and colour 3.
void PersonLook::Choose(int seed) {
    Random chance{std::uint32_t(seed)};
    Shape(seed, chance);
    if (!clothes.empty()) keptClothes = clothes[std::size_t(seed) % clothes.size()];
}

void PersonLook::Shape(int number, Random& chance) {
    constexpr float modelHeight = 1.8f;           // metres
    constexpr int moods = 5, moodsForOneHand = 3; // those for two hands come last
    if (figures.empty()) return;
    const PersonFigure& figure = figures[std::size_t(number) % figures.size()];
    skins.clear();
    for (const Handle<SkinnedMeshRenderer>& skin : body->GetAllBelow<SkinnedMeshRenderer>(true)) {
        skin->SetMesh(skin->Object().Name() == "Far" ? figure.far : figure.body);
        skins.push_back(skin);
    }

    float scale = chance.Range(figure.heights.x, figure.heights.y) / modelHeight;
    float speed = chance.Range(figure.speeds.x, figure.speeds.y);
    // The speed is drawn even when pace replaces it, so the later draws for a seed do not depend
    // on pace.
    if (pace > 0) speed = pace;
    model->Transform().SetLocalScale(Vector3::One() * scale);
    if (Handle<NavigationAgent> agent = Get<NavigationAgent>()) agent->SetSpeed(speed);
    animator = model->Get<Animator>();
    if (walks) animator->machine = figure.walk;
    // Small people need quicker steps for the same speed. A height of 1.62 gives a scale of 0.9;
    // at 1.35 metres per second with a clipSpeed of 1.35 the animation runs at about 1.11.
    animator->speed = speed / (figure.clipSpeed * scale);

    if (waits) {
        // The upper end is excluded: with a bag the mood is 0 to 2, without one 0 to 4.
        mood = chance.Range(0, figure.hasBag ? moodsForOneHand : moods);
        animator->speed = 1;
        animator->Set(ParameterId::Of("Mood"), mood);
    }
    bool canHoldOne = animator->machine && animator->machine->FindParameter(umbrellaId) >= 0;
    // The draw gives 0 to 3, so three in four of those who could have an umbrella get one.
    hasUmbrella = figure.hasUmbrella && canHoldOne && !umbrellas.empty() && chance.Range(0, 4) > 0;
    if (!hasUmbrella) return;
    Overrides color;
    color.Set(PropertyId::Of("_Color"), umbrellas[std::size_t(chance.Range(0, int(umbrellas.size())))]);
    for (const Handle<Renderer>& canopy : umbrella->GetAllBelow<Renderer>(true)) canopy->SetOverrides(color);
}

void PersonLook::OnEnabled() {
    Start(FadeIn());
    Start(Live());
}

Routine PersonLook::FadeIn() {
    const PropertyId alphaId = PropertyId::Of("_Alpha");
    Overrides own;
    if (!clothes.empty())
        own.Set(PropertyId::Of("_Color"),
                keptClothes ? *keptClothes : clothes[std::size_t(dealtClothes++) % clothes.size()]);
    // Alpha is 0 on the first pass, so he does not flash up before fading in. Clamp01 ends on
    // exactly 1, which is why the comparison for equality can end the loop.
    for (float alpha = 0;; alpha = Clamp01(alpha + FrameTime() / fadeTime)) {
        own.Set(alphaId, alpha);
        for (const Handle<Renderer>& skin : skins) skin->SetOverrides(own);
        if (alpha == 1) break;
        co_await NextFrame();
    }
}

// Nobody moves like his neighbour, nor opens his umbrella with him.
Routine PersonLook::Live() {
    constexpr float longestClip = 7;                  // seconds
    constexpr float rainToOpen = 0.2f;                // of a storm's full power
    constexpr float shortestLook = 0.3f, longest = 1; // seconds between two looks at the sky
    co_await NextFrame();
    if (!animator->IsEnabled()) co_return; // he lies on the road
    // The random part, up to the length of the longest clip, puts people who play the same clip
    // out of step.
    for (float seconds : {0.0f, 1.0f, Random::Shared().Range(0.0f, longestClip)}) animator->Advance(seconds);
    while (true) {
        // Fetched anew for each look, since there may be no rain system; then the umbrella is
        // closed.
        Handle<Weather::RainSystem> rain = Weather::RainSystem::Instance();
        OpenUmbrella(hasUmbrella && rain && rain->stormPower > rainToOpen);
        co_await Seconds(Random::Shared().Range(shortestLook, longest));
    }
}

void PersonLook::OpenUmbrella(bool isOpen) {
    // This stands before the early return because the phone must be set even when the umbrella
    // stays as it was.
    phone->SetActive(mood == reading && !isOpen);
    if (umbrella->IsActiveSelf() == isOpen) return;
    umbrella->SetActive(isOpen);
    animator->Set(umbrellaId, isOpen);
}

} // namespace Lotmark
