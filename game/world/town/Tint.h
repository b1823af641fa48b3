#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Gives the painted faces of the models below it a colour. Equal models still share a draw call.
class Tint : public engine::Component {
    DESCRIBED(Tint)

public:
    engine::Color color = engine::Color::White();

    void OnCreated() override;
};

} // namespace Lotmark
