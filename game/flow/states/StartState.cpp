/*
 * Sets the performance tier when the state is created, and on entry shows the start screen, lifts
 * the loading cover and lets SaveNotices speak. The consent question is the `done` of those
 * notices, so it waits until they are answered and is not reached from here if the player starts
 * anew.
 */
#include "game/flow/states/StartState.h"

#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "game/common/benchmark/ResultSaver.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/flow/states/LoadingCover.h"
#include "game/flow/states/SaveNotices.h"
#include "game/screens/menus/UIStartScreen.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StartState) {
    c.Base<Nembrio::States::State>();
}

namespace {

// Logs an event only for a granted advertising identifier. A refusal, a failed request or a
// missing statistics service leaves no trace.
void ReportIdfaAnswer(const Answer<Nembrio::Privacy::ConsentViewResult>& answer) {
    using namespace Nembrio::Privacy;
    auto statistics = Core::GetService<Nembrio::Firebase::IFirebaseService>();
    if (!answer.Succeeded() || !statistics) return;
    for (const ConsentState& state : answer.Value().ConsentsStates) {
        if (state == ConsentState{ConsentType::AdvertisingIdentifier, ConsentStatus::Granted})
            statistics->LogEvent("idfa_accept");
    }
}

} // namespace

// Early: the programs of its quality are made while the scenes load.
void StartState::OnCreated() {
    State::OnCreated();
    using Benchmarking::ResultSaver;
    bool isGraded = ResultSaver::HasMark(ResultSaver::frameRateID);
    Performance::PerformanceConfigNode::SetTier(isGraded ? ResultSaver::ReadMark(ResultSaver::frameRateID)
                                                         : "");
}

void StartState::OnEntered(const Ref<State>& previousState) {
    State::OnEntered(previousState);
    // The start screen is asked for before the cover goes, so that no empty screen shows between
    // them.
    UIWindowsManager::ShowWindow<UIStartScreen>();
    LoadingCover::Lift();
    Core::GetService<SaveNotices>()->Tell({this, &StartState::CheckIdfa});
}

void StartState::CheckIdfa() {
    using namespace Nembrio::Privacy;
    auto service = Core::GetService<IConsentService>();
    // Only an unknown status leads to the question, so a player whose status is settled is not
    // asked at every start.
    if (!service || service->GetConsentStatus(ConsentType::AdvertisingIdentifier) != ConsentStatus::Unknown)
        return;
    service->AskForConsentAsync(ConsentType::AdvertisingIdentifier).Then(&ReportIdfaAnswer);
}

} // namespace Lotmark
