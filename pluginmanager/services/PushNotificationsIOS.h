#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Takes what the system tells of notifications from a server: it calls these methods by their names.
class PushNotificationsIOS : public engine::Component {
    DESCRIBED(PushNotificationsIOS)

public:
    inline static engine::Event<const std::string&> OnRegisteredForPushNotificationsEvent; // with the token

    static const std::string& PushToken() { return pushToken; } // empty until the machine is registered

    void onRegisteredForPushNotifications(const std::string& token);

private:
    inline static std::string pushToken;
};

} // namespace PM
