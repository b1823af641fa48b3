#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// The town stays loaded while the player is in a garage. This switches a part of it off when he leaves the
// streets, and on with his next car.
class WhileDriving final : public engine::Component {
    DESCRIBED(WhileDriving)

public:
    engine::Handle<engine::SceneObject> target; // not the component's own object

    void OnCreated() override;

private:
    void Show();
    void Hide();
};

} // namespace Lotmark
