#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// The named spots of a town, which are its children: "Bakery", "Bakery.bay2", "Cross".
class Places : public engine::Component {
    DESCRIBED(Places)

public:
    // The spot of that name in a town that is loaded, or none. It looks along the spot's heading.
    static engine::Handle<engine::SceneObject> Find(std::string_view name);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    inline static std::vector<engine::Handle<Places>> enabled;
    std::map<std::string, engine::Handle<engine::SceneObject>, std::less<>> spots;
};

} // namespace Lotmark
