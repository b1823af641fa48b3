/*
 * Asks the player for consent through configured views, compares the answers with the statuses
 * held before and has the differences stored and announced. Initialize reads the configuration,
 * creates the controller that supplies the statuses, prepares the views and starts the automatic
 * question. Questions run as routines that fill a Result the caller already holds: Ask goes
 * through the fitting views one after another, Manage opens the single management view. Both end
 * in ApplyConsentStatusChange, which writes to the controller.
 */
#include "framework/plugins/consent/ConsentService.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/metadata/IApplicationMetadataService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio::Privacy {

using namespace engine;
using Utility::ReflectionUtility;

DESCRIBE(ConsentService) {
    c.Base<CoreService, IConsentService>();
    c.With(InitializeAfterServices{ClassOf<Metadata::IApplicationMetadataService>(),
                                   ClassOf<Data::IDataService>(),
                                   ClassOf<Localization::ILocalizationService>()});
}

namespace {

// Views are shown in the order of the first of these that each asks for.
constexpr std::array ConsentPriority = {ConsentType::PrivacyPolicy, ConsentType::Analytics,
                                        ConsentType::Profiling, ConsentType::Over16YearsOld,
                                        ConsentType::AdvertisingIdentifier};

// Analytics with Over16YearsOld gives 1, because Analytics comes first in ConsentPriority. None
// matches nothing and gives 5, the length of the array, which sorts last.
std::ptrdiff_t PriorityIndex(ConsentType types) {
    auto isAsked = [types](ConsentType type) { return Overlaps(types, type); };
    return std::ranges::find_if(ConsentPriority, isAsked) - ConsentPriority.begin();
}

const Class* FindViewClass(const std::string& name) {
    // An empty name means that no view is wanted, so it gives null without an error, unlike a name
    // that can't be used.
    if (name.empty()) return nullptr;
    const Class* type = ReflectionUtility::GetTypeIncludingFormerNames(name);
    // The class is checked here so that CreateView and Manage can later create an instance from
    // it.
    if (type && type->DerivesFrom<IConsentView>() && type->IsCreatable()) return type;
    Log::ErrorFormat("ConsentService consent view type '{0}' not found. Check 'ConsentConfigNode'.", name);
    return nullptr;
}

ConsentType AutomaticTypes(const ConsentConfigNode& config) {
    ConsentType types = ConsentType::None;
    for (const ConsentTypeViewConfiguration& entry : config.consentTypeViewConfigurations) {
        // An entry without a view adds nothing to supportedConsentTypes, and a single unsupported
        // type makes AskForConsentAsync refuse the whole question.
        if (entry.askForConsentAutomatically && !entry.consentViewTypeName.empty())
            types = types | entry.consentType;
    }
    return types;
}

std::string InLines(const ConsentViewResult& result) {
    if (result.Failed()) return "an error: '" + result.Error + "'.";
    std::string lines;
    for (const auto& [type, status] : result.ConsentsStates)
        lines += Format("\n{0} : {1}", InWords(type), InWords(status));
    return lines;
}

} // namespace

void ConsentService::Initialize() {
    // On this way out controller stays null, which is why GetConsentStatus, SetConsentStatus and
    // AskForConsentAsync test it.
    if (!Core::Config()->ContainsKey(ConsentConfigNode::ConfigKey))
        return Log::Error("'ConsentConfigNode' is not set up. This is required for ConsentService to work.");
    auto config =
        Core::Config()->GetDeserializedPropertyTree<ConsentConfigNode>(ConsentConfigNode::ConfigKey);
    controller = Make<ConsentStatusController>(config->consentStatusDataTypeName);
    controller->Initialize();
    // Passes on what the controller reports by itself, which is a change of the advertising
    // identifier's status. Changes from the views are raised in ApplyConsentStatusChange.
    identifierChanges = controller->ConsentStatusChanged.Add(
        [this](ConsentType type, ConsentStatus status) { ConsentStatusChanged.Raise(type, status); });
    // Must come before the automatic question, which is checked against the supportedConsentTypes
    // collected here.
    CreateViewsInfos(*config);
    Start(AskForConsentAutomatically(AutomaticTypes(*config)));
}

// The controller is kept, because a question still waiting in Ask or Manage uses it afterwards.
// With supportedConsentTypes emptied, a new question for any type is refused.
void ConsentService::Deinitialize() {
    views.clear();
    managementView = nullptr;
    supportedConsentTypes = ConsentType::None;
    identifierChanges.End();
}

