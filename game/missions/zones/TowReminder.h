#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Tells who drives in with an empty hook what he has left behind.
class TowReminder final : public engine::Component {
    DESCRIBED(TowReminder)

public:
    std::string text = "course.bringCar"; // a key

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
};

} // namespace Lotmark
