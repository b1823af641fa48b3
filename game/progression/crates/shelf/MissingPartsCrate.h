#pragma once

#include "engine/scene/Component.h"
#include "game/progression/crates/OnceConnected.h"
#include "game/progression/crates/shelf/MissingPartsCratesHelper.h"

namespace Lotmark {

// A button that sells just the parts that the player lacks, and is gone while he lacks none:
// "Crates/MissingParts".
class MissingPartsCrate final : public engine::Component {
    DESCRIBED(MissingPartsCrate)

public:
    using Callback = engine::Delegate<void()>;

    engine::Handle<engine::SceneObject> button;
    std::string crateID;   // out of which they are seen to come
    bool isSocial = false; // chooses the popups, and up to which price a video will do

    // For the next upgrade of a car, or for crafting it. The callback hears when the parts are his.
    void SetCrate(const std::string& carId, Callback updateMethod, bool forceHide = false);
    void SetCrate(const Garage::CustomizePartInfo& part, Callback updateMethod, bool forceHide = false);

    void OnClick();

private:
    using Offer = MissingPartsCratesHelper::Offer;

    void SetOffer(Offer made, Callback updateMethod);
    void TryBuyForDiamonds(const Offer& shown);
    void WatchAddForMissingParts(const Offer& shown);
    void AddMissingParts(const Offer& shown);

    Offer offer;
    Callback OnMissingPartsAdded;
    OnceConnected onceConnected;
};

} // namespace Lotmark
