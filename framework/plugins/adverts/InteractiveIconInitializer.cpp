#include "framework/plugins/adverts/InteractiveIconInitializer.h"

#include "framework/core/Core.h"
#include "framework/plugins/interfaces/IAds.h"

namespace Nembrio::Advertisements {

DESCRIBE(InteractiveIconInitializer) {
    c.Base<engine::Component>();
}

void InteractiveIconInitializer::OnCreated() {
    Core::Plugins()->Ads().InteractiveIcons().InitializeCoreUIInteractiveIcon(Object());
}

} // namespace Nembrio::Advertisements
