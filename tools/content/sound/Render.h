#pragma once

#include "engine/base/Xml.h"
#include "tools/content/sound/Stage.h"

namespace soundmaker {

// The samples of one element of a source with everything below it. Its loudest sample is brought to 1, then
// come what every element has: `level` (a curve), `decay` (seconds to fall by 60 dB), `at` (seconds until it
// starts), `pan` (-1 left to 1 right) and `seed`.
Samples Render(const engine::XmlNode& element, const Stage& stage);

// The sum of all elements below this one.
Samples RenderChildren(const engine::XmlNode& element, const Stage& stage);

} // namespace soundmaker
