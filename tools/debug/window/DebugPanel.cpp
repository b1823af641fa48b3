/*
 * Opens a panel afresh: its routines stop and its old rows go before Build adds new ones.
 */
#include "tools/debug/window/DebugPanel.h"

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(DebugPanel) {
    c.Base<Component>().FIELD(id).FIELD(isCheat);
}

void DebugPanel::Open() {
    StopRoutines();
    Form form(&Object());
    form.Clear();
    Object().SetActive(true);
    Build(form);
}

} // namespace Lotmark::Performance
