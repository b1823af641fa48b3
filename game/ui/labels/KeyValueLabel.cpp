/*
 * Finds the two labels of a row at creation, unless they were assigned, and writes raw texts into
 * them.
 */
#include "game/ui/labels/KeyValueLabel.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(KeyValueLabel) {
    c.Base<Component>().FIELD(keyLabel).FIELD(valueLabel).FIELD(icon).FIELD(key);
}

void KeyValueLabel::OnCreated() {
    // An assigned valueLabel settles it; a keyLabel assigned alone is replaced by the search.
    if (valueLabel) return;
    auto labels = Object().GetAllBelow<Nembrio::UI::Label>(true);
    if (labels.size() < 2) return;
    keyLabel = labels[0];
    valueLabel = labels[1];
}

// Both labels must be set by now, as neither is checked.
void KeyValueLabel::SetLabels(std::string_view keyText, std::string_view valueText) {
    keyLabel->SetTextDirectly(keyText);
    valueLabel->SetTextDirectly(valueText);
}

} // namespace Lotmark
