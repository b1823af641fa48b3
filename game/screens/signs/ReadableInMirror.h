#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Turns what is written on its object and below round while the picture is mirrored, so that it reads the
// right way there too.
class ReadableInMirror final : public engine::Component {
    DESCRIBED(ReadableInMirror)

public:
    void OnEnabled() override;
    void OnDisabled() override { following.End(); }

private:
    void Follow(const bool& isMirrored);

    engine::Subscription following;
};

} // namespace Lotmark
