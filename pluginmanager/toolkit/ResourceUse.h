#pragma once

#include "engine/base/Event.h"
#include "engine/render/Texture.h"

namespace PM {

// One place that shows a picture of the resource manager: asks for it, answers once, and gives it back at its
// end.
class ResourceUse {
public:
    // None when it can't be had.
    using Answer = std::function<void(const engine::Ref<engine::Texture>& picture)>;

    ResourceUse() = default;
    ResourceUse(const ResourceUse&) = delete;
    ~ResourceUse() { Release(); }

    // Lets go of the one before. The answer may come inside the call. One that waits its turn comes after
    // what others asked for before.
    void Load(std::string tag, Answer answer, bool waitsItsTurn = false);
    void Release(); // also while it loads; then no answer comes

    const std::string& Tag() const { return tag; }                          // empty when it asks for nothing
    const engine::Ref<engine::Texture>& Picture() const { return picture; } // none until it is there

private:
    void Finish(const engine::Ref<engine::Texture>& found);

    std::string tag;
    engine::Ref<engine::Texture> picture;
    Answer answer;
    engine::Subscription loaded, failed;
};

} // namespace PM
