#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// An object that is hidden or shown for a while and then put back as it was.
struct SmartHideableObject {
    engine::Handle<engine::SceneObject> object;
    std::optional<bool> previousState;

    void Hide() { Switch(false); }
    void Show() { Switch(true); }
    void Restore() const;

private:
    void Switch(bool active);
};

} // namespace Lotmark
