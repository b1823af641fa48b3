#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Template;
} // namespace engine

namespace Lotmark {

// Copies of icons that fly over a window, from where they stand to where they are wanted.
class IconFlights final : public engine::Component {
    DESCRIBED(IconFlights)

public:
    static constexpr float seconds = 0.55f;

    engine::Ref<engine::Template> icon;
    float heightAtStart = 120, heightAtEnd = 46; // units of the canvas

    void Launch(const engine::Image& from, engine::Vector2 goal); // seen from the middle of this object
    void Clear();

    void OnDisabled() override { Clear(); }

private:
    engine::Routine Fly(engine::Handle<engine::Image> copy, engine::Vector2 goal);

    std::vector<engine::Handle<engine::Image>> flying;
};

} // namespace Lotmark
