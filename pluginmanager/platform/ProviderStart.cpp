#include "pluginmanager/platform/ProviderStart.h"

namespace PM {

using namespace engine;

DESCRIBE(ProviderStart) {
    c.Base<Component>();
}

Handle<IProvider> ProviderStart::InitProvider(const std::string&, const PMProvider&) {
    return nullptr;
}

void ProviderStart::TryManualInitProvider(const std::string&) {}

void ProviderStart::InitCrossPromoMechanism() {}

} // namespace PM
