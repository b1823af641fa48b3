#pragma once

#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"

namespace PM {

// Makes its object an element of a SlideListPMGUI, which it measures when it is added.
class ListElementPMGUI : public engine::Component {
    DESCRIBED(ListElementPMGUI)

public:
    engine::Vector2 Size() const { return size; } // in its own units

    void OnCreated() override;

private:
    engine::Vector2 size;
};

} // namespace PM
