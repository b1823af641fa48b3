#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Tells who drives in with an empty hook what he has left behind, and who drives away from it.
class TowReminder final : public engine::Component {
    DESCRIBED(TowReminder)

public:
    std::string text = "course.bringCar"; // a key
    float reach = 0;                      // metres; on the car, also tells who is further ahead of it

    static bool IsHookEmpty(); // on the player's vehicle, if it has one

    void OnFrame() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;

private:
    float distance = 0;   // metres in the last frame
    float leavingFor = 0; // seconds
};

} // namespace Lotmark
