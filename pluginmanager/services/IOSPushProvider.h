#pragma once

#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/services/PushNotificationsIOS.h"

namespace PM {

// Makes the object that hears of notifications, and passes on what it tells.
class IOSPushProvider : public IProvider {
    DESCRIBED(IOSPushProvider)

public:
    PushNotificationsIOS::PushNotificationsDouble ReceivePushEvent;
    PushNotificationsIOS::PushNotificationsParams ReceivePushWithParamsEvent;
    PushNotificationsIOS::PushNotificationsUseInfo ReceivedLocalNotifEvent;

    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
};

} // namespace PM
