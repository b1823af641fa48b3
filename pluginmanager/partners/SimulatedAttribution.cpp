/*
 * Answers like an attribution service without asking one: calls are noted, and results come back
 * as events raised through Later rather than inside the call. What the events say is decided by
 * the settings and by acceptsReceipts.
 */
#include "pluginmanager/partners/SimulatedAttribution.h"

#include "engine/device/Device.h"
#include "engine/device/Machine.h"

namespace partners {

using namespace engine;

Attribution& Attribution::StandIn() {
    return SimulatedAttribution::Get();
}

SimulatedAttribution& SimulatedAttribution::Get() {
    static SimulatedAttribution& attribution = *new SimulatedAttribution;
    return attribution;
}

void SimulatedAttribution::Initialize(std::string developerKey) {
    Note("Initialize", developerKey);
    JsonValue data = settings["conversionData"];
    // Without conversion data in the settings no event follows at all.
    if (data.IsNone()) return;
    Later(0, [this, text = data.Write()] { conversionDataReceived.Raise(text); });
}

void SimulatedAttribution::ValidateAndSendPurchase(std::string publicKey, std::string signature,
                                                   std::string purchaseData, std::string price,
                                                   std::string currency, Values more) {
    Note("ValidateAndSendPurchase", publicKey, signature, purchaseData, price, currency, more);
    // acceptsReceipts is read when the answer is due, so a change made after the call still
    // decides it. The receipt itself is not looked at.
    Later(0, [this] {
        if (acceptsReceipts)
            receiptValidated.Raise("{\"validated\":true}");
        else
            receiptValidationFailed.Raise("the receipt is not valid");
    });
}

void SimulatedAttribution::SendAdRevenue(std::string monetizationNetwork, std::string mediationNetwork,
                                         double revenue, std::string currency, Values more) {
    Note("SendAdRevenue", monetizationNetwork, mediationNetwork, revenue, currency, more);
}

std::string SimulatedAttribution::DeviceId() {
    return "simulated-" + Device::Get<Machine>().InstallationId();
}

} // namespace partners
