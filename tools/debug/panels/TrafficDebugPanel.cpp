/*
 * Offers testers a switch for the global debug drawing flag and a button that passes the clearing
 * of obstacles on to the UIObstaclesPanel component, which must be present.
 */
#include "tools/debug/panels/TrafficDebugPanel.h"

#include "engine/render/DebugDraw.h"
#include "tools/debug/panels/UIObstaclesPanel.h"

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(TrafficDebugPanel) {
    c.Base<DebugPanel>();
}

void TrafficDebugPanel::Build(const Form& form) {
    form.Switch("Draw debug lines", DebugDraw::isOn, [](bool isOn) { DebugDraw::isOn = isOn; });
    form.Button("Remove physical obstacles", [this] { Get<UIObstaclesPanel>()->RemovePhysicalObstacles(); });
}

} // namespace Lotmark::Performance
