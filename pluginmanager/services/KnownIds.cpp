/*
 * Collects the ids that partners may see, as far as the player's consents allow. Ask answers later
 * with the advertising and installation ids, while OfAttribution answers at once under a different
 * consent.
 */
#include "pluginmanager/services/KnownIds.h"

#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "framework/core/Core.h"
#include "framework/plugins/advertisingid/IAdvertisingIdService.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/partners/Attribution.h"

namespace PM {

using namespace engine;
using Nembrio::AdvertisingId::AdvertisingIdInfo;
using Nembrio::AdvertisingId::IAdvertisingIdService;

Answer<KnownIds> KnownIds::Ask() {
    auto service = Core::GetService<IAdvertisingIdService>();
    bool mayKnow = service && Consents::Has(Nembrio::Privacy::ConsentType::AdvertisingIdentifier);
    // Without the service or the consent the answer is there at once, with both ids empty.
    if (!mayKnow) return Answer<KnownIds>::Given();
    Answer<KnownIds> known;
    service->GetAdvertisingIdInfoAsync().Then([known](const Answer<AdvertisingIdInfo>& info) {
        KnownIds ids;
        // Both ids are filled together or not at all: an error message or an empty advertising id
        // also withholds the installation id.
        if (info.Succeeded() && info.Value().ErrorMessage.empty() && !info.Value().Id.empty())
            ids = {info.Value().Id, Device::Get<Machine>().InstallationId()};
        known.Give(std::move(ids));
    });
    return known;
}

std::string KnownIds::OfAttribution() {
    bool mayTell = Consents::Has(Nembrio::Privacy::ConsentType::Analytics);
    return mayTell ? Device::Get<partners::Attribution>().DeviceId() : "";
}

} // namespace PM
