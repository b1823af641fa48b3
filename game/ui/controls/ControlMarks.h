#pragma once

#include "framework/core/events/EventParameterComponent.h"
#include "framework/ui/controls/Button.h"

namespace Lotmark {

// Marks a button as a tab.
class TabButton final : public engine::Component {
    DESCRIBED(TabButton)
};

// Marks the object that holds tabs.
class TabsPanel final : public engine::Component {
    DESCRIBED(TabsPanel)
};

// Marks a button of the debug panel for rendering with the material property that it stands for.
class ToggleMaterialProperty final : public engine::Component {
    DESCRIBED(ToggleMaterialProperty)

public:
    std::string propertyKey;
    engine::Handle<Nembrio::UI::Button> button;
    engine::Handle<engine::Component> renderingDebugPanel;

    void Init(engine::Handle<engine::Component> panel, std::string key);
};

// Names a garage for the calls of a template.
class UIGarageIDParam final : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(UIGarageIDParam)

public:
    std::string key;
};

} // namespace Lotmark
