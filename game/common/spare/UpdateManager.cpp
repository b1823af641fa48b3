/*
 * Passes its own frame on to the registered scripts, in order of registration, and skips empty
 * handles.
 */
#include "game/common/spare/UpdateManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UpdateManager) {
    c.Base<Component>();
}

void UpdateManager::OnFrame() {
    for (std::size_t i = 0; i < managed.size(); ++i) { // one may register another
        if (managed[i]) managed[i]->ManagedUpdate();
    }
}

} // namespace Lotmark
