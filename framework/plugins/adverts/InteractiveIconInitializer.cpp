#include "framework/plugins/adverts/InteractiveIconInitializer.h"

#include "framework/core/Core.h"
#include "framework/plugins/interfaces/IAds.h"

namespace Nembrio::Advertisements {

DESCRIBE(InteractiveIconInitializer) {
    c.Base<engine::Component>();
}

void InteractiveIconInitializer::OnCreated() {
    if (!Core::Plugins()) return; // a designer looks at the window alone
    Core::Plugins()->Ads().InteractiveIcons().InitializeCoreUIInteractiveIcon(Object());
}

} // namespace Nembrio::Advertisements
