#pragma once

#include "engine/scene/Component.h"

// Components that do nothing but mark their object.
namespace Kordyn {

class CarDebug : public engine::Component {
    DESCRIBED(CarDebug)
};

class StartGame : public engine::Component {
    DESCRIBED(StartGame)
};

} // namespace Kordyn
