#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// The adapter of one partner: a component on an object of its own below the platform manager. What else it
// can do it says by the contracts of Contracts.h, which callers ask for with
// `engine::As<IAdsProvider>(provider)`, never by its class.
class IProvider : public engine::Component {
    DESCRIBED(IProvider)

public:
    // Raised just before the adapter sends the player out of the game, so that his return is not taken for a
    // new visit.
    engine::Event<> FalseBackFromBackgroundEvent;

    bool isProviderEnable = true; // false once it is excluded from adverts
    std::string pluginVersion;    // of the partner's library, for testers

    // Our own promotion of other games, which reports and rests by other rules.
    virtual bool IsCrossPromotion() const { return false; }

    // Called once. The ids are the values of the keys that the provider's record names, in their order.
    virtual void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) = 0;

protected:
    void PlaceBelow(engine::Handle<engine::SceneObject> parent); // none: it stays where it is
};

} // namespace PM
