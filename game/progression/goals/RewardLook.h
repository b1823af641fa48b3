#pragma once

#include "engine/base/Color.h"
#include "engine/base/Ref.h"
#include "engine/render/Sprite.h"

namespace engine {
class Image;
}

namespace Lotmark {

// The picture and the colour of a currency, of a part, or of a part that is still to be drawn.
struct RewardLook {
    engine::Ref<engine::Sprite> sprite;
    engine::Color color = engine::Color::White(); // of the amount; the pictures have colours of their own

    static RewardLook Of(const std::string& itemID); // a plain one where none is configured

    void ShowIn(engine::Image& image) const;
};

} // namespace Lotmark
