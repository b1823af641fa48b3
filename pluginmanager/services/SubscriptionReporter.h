#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Tells the publisher's server of each subscription, encrypted. Without an address nothing is sent.
class SubscriptionReporter : public engine::Component {
    DESCRIBED(SubscriptionReporter)

public:
    // The transaction proves the payment; the name is the store's for what was bought.
    void TrackSubscription(const std::string& transactionId, const std::string& price,
                           const std::string& name, const std::string& currency);

    static std::string GenerateSalt(); // 16 small letters
    // As Base64. Throws when the configured key doesn't have its 16 letters.
    static std::string EncryptAES(const std::string& plainText, const std::string& salt);

private:
    static void Upload(const std::string& report);
};

} // namespace PM
