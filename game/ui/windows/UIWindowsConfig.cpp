#include "game/ui/windows/UIWindowsConfig.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIWindowConfiguration) {
    c.FIELD(key).FIELD(templateName).FIELD(state);
}
DESCRIBE(UIWindowsConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(ignoredStates).FIELD(allWindows);
}

} // namespace Lotmark
