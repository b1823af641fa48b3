#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark::Garage {

// A dot for each car of the hall, that of the current one lit.
class CarPageBar final : public engine::Component {
    DESCRIBED(CarPageBar)

public:
    engine::Handle<engine::SceneObject> focusDot; // below the parent
    engine::Handle<engine::SceneObject> dotsParent;

    void Show();
    void Hide();
    void Init();
    void SetFocusedIndex();

private:
    engine::Subscription following;
};

} // namespace Lotmark::Garage
