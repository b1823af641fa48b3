#pragma once

#include "engine/base/Event.h"

#include <vector>

namespace partners {

// The client library of a firm that finds out which advert brought a player, and counts what he does.
class Attribution {
public:
    using Values = std::vector<std::pair<std::string, std::string>>;

    virtual ~Attribution() = default;
    static Attribution& StandIn();

    virtual void Initialize(std::string developerKey) = 0;
    virtual void AnonymizeUser(bool isAnonymous) = 0;
    virtual void SetCustomerUserId(std::string id) = 0;
    virtual void Start() = 0; // from now on events are sent
    virtual void StartAdRevenue() = 0;

    virtual void SendEvent(std::string name, Values values) = 0;
    virtual void ValidateAndSendPurchase(std::string publicKey, std::string signature,
                                         std::string purchaseData, std::string price, std::string currency,
                                         Values more) = 0;
    virtual void SendAdRevenue(std::string monetizationNetwork, std::string mediationNetwork, double revenue,
                               std::string currency, Values more) = 0;

    virtual std::string DeviceId() = 0; // the library's own
    virtual std::string Version() = 0;

    engine::Event<const std::string&> conversionDataReceived;  // a JSON object
    engine::Event<const std::string&> receiptValidated;        // the result
    engine::Event<const std::string&> receiptValidationFailed; // why
};

} // namespace partners
