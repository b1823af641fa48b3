/*
 * Registers small components that mark or label objects for other code, and lets
 * ToggleMaterialProperty receive its panel and key at run time.
 */
#include "game/ui/controls/ControlMarks.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TabButton) {
    c.Base<Component>();
}
DESCRIBE(TabsPanel) {
    c.Base<Component>();
}
DESCRIBE(ToggleMaterialProperty) {
    c.Base<Component>().FIELD(propertyKey).FIELD(button).FIELD(renderingDebugPanel);
}
DESCRIBE(UIGarageIDParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(key);
}

void ToggleMaterialProperty::Init(Handle<Component> panel, std::string key) {
    // The button is not set here; it has to come from its own field.
    renderingDebugPanel = panel;
    propertyKey = std::move(key);
}

} // namespace Lotmark
