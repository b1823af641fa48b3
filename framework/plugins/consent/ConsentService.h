#pragma once

#include "engine/scene/Routine.h"
#include "framework/core/services/CoreService.h"
#include "framework/plugins/consent/ConsentConfigNode.h"
#include "framework/plugins/consent/ConsentStatusController.h"
#include "framework/plugins/consent/IConsentService.h"
#include "framework/plugins/consent/IConsentView.h"

namespace Nembrio::Privacy {

// Asks through the views that the configuration names. Without its node, every status is Unknown and every
// question fails.
class ConsentService : public CoreService, public IConsentService {
    DESCRIBED(ConsentService)

public:
    ConsentStatus GetConsentStatus(ConsentType singleType) const override;
    void SetConsentStatus(ConsentType types, ConsentStatus status) override;
    engine::Answer<ConsentViewResult> AskForConsentAsync(ConsentType types) override;
    engine::Answer<ConsentViewResult> OpenConsentManagementAsync() override;

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using Result = engine::Answer<ConsentViewResult>;

    // A class of view with all the types that it asks for.
    struct ConsentViewInfo {
        const engine::Class* consentViewType = nullptr;
        ConsentType consentType = ConsentType::None;
    };

    void CreateViewsInfos(const ConsentConfigNode& config);
    engine::Routine AskForConsentAutomatically(ConsentType automaticTypes);
    engine::Routine Ask(ConsentType types, Result result);
    engine::Routine Manage(Result result);
    engine::Ref<IConsentView> CreateView(const ConsentViewInfo& info, ConsentType askedTypes) const;

    ConsentStates StatesOf(ConsentType types) const;
    void ApplyConsentStatusChange(const ConsentStates& previous, const ConsentStates& states);

    engine::Ref<ConsentStatusController> controller;
    engine::Subscription identifierChanges;
    std::vector<ConsentViewInfo> views; // in the order in which they are shown
    ConsentType supportedConsentTypes = ConsentType::None;
    const engine::Class* managementView = nullptr;
};

} // namespace Nembrio::Privacy
