/*
 * Formats the time once, two digits a part, and then returns the kept text.
 */
#include "game/ui/spare/DateTime.h"

#include "engine/base/Format.h"

namespace Lotmark {

using namespace engine;

const std::string& DateTime::ToString() {
    if (text.empty())
        text = Format("{0:D2}:{1:D2}:{2:D2}", std::max(hour, 0), std::max(minute, 0), std::max(second, 0));
    return text;
}

} // namespace Lotmark
