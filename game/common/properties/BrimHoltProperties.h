#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/common/properties/PropertiesConfigNode.h"

namespace Lotmark {

// The catalogue of the player properties' definitions.
class BrimHoltProperties : public Catalogue<BrimHoltProperties, PropertiesConfigNode> {
    DESCRIBED(BrimHoltProperties)
};

} // namespace Lotmark
