#pragma once

#include "engine/physics/RigidBody.h"
#include "framework/core/properties/SmartProperty.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::FirstDrive {

// Adds the way of its car to all that the player has ever driven.
class Odometer final : public engine::Component {
    DESCRIBED(Odometer)

public:
    static engine::Ref<Nembrio::SmartProperty<double>> Total(); // metres; saved
    static void Show(Nembrio::UI::Label& label);

    void OnCreated() override;
    void OnPhysicsStep() override;

private:
    engine::Handle<engine::RigidBody> body;
    engine::Ref<Nembrio::SmartProperty<double>> total;
};

} // namespace Lotmark::FirstDrive
