#pragma once

#include "engine/render/Renderer.h"

namespace TrafficSystem {

// Gives each car of a pool a colour of its own. The paint is the first material of the body, so the lamps
// keep theirs.
class TrafficCarPaint : public engine::Component {
    DESCRIBED(TrafficCarPaint)

public:
    engine::Handle<engine::Renderer> body;
    std::vector<engine::Color> colors;
    engine::Handle<engine::SceneObject> livery; // the first car of its kind shows it, if there is one
    engine::Color liveryColor;

    void Choose(std::size_t numberInPool, bool isFirstOfItsKind);
};

} // namespace TrafficSystem
