#include "game/common/properties/SharedProperties.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/config/MiscConfigNode.h"

namespace Lotmark::SharedProperties {

using namespace engine;
using Nembrio::SmartProperty;

Ref<SmartProperty<bool>> UsesMph() {
    return Core::Data()->GetProperty<bool>(MiscConfigNode::mphPropertyKey, false);
}

} // namespace Lotmark::SharedProperties
