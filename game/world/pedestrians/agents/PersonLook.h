#pragma once

#include "engine/animation/StateMachine.h"
#include "engine/base/Color.h"
#include "engine/base/Vector2.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class Random;
class Renderer;
} // namespace engine

namespace Lotmark {

// One of the people that a template may become.
struct PersonFigure {
    engine::Ref<engine::Mesh> body, far; // for the bones of all people
    engine::Ref<engine::StateMachine> walk;
    float clipSpeed = 1.35f;                // metres per second at which the feet of that walk do not slide
    engine::Vector2 heights = {1.6f, 1.8f}; // metres
    engine::Vector2 speeds = {1.2f, 1.5f};  // metres per second
    bool hasBag = false;                    // in the left hand
    bool hasUmbrella = true;
};

// Makes each person a different one: figure, height, pace and way of waiting for good, and new clothes each
// time he fades in. In rain he opens his umbrella.
class PersonLook final : public engine::Component {
    DESCRIBED(PersonLook)

public:
    engine::Handle<engine::SceneObject> model;
    engine::Handle<engine::SceneObject> body; // its part that changes with the figure
    engine::Handle<engine::SceneObject> umbrella;
    engine::Handle<engine::SceneObject> phone; // shown while he reads
    std::vector<PersonFigure> figures;
    std::vector<engine::Color> clothes; // dealt out in turn, so that neighbours differ
    std::vector<engine::Color> umbrellas;
    bool walks = false;    // as his figure does, instead of by the template's machine
    bool waits = false;    // for good, and so in a way of his own
    float pace = 0;        // metres per second, instead of the figure's own
    float fadeTime = 0.8f; // seconds

    void Choose(int seed); // the same on every machine, and he keeps his clothes

    void OnCreated() override;
    void OnEnabled() override;

private:
    void Shape(int number, engine::Random& chance);
    void OpenUmbrella(bool isOpen);
    engine::Routine FadeIn();
    engine::Routine Live();

    inline static int dealtFigures = 0, dealtClothes = 0;

    engine::Handle<engine::Animator> animator;
    std::vector<engine::Handle<engine::Renderer>> skins;
    std::optional<engine::Color> keptClothes;
    bool hasUmbrella = false;
    int mood = 0; // how he waits, as the machine numbers it
};

} // namespace Lotmark
