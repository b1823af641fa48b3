#include "game/world/pedestrians/agents/PersonLook.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/render/Mesh.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PersonFigure) {
    c.FIELD(model).FIELD(heights).FIELD(speeds).FIELD(clipSpeed);
}
DESCRIBE(PersonLook) {
    c.Base<Component>().FIELD(model).FIELD(figures).FIELD(clothes).FIELD(pace).FIELD(fadeTime);
}

void PersonLook::OnCreated() {
    Shape(Object().Index(), Random::Shared());
}

void PersonLook::Choose(int seed) {
    Random chance{std::uint32_t(seed)};
    Shape(seed, chance);
    if (!clothes.empty()) keptClothes = clothes[std::size_t(seed) % clothes.size()];
}

void PersonLook::Shape(int number, Random& chance) {
    constexpr float modelHeight = 1.8f; // metres
    if (figures.empty()) return;
    const PersonFigure& figure = figures[std::size_t(number) % figures.size()];
    skins.clear();
    for (const Handle<SkinnedMeshRenderer>& skin : model->GetAllBelow<SkinnedMeshRenderer>(true)) {
        if (Ref<Mesh> mesh = resources.Load<Mesh>(figure.model + "/" + skin->Object().Name()))
            skin->SetMesh(mesh);
        skins.push_back(skin);
    }

    float scale = chance.Range(figure.heights.x, figure.heights.y) / modelHeight;
    float speed = chance.Range(figure.speeds.x, figure.speeds.y);
    if (pace > 0) speed = pace;
    model->Transform().SetLocalScale(Vector3::One() * scale);
    if (Handle<NavigationAgent> agent = Get<NavigationAgent>()) agent->SetSpeed(speed);
    if (Handle<Animator> animator = model->Get<Animator>())
        animator->speed = speed / (figure.clipSpeed * scale);
}

Color PersonLook::NextClothes() const {
    static std::size_t dealt = 0;
    return clothes[dealt++ % clothes.size()];
}

Routine PersonLook::FadeIn() {
    const PropertyId alphaId = PropertyId::Of("_Alpha");
    Overrides own;
    if (!clothes.empty()) own.Set(PropertyId::Of("_Color"), keptClothes ? *keptClothes : NextClothes());
    for (float alpha = 0;; alpha = Clamp01(alpha + FrameTime() / fadeTime)) {
        own.Set(alphaId, alpha);
        for (const Handle<Renderer>& skin : skins) skin->SetOverrides(own);
        if (alpha == 1) break;
        co_await NextFrame();
    }
}

} // namespace Lotmark