void ConsentService::CreateViewsInfos(const ConsentConfigNode& config) {
    for (const ConsentTypeViewConfiguration& entry : config.consentTypeViewConfigurations) {
        const Class* type = FindViewClass(entry.consentViewTypeName);
        if (!type) continue;
        auto info = std::ranges::find(views, type, &ConsentViewInfo::consentViewType);
        // Entries with the same class share one info, so its view is shown once: PrivacyPolicy (1)
        // and Analytics (2) become the mask 3.
        if (info == views.end()) info = views.insert(info, {type});
        info->consentType = info->consentType | entry.consentType;
        supportedConsentTypes = supportedConsentTypes | entry.consentType;
    }
    // Sorted only after the merging, since the position depends on the complete mask. Views of
    // equal priority keep the order of the configuration.
    std::ranges::stable_sort(views, {}, [](const auto& info) { return PriorityIndex(info.consentType); });
    managementView = FindViewClass(config.consentManagementViewTypeName);
}

// Statuses.

ConsentStatus ConsentService::GetConsentStatus(ConsentType singleType) const {
    // Accepts exactly the five single types. None, or a mask such as Analytics with Profiling (6),
    // gets a warning and Unknown.
    if (std::ranges::count(SingleConsentTypes, singleType) == 0) {
        Log::Warning(
            "ConsentService GetConsentStatus invalid 'consentType'. GetConsentStatus method does not "
            "support 'consentType' parameter in form of bitmask.");
        return ConsentStatus::Unknown;
    }
    return controller ? controller->GetConsentStatus(singleType) : ConsentStatus::Unknown;
}

// Takes a mask, unlike GetConsentStatus. It neither saves nor raises ConsentStatusChanged itself;
// ApplyConsentStatusChange does both.
void ConsentService::SetConsentStatus(ConsentType types, ConsentStatus status) {
    for (ConsentType type : SingleConsentTypes) {
        if (controller && Overlaps(types, type)) controller->SetConsentStatus(type, status);
    }
}

// Splits a mask into single states in the order of SingleConsentTypes: 6 gives one for Analytics
// and one for Profiling, None gives an empty list.
ConsentStates ConsentService::StatesOf(ConsentType types) const {
    ConsentStates states;
    for (ConsentType type : SingleConsentTypes) {
        if (Overlaps(types, type)) states.push_back({type, GetConsentStatus(type)});
    }
    return states;
}

void ConsentService::ApplyConsentStatusChange(const ConsentStates& previous, const ConsentStates& states) {
    bool hasChanged = false;
    for (const auto& [type, status] : states) {
        auto before = std::ranges::find(previous, type, &ConsentState::ConsentType);
        // An answer equal to the old status is skipped, and so is a type missing from previous.
        // Callers therefore pass the states of all types.
        if (before == previous.end() || before->ConsentStatus == status) continue;
        Log::InfoFormat(
            "ConsentService ApplyConsentStatusChange consent type '{0}' status changed from '{1}' "
            "to '{2}'.",
            type, before->ConsentStatus, status);
        // The controller is told before the event, so that listeners run after the new status was
        // handed over.
        controller->SetConsentStatus(type, status);
        ConsentStatusChanged.Raise(type, status);
        hasChanged = true;
    }
    // One save covers all changes of the question; its answer is not waited for.
    if (hasChanged) (void)controller->SaveConsentStatuses();
}

// Questions.

Routine ConsentService::AskForConsentAutomatically(ConsentType automaticTypes) {
    Log::Info("ConsentService AskForConsentAutomatically");
    // Read any earlier, a status that is still loading could pass for Unknown, and the player
    // would be asked again.
    co_await controller->WaitForInitialization();
    ConsentType unknownTypes = ConsentType::None;
    for (const ConsentState& state : StatesOf(automaticTypes)) {
        if (state.ConsentStatus == ConsentStatus::Unknown) unknownTypes = unknownTypes | state.ConsentType;
    }
    // When every automatic type has been answered before, no view appears.
    if (unknownTypes != ConsentType::None) co_await AskForConsentAsync(unknownTypes);
}

