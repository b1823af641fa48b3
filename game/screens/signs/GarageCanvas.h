#pragma once

#include "game/screens/signs/InGameCanvas.h"

namespace engine {
class Image;
}

namespace Lotmark {

namespace Garage {
class GarageInfo;
}

// The sign above the entrance of a garage or its dealer.
class GarageCanvas : public InGameCanvas {
    DESCRIBED(GarageCanvas)

public:
    engine::Handle<engine::Image> icon;

    void Initialize(const Garage::GarageInfo& info, bool isCarDealer);
};

} // namespace Lotmark
