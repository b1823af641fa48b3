#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class RectTransform;
}
namespace Nembrio::UI {
class Label;
}
namespace Lotmark {
class ScrollRectSnap;
}

namespace Lotmark::Garage {

// Says which vehicle its object stands for.
class GarageObjectID : public engine::Component {
    DESCRIBED(GarageObjectID)

public:
    std::string garageObjectType;
};

// The same for a card that can bring the carousel above it to its page.
class GarageCarID final : public GarageObjectID {
    DESCRIBED(GarageCarID)

public:
    int index = 0;

    void SetElement();
};

// Keeps a carousel of cars and the garage on the same car.
class RefreshCurrentGarageObjectOnList final : public engine::Component {
    DESCRIBED(RefreshCurrentGarageObjectOnList)

public:
    engine::Handle<ScrollRectSnap> scrollRectSnap; // none: the one on its object

    void OnStarted() override;

private:
    void HandleSnap(engine::Handle<engine::RectTransform> element);
    void GoToCurrentObject();
};

// Shows after each purchase whether a vehicle is still locked.
class CounterForSpecifiedGarageObject final : public engine::Component {
    DESCRIBED(CounterForSpecifiedGarageObject)

public:
    engine::Handle<engine::SceneObject> stateUnlocked;
    engine::Handle<engine::SceneObject> stateLocked;
    engine::Handle<Nembrio::UI::Label> label; // may be none
    std::string garageObjectType;             // empty: that of the GarageObjectID on or above it

    void OnStarted() override;

private:
    void Refresh();

    std::string iap; // its store item
};

} // namespace Lotmark::Garage
