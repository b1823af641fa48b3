/*
 * Listens for the network's load failures from its creation on, and asks for adverts to be cached
 * at each enabling. The cause of a failure goes into a toast.
 */
#include "pluginmanager/ads/AdBuddizListener.h"

#include "engine/device/Device.h"
#include "pluginmanager/partners/AdBuddiz.h"

namespace PM {

using namespace engine;

DESCRIBE(AdBuddizListener) {
    c.Base<Component>();
}

void AdBuddizListener::OnCreated() {
    Device::Get<partners::AdBuddiz>().loadFailed.Add(this, &AdBuddizListener::FailToLoadAd);
}

void AdBuddizListener::OnEnabled() {
    Device::Get<partners::AdBuddiz>().CacheAds();
}

void AdBuddizListener::FailToLoadAd(const std::string& cause) {
    Device::Get<partners::AdBuddiz>().ShowToast(cause);
}

} // namespace PM
