#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Keeps what lies below it above the advert strips at the lower edge of the screen. Strips come and go in
// turns: so that no button moves under the pointer, the room stays free from the first one that is wanted.
class AboveStrip final : public engine::Component {
    DESCRIBED(AboveStrip)

public:
    void OnLateFrame() override;

private:
    inline static bool isRoomKept = false; // a strip was wanted in this run
};

} // namespace Lotmark
