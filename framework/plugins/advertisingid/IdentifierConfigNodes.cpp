// Settings that only an editor would read. The game accepts them, and takes the id from the device.

#include "engine/base/Guid.h"
#include "framework/core/config/ConfigNode.h"
#include "framework/plugins/advertisingid/IAdvertisementsService.h"
#include "framework/plugins/consent/Consent.h"

namespace Nembrio::AdvertisingId {

// What the identifier service would answer in an editor.
class AdvertisingIdConfigNode : public Config::ConfigNode {
    DESCRIBED(AdvertisingIdConfigNode)

public:
    std::string Key() const override { return "advertising_id"; }

    bool maskAdvertisingIdConsentValueWhenNotRequired = true;
    Privacy::ConsentStatus editorAdvertisingIdConsentStatus = Privacy::ConsentStatus::Granted;
    std::string editorAdvertisingId = engine::NewGuid().Text();
};
DESCRIBE(AdvertisingIdConfigNode) {
    c.Base<Config::ConfigNode>().FIELD(maskAdvertisingIdConsentValueWhenNotRequired);
    c.FIELD(editorAdvertisingIdConsentStatus).FIELD(editorAdvertisingId);
}

} // namespace Nembrio::AdvertisingId

namespace Nembrio::Advertisements {

// What the advertisements service would answer in an editor.
class AdvertisementsConfigNode : public Config::ConfigNode {
    DESCRIBED(AdvertisementsConfigNode)

public:
    std::string Key() const override { return "ads"; }

    AdvertisingIdentifierStatus editorAdvertisementIdentifierStatus{engine::NewGuid().Text(), "", true};
};
DESCRIBE(AdvertisingIdentifierStatus) {
    c.FIELD(advertisingIdentifier).FIELD(errorMessage).FIELD(isSupported);
}
DESCRIBE(AdvertisementsConfigNode) {
    c.Base<Config::ConfigNode>().FIELD(editorAdvertisementIdentifierStatus);
}

} // namespace Nembrio::Advertisements
