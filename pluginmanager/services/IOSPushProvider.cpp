/*
 * Creates the scene object that receives notifications and relays its three events through the
 * provider's own events, so listeners need to know only the provider.
 */
#include "pluginmanager/services/IOSPushProvider.h"

#include "engine/base/PassOn.h"
#include "engine/scene/Scene.h"

namespace PM {

using namespace engine;

DESCRIBE(IOSPushProvider) {
    c.Base<IProvider>();
}

void IOSPushProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    // Made in the active scene first and moved afterwards; without a parent it stays where it was
    // created.
    Handle<SceneObject> receiver = scenes.Active()->Create("PushNotificationsIOS");
    receiver->Add<PushNotificationsIOS>();
    if (parent) receiver->SetParent(parent, false);
    PlaceBelow(parent);
    PassOn(PushNotificationsIOS::ReceivePushEvent, this, ReceivePushEvent);
    PassOn(PushNotificationsIOS::ReceivePushWithParamsEvent, this, ReceivePushWithParamsEvent);
    PassOn(PushNotificationsIOS::ReceivedLocalNotifEvent, this, ReceivedLocalNotifEvent);
}

} // namespace PM
