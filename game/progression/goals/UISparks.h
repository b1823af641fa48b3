#pragma once

#include "engine/base/Color.h"
#include "engine/render/Sprite.h"
#include "engine/ui/UiComponent.h"

namespace engine {
class Image;
}

namespace Lotmark {

// Sparks in a window. They drift upwards all over its rectangle, or burst once from its middle.
class UISparks final : public engine::UiComponent {
    DESCRIBED(UISparks)

public:
    engine::Ref<engine::Sprite> sprite;
    engine::Color color = engine::Color::White();
    int count = 24;
    float size = 24;    // units, of the largest
    float speed = 40;   // units per second, of the fastest
    float lifetime = 3; // seconds
    bool bursts = false;

    void Play();
    void Stop();

    void OnFrame() override;

private:
    struct Spark {
        engine::Handle<engine::Image> image;
        engine::Vector2 start = {}; // from the middle, in shares of the rectangle
        engine::Vector2 velocity = {};
        float age = 0; // 1 at its end
    };

    void Launch(Spark& spark);
    void Draw(const Spark& spark) const;

    std::vector<Spark> sparks;
    bool isPlaying = false;
};

} // namespace Lotmark
