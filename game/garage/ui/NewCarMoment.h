#pragma once

#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Image;
class Template;
} // namespace engine
namespace Nembrio::UI {
class Label;
}
namespace Lotmark {
class VehicleInfo;
}

namespace Lotmark::Garage {

class GarageCar;

// Two seconds for a car that the player has just made: its parts fly into it, and it turns once on its plate
// with flashing lamps and sparks, below its name. An upgrade gets only the parts.
class NewCarMoment final : public engine::Component {
    DESCRIBED(NewCarMoment)

public:
    engine::Handle<engine::SceneObject> banner;
    engine::Handle<Nembrio::UI::Label> name; // its text has a place for the car's
    engine::Handle<engine::CanvasGroup> flash;
    engine::Ref<engine::Template> part, sparks;

    void OnCreated() override;

private:
    struct Flight {
        engine::Handle<engine::Image> icon;
        engine::Vector2 from;
    };

    void LaunchParts();
    void Clear();
    engine::Routine FlyParts();
    engine::Routine Present(std::string carNameKey);
    engine::Vector2 CarOnScreen() const;

    std::vector<Flight> flights;
    engine::RunningRoutine flying, presenting;
};

} // namespace Lotmark::Garage
