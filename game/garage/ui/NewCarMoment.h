#pragma once

#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Template;
} // namespace engine
namespace Nembrio::UI {
class Label;
}
namespace Lotmark {
class IconFlights;
} // namespace Lotmark

namespace Lotmark::Garage {

// Two seconds for a car that the player has just made: its parts fly into it, and it turns once on its plate
// with flashing lamps and sparks, below its name. An upgrade gets only the parts.
class NewCarMoment final : public engine::Component {
    DESCRIBED(NewCarMoment)

public:
    engine::Handle<engine::SceneObject> banner;
    engine::Handle<Nembrio::UI::Label> name; // its text has a place for the car's
    engine::Handle<engine::CanvasGroup> flash;
    engine::Handle<IconFlights> flights;
    engine::Ref<engine::Template> sparks;

    void OnCreated() override;

private:
    void LaunchParts();
    void Clear();
    engine::Routine Present(std::string carNameKey);
    engine::Vector2 CarOnScreen() const;

    engine::RunningRoutine presenting;
};

} // namespace Lotmark::Garage
