#pragma once

#include "engine/scene/Template.h"

namespace Lotmark {

// Puts a sign above each of its children, which are GarageTriggers, and removes those of unknown garages.
//
//     <GarageCanvasCreator garageCanvasTemplate="Signs/Garage"/>
class GarageCanvasCreator : public engine::Component {
    DESCRIBED(GarageCanvasCreator)

public:
    engine::Ref<engine::Template> garageCanvasTemplate;

    void OnStarted() override;
};

} // namespace Lotmark
