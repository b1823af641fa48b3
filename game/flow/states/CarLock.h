#pragma once

#include "engine/base/Event.h"
#include "engine/reflect/Describe.h"

namespace Lotmark {

class CompoundVehicle;

// Keeps the player's car still for as long as anybody who has asked for that lives and has not let go.
class CarLock final : public engine::Described {
    DESCRIBED(CarLock)

public:
    using Holder = engine::Handle<engine::Described>;

    bool IsHeld() const { return !holders.empty(); }
    void Hold(Holder holder, engine::Handle<CompoundVehicle> vehicle);
    void Release(Holder holder);
    void ReleaseAll();

private:
    void Lock(engine::Handle<CompoundVehicle> vehicle);
    void DropDeadHolders();

    std::vector<Holder> holders;
    engine::Handle<CompoundVehicle> locked;
    engine::Subscription watching, following;
};

} // namespace Lotmark
