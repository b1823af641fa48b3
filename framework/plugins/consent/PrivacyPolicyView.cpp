/*
 * Shows the device's privacy notice and answers with granted states once it is accepted. Show
 * turns down a call while its previous answer is still open, works out the granted states in
 * advance and hands the device the notice that ConfiguredNotice builds. Acceptance delivers those
 * states, and a failure delivers its reason instead.
 */
#include "framework/plugins/consent/PrivacyPolicyView.h"

#include "engine/device/Device.h"
#include "engine/device/Dialogs.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/metadata/IApplicationMetadataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/plugins/consent/PrivacyPolicyViewConfigNode.h"

namespace Nembrio::Privacy {

using namespace engine;

DESCRIBE(PrivacyPolicyView) {
    c.Base<Described, IConsentView>();
}

namespace {

// Takes the wording from the configuration node and the link addresses from the application's
// metadata service.
PrivacyNotice ConfiguredNotice() {
    using Node = PrivacyPolicyViewConfigNode;
    Ref<Node> node = Core::Config()->GetDeserializedPropertyTree<Node>(Node::ConfigKey);
    if (node->useLocalizationModule && !Core::Localization())
        Log::Error(
            "There is no Localization module in the project. Check your Privacy Policy View Config Node.");
    // When translation is asked for but there is no Localization module, the plain texts are used
    // after the error is logged, so the notice still has its wording.
    bool isTranslated = node->useLocalizationModule && Core::Localization();
    auto text = [&](const std::string& key, const std::string& plain) {
        return isTranslated ? Core::Localization()->GetString(key) : plain;
    };

    PrivacyNotice notice;
    notice.title = text(node->popupTitleKey, node->popupTitleText);
    notice.text = text(node->popupContentKey, node->popupContentText);
    // The captions stand in the same order as the addresses below, terms first and privacy policy
    // second. Change both lists together.
    notice.linkCaptions = {text(node->termsOfServiceButtonLabelKey, node->termsOfServiceButtonLabelText),
                           text(node->privacyPolicyButtonLabelKey, node->privacyPolicyButtonLabelText)};
    auto metadata = Core::GetService<Metadata::IApplicationMetadataService>();
    notice.linkAddresses = {metadata->GetTermsOfServiceUrl(), metadata->GetPrivacyPolicyUrl()};
    notice.accept = text(node->acknowledgeButtonLabelKey, node->acknowledgeButtonLabelText);
    notice.leaving = text(node->cancelMessageKey, node->cancelMessageText);
    notice.stopsGameTime = node->pauseOrvaneWhenDisplayingPopup;
    return notice;
}

} // namespace

Answer<ConsentViewResult> PrivacyPolicyView::Show(const ConsentStates& states) {
    // Empty until the first call. The check covers this view object alone, as the answer is its
    // own member.
    if (latest && !latest->IsDone())
        return Answer<ConsentViewResult>::Given(
            ConsentViewResult("Can't show multiple consent screens at once"));

    // Unknown, Denied and Granted become Granted, Denied and Granted: an earlier refusal outlives
    // the notice. The result is held by the callback and reaches the caller only on acceptance.
    ConsentStates granted = states;
    for (ConsentState& state : granted) {
        if (state.ConsentStatus != ConsentStatus::Denied) state.ConsentStatus = ConsentStatus::Granted;
    }
    Answer<ConsentViewResult> answer;
    Device::Get<Dialogs>().Notice(ConfiguredNotice()).Then([answer, granted](const Answer<>& accepted) {
        answer.Give(accepted.Succeeded() ? ConsentViewResult(granted) : ConsentViewResult(accepted.Reason()));
    });
    // Kept so that the next call can tell whether this notice is still open.
    latest = answer;
    return answer;
}

} // namespace Nembrio::Privacy