Answer<ConsentViewResult> ConsentService::AskForConsentAsync(ConsentType types) {
    // Asking for Analytics and Profiling (6) when only Analytics (2) is supported leaves 4,
    // Profiling, and the whole question is refused before any view opens.
    ConsentType unsupported = Without(types, supportedConsentTypes);
    if (!controller || unsupported != ConsentType::None) {
        Log::ErrorFormat(
            "ConsentService AskForConsentAsync unable to ask for consent of type '{0}'. Supported "
            "consent types are '{1}'. Configure consent views for missing types in "
            "'ConsentConfigNode'.",
            unsupported, supportedConsentTypes);
        return Result::Given(ConsentViewResult("Unable to ask for consent. Unsupported consent type."));
    }
    Result result;
    // Ask receives a copy of result that shares its state with the one returned, so the caller can
    // wait for it while the views are open.
    Start(Ask(types, result));
    return result;
}

Routine ConsentService::Ask(ConsentType types, Result result) {
    // Each way out gives or fails the result, exceptions included; a caller waiting for it would
    // otherwise never go on.
    try {
        co_await controller->WaitForInitialization();
        // Covers all types, not just those asked for, because a view also answers for its other
        // types and ApplyConsentStatusChange ignores a type without an earlier state.
        ConsentStates previous = StatesOf(ConsentType::All);
        ConsentStates gathered;
        const std::vector<ConsentViewInfo> infos = views; // the service may stop while a view waits
        for (const ConsentViewInfo& info : infos) {
            if (!Overlaps(info.consentType, types)) continue;
            Ref<IConsentView> view = CreateView(info, types);
            if (!view) {
                result.Give(ConsentViewResult("Configuration error. Invalid consent type for view."));
                co_return;
            }
            // The view gets all types of its info. If it handles PrivacyPolicy and Analytics and
            // only Analytics is asked for, it still receives both states.
            Result shown = view->Show(StatesOf(info.consentType));
            ConsentViewResult answer = co_await shown;
            Log::InfoFormat("ConsentService AskForConsentAsync for type {0} using view {1}. Result is {2}",
                            info.consentType, info.consentViewType->Name(), InLines(answer));
            // One failed view ends the question. Answers gathered from earlier views are dropped,
            // since nothing is applied before the loop has finished.
            if (answer.Failed()) {
                result.Give(answer);
                co_return;
            }
            gathered.insert(gathered.end(), answer.ConsentsStates.begin(), answer.ConsentsStates.end());
        }
        ApplyConsentStatusChange(previous, gathered);
        result.Give(ConsentViewResult(gathered));
    } catch (...) {
        result.Fail(std::current_exception());
    }
}

// None when the view can't ask for all that the configuration gives it.
Ref<IConsentView> ConsentService::CreateView(const ConsentViewInfo& info, ConsentType askedTypes) const {
    const std::string& name = info.consentViewType->Name();
    Log::InfoFormat("ConsentService AskForConsentAsync for type {0} using view {1}.", info.consentType, name);
    Ref<IConsentView> view = ReflectionUtility::CreateInstance<IConsentView>(info.consentViewType);
    // Tests the configured types, not the asked ones, because the view is handed all of them.
    // Configured 3 with supported 1 leaves 2, so the view is refused.
    if (Without(info.consentType, view->SupportedConsentTypes()) == ConsentType::None) return view;
    Log::ErrorFormat(
        "ConsentService AskForConsentAsync '{0}' does not support consent types '{1}'. Asking for "
        "consent type '{2}' failed. Fix configuration in 'ConsentConfigNode'.",
        name, Without(askedTypes, view->SupportedConsentTypes()), askedTypes);
    return nullptr;
}

Answer<ConsentViewResult> ConsentService::OpenConsentManagementAsync() {
    // Also the answer after Deinitialize, which clears managementView.
    if (!managementView)
        return Result::Given(ConsentViewResult("Configuration consent view is not configured."));
    Result result;
    Start(Manage(result));
    return result;
}

Routine ConsentService::Manage(Result result) {
    try {
        ConsentStates previous = StatesOf(ConsentType::All);
        Ref<IConsentView> view = ReflectionUtility::CreateInstance<IConsentView>(managementView);
        // The same snapshot fills the view and later serves as the basis of comparison.
        Result shown = view->Show(previous);
        ConsentViewResult answer = co_await shown;
        // A failed answer changes no status but still reaches the caller with its error.
        if (!answer.Failed()) ApplyConsentStatusChange(previous, answer.ConsentsStates);
        result.Give(answer);
    } catch (...) {
        result.Fail(std::current_exception());
    }
}

} // namespace Nembrio::Privacy
