/*
 * Writes an offer's cost on its label, and does nothing where there is no label.
 */
#include "game/progression/crates/DropLootCratesButton.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DropLootCratesButton) {
    c.Base<Component>().FIELD(costLabel).FIELD(cost);
}

void DropLootCratesButton::FillContent() {
    if (costLabel) costLabel->SetContent(cost);
}

} // namespace Lotmark
