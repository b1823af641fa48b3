/*
 * Implements the Attribution interface so that calls leave a note and reach no outside service.
 * The short ones do this right here; those that raise events or need the device are defined in the
 * source file.
 */
#pragma once

#include "pluginmanager/partners/Attribution.h"
#include "pluginmanager/partners/SimulatedPartner.h"

namespace partners {

// Notes what it is told, and finds the same advert behind every install.
class SimulatedAttribution : public Attribution, public SimulatedPartner {
public:
    static SimulatedAttribution& Get();

    void Initialize(std::string developerKey) override;
    void AnonymizeUser(bool isAnonymous) override { Note("AnonymizeUser", isAnonymous); }
    void SetCustomerUserId(std::string id) override { Note("SetCustomerUserId", id); }
    // Start only leaves a note; the conversion data is already raised after Initialize, whether or
    // not Start follows.
    void Start() override { Note("Start"); }
    void StartAdRevenue() override { Note("StartAdRevenue"); }

    void SendEvent(std::string event, Values values) override { Note("SendEvent", event, values); }
    void ValidateAndSendPurchase(std::string publicKey, std::string signature, std::string purchaseData,
                                 std::string price, std::string currency, Values more) override;
    void SendAdRevenue(std::string monetizationNetwork, std::string mediationNetwork, double revenue,
                       std::string currency, Values more) override;

    std::string DeviceId() override;
    std::string Version() override { return "1.0"; }

    // Set to false to have purchases answered by receiptValidationFailed.
    bool acceptsReceipts = true;

private:
    SimulatedAttribution() : SimulatedPartner("Attribution") {}
};

} // namespace partners
