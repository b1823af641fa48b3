#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {
class PlayerTransparency;
}
namespace Lotmark::Customization {
class CarCustomizer;
class CarSettings;
} // namespace Lotmark::Customization

namespace Lotmark::Multiplayer {

// Keeps the ghost of a car in the car's paint.
class CarSettingsObserver final : public engine::Component {
    DESCRIBED(CarSettingsObserver)

public:
    engine::Handle<Customization::CarCustomizer> customizer;   // none: the one below its object
    engine::Handle<PlayerTransparency> transparencyController; // none: the one on it

    void OnCreated() override;

private:
    void OnPaintUpdated(const Customization::CarSettings& settings);
};

} // namespace Lotmark::Multiplayer
