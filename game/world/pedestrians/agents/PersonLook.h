#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"

namespace engine {
class Random;
class Renderer;
} // namespace engine

namespace Lotmark {

// One of the people that a template may become.
struct PersonFigure {
    std::string model;                      // one with the bones of all people
    engine::Vector2 heights = {1.6f, 1.8f}; // metres
    engine::Vector2 speeds = {1.2f, 1.5f};  // metres per second
    float clipSpeed = 1.35f;                // metres per second at which the feet of his walk do not slide
};

// Makes each person a different one: figure, height and pace for good, and new clothes each time he fades in.
class PersonLook final : public engine::Component {
    DESCRIBED(PersonLook)

public:
    engine::Handle<engine::SceneObject> model;
    std::vector<PersonFigure> figures;
    std::vector<engine::Color> clothes; // dealt out in turn, so that neighbours differ
    float pace = 0;                     // metres per second, instead of the figure's own
    float fadeTime = 0.8f;              // seconds

    void Choose(int seed); // the same on every machine, and he keeps his clothes

    void OnCreated() override;
    void OnEnabled() override { Start(FadeIn()); }

private:
    void Shape(int number, engine::Random& chance);
    engine::Color NextClothes() const;
    engine::Routine FadeIn();

    std::vector<engine::Handle<engine::Renderer>> skins;
    std::optional<engine::Color> keptClothes;
};

} // namespace Lotmark
