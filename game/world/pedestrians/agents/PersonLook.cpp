#include "game/world/pedestrians/agents/PersonLook.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/render/Mesh.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/utilities/ExtensionMethods.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PersonLook) {
    c.Base<Component>().FIELD(model).FIELD(figures).FIELD(clothes).FIELD(heights).FIELD(speeds).FIELD(
        fadeTime);
}

void PersonLook::OnCreated() {
    Shape(Object().Index(), Random::Shared());
}

void PersonLook::Choose(int seed) {
    Random chance{std::uint32_t(seed)};
    Shape(seed, chance);
    if (!clothes.empty()) keptClothes = clothes[chance.Range(0, int(clothes.size()))];
}

void PersonLook::Shape(int number, Random& chance) {
    constexpr float modelHeight = 1.8f; // metres
    constexpr float clipSpeed = 1.45f;  // metres per second at which the model's feet do not slide
    skins.clear();
    std::string figure = figures.empty() ? "" : figures[number % figures.size()];
    for (const Handle<SkinnedMeshRenderer>& skin : model->GetAllBelow<SkinnedMeshRenderer>(true)) {
        if (Ref<Mesh> mesh = resources.Load<Mesh>(figure + "/" + skin->Object().Name())) skin->SetMesh(mesh);
        skins.push_back(skin);
    }

    float scale = chance.Range(heights.x, heights.y) / modelHeight, speed = chance.Range(speeds.x, speeds.y);
    model->Transform().SetLocalScale(Vector3::One() * scale);
    if (Handle<NavigationAgent> agent = Get<NavigationAgent>()) agent->SetSpeed(speed);
    if (Handle<Animator> animator = model->Get<Animator>()) animator->speed = speed / (clipSpeed * scale);
}

Routine PersonLook::FadeIn() {
    const PropertyId alphaId = PropertyId::Of("_Alpha");
    Overrides own;
    if (!clothes.empty())
        own.Set(PropertyId::Of("_Color"),
                keptClothes ? *keptClothes : Nembrio::ExtensionMethods::PickRandom(clothes));
    for (float alpha = 0;; alpha = Clamp01(alpha + FrameTime() / fadeTime)) {
        own.Set(alphaId, alpha);
        for (const Handle<Renderer>& skin : skins) skin->SetOverrides(own);
        if (alpha == 1) break;
        co_await NextFrame();
    }
}

} // namespace Lotmark
