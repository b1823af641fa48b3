#pragma once

#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// What the system may report by a method's name to the object of the platform manager. Each raises the event
// of that meaning.
class SystemReports : public engine::Component {
    DESCRIBED(SystemReports)

public:
    engine::Event<> UpdatePopupFinnishedEvent; // the player has answered whether he wants the new version

    void onStartWithShortcutItem(const std::string& shortcutItem);
    void OnPopupCancelled();
    void OnNativePopupAction(int buttonIndex);
    void OnUpdatePopupFinnished() { UpdatePopupFinnishedEvent.Raise(); }

    void OnStoreIsOpen(const std::string& appId);
    void OnStoreFailToOpen(const std::string& appId);
    void OnStoreWasClosed(const std::string& appId);

    void OnRefreshRemoteConfigSuccess();
    void OnRefreshRemoteConfigFail();

    void OnFetchedItemsGC(const std::string& publicKeyUrl, const std::string& signature,
                          const std::string& salt, const std::string& timestamp, const std::string& error);

    void OnThumbnailReadyAtFilePath(const std::string& filePath);
    void OnThumbnailLoadError();
    void OnThumbnailLoadSuccess(engine::Handle<engine::Texture> thumbnail);
};

} // namespace PM
