#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace Lotmark::Weather {

// Shows the time of day on the slider beside it, from 0 to 100, in the sun's colour.
class DayNightDebugClock final : public engine::Component {
    DESCRIBED(DayNightDebugClock)

public:
    engine::Handle<engine::Image> fillArea; // without one, the first image below

    void Show(float timeOfDay, const engine::Color& sunColor);

    void OnCreated() override;

private:
    void SetUp();
};

} // namespace Lotmark::Weather
