#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"

namespace engine {
class Random;
class Renderer;
} // namespace engine

namespace Lotmark {

// Makes each person a different one: figure, height and pace for good, and new clothes each time he fades in.
class PersonLook final : public engine::Component {
    DESCRIBED(PersonLook)

public:
    engine::Handle<engine::SceneObject> model;
    std::vector<std::string> figures; // paths of models that have the same bones
    std::vector<engine::Color> clothes;
    engine::Vector2 heights = {1.55f, 1.9f}; // metres
    engine::Vector2 speeds = {1.1f, 1.6f};   // metres per second
    float fadeTime = 0.8f;                   // seconds

    void Choose(int seed); // the same on every machine, and he keeps his clothes

    void OnCreated() override;
    void OnEnabled() override { Start(FadeIn()); }

private:
    void Shape(int number, engine::Random& chance);
    engine::Routine FadeIn();

    std::vector<engine::Handle<engine::Renderer>> skins;
    std::optional<engine::Color> keptClothes;
};

} // namespace Lotmark
