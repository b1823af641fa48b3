/*
 * Turns the debug tools on in two steps: once the core has started, each host update passes input
 * to the debug window and the tester GUI.
 */
#include "tools/debug/window/DebugMode.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/util/DebugSwitches.h"
#include "tools/debug/tester/Console.h"
#include "tools/debug/tester/TesterGUI.h"
#include "tools/debug/window/UIDebugWindow.h"

namespace Lotmark::Performance {

using namespace engine;

void DebugMode::SwitchOn() {
    DebugSwitches::isDebugRun = true;
    // The host is asked for only after a successful start.
    starting = Core::InitializationSucceeded.Add([] {
        polling = Core::TarselHost()->Update.Add([] {
            UIDebugWindow::GetInput();
            PM::Testing::TesterGUI::GetInput();
            DebugSwitches::areToolsShown = PM::Testing::Console::IsThere();
        });
    });
}

} // namespace Lotmark::Performance
