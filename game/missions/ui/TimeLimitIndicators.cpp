/*
 * Feeds progress bars from time limits. SetTimeObjective subscribes to a limit's progress, and
 * each update runs the virtual UpdateTimerFill, which by default fills the bar and in the text
 * variant empties it. The medal variant holds a list of limits and, whenever one starts or stops
 * tracking, hands the first that is still tracked to the same path. Call its Init first, then
 * AddObjective for the limits, then StartTimer, since Init clears what the others build on.
 */
#include "game/missions/ui/TimeLimitIndicators.h"

#include "framework/core/logging/Log.h"
#include "framework/ui/kit/ProgressBar.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TimeLimitIndicator) {
    c.Base<Component>().FIELD(timeLeft);
}

DESCRIBE(TextTimeLimitIndicator) {
    c.Base<TimeLimitIndicator>().FIELD(timeLeftLabel);
}

DESCRIBE(MedalTimeLimitIndicator) {
    c.Base<TimeLimitIndicator>().FIELD(medals);
}

void TimeLimitIndicator::OnCreated() {
    if (!timeLeft) Nembrio::Log::Error("Image 'timeLeft' not assigned!");
}

void TimeLimitIndicator::SetTimeObjective(Limit objective) {
    // The old subscription goes first, so that a limit no longer shown can't move the bar. Without
    // a new one the object is switched off.
    Forget();
    Object().SetActive(bool(objective));
    if (!objective || !timeLeft) return;
    timeObjective = std::move(objective);
    following.push_back(timeObjective->ProgressUpdated.Add({this, [this](auto&) { UpdateTimerFill(); }}));
    UpdateTimerFill();
}

void TimeLimitIndicator::Forget() {
    following.clear();
    timeObjective = nullptr;
}

// Until the green light, a limit still has the time of the run before.
float TimeLimitIndicator::TimePassed() const {
    return timeObjective->IsTracking() ? timeObjective->GetData().timePassed : 0;
}

void TimeLimitIndicator::UpdateTimerFill() {
    // With an offset of 30, a limit of 90 and 60 seconds passed, the bar is half full.
    timeLeft->SetValue(InverseLerp(timeOffset, TimeObjective()->timeLimit, TimePassed()));
}

void TextTimeLimitIndicator::UpdateTimerFill() {
    constexpr float inFigures = 10; // seconds
    float limit = TimeObjective()->timeLimit;
    float left = std::max(limit - TimePassed(), 0.f);
    // With a limit of 60 and 45 seconds passed, 15 are left and the bar stands at a quarter, still
    // without figures.
    timeLeft->SetValue(InverseLerp(0.f, limit, left));
    timeLeftLabel->SetEnabled(left < inFigures);
    if (left < inFigures)
        timeLeftLabel->SetTextDirectly(Format(Nembrio::Localization::PlayersCulture(), "{0:0.0}", left));
}

void MedalTimeLimitIndicator::Init(Handle<TimeLimitIndicator> next) {
    Forget();
    after = next;
    timeOffset = 0;
    currentMedalIndex = 0;
    timeObjectives.clear();
    openings.clear();
}

void MedalTimeLimitIndicator::AddObjective(Limit objective) {
    for (auto* change : {&objective->StartedTracking, &objective->StoppedTracking})
        openings.push_back(change->Add({this, [this](auto&) { ShowBestOpen(); }}));
    // Limits come loosest first and go in at the front: 90, 60, 45 end up as 45, 60, 90, in step
    // with `medals`.
    timeObjectives.insert(timeObjectives.begin(), std::move(objective));
}

// Without a medal left to win, it goes.
void MedalTimeLimitIndicator::StartTimer() {
    // When no limit is tracked, the index equals the size of the list, which hides this bar and
    // lets `after` show if it has a limit of its own.
    bool isLeft = currentMedalIndex < std::min(timeObjectives.size(), medals.size());
    SetTimeObjective(isLeft ? timeObjectives[currentMedalIndex] : nullptr);
    ShowMedal();
    if (after) after->Object().SetActive(!isLeft && after->TimeObjective());
}

void MedalTimeLimitIndicator::StopTimer() {
    Forget();
    ShowMedal();
}

// A mission that ends closes all medals, also the one that he has won.
void MedalTimeLimitIndicator::ShowBestOpen() {
    if (!LevelsConfigHelper::LoadedMission()->IsStarted()) return;
    auto best = std::ranges::find_if(timeObjectives, [](const Limit& limit) { return limit->IsTracking(); });
    currentMedalIndex = best - timeObjectives.begin();
    // The bar of the next medal starts empty at the moment the better one was lost. With limits of
    // 45 and 60, running out of time gives an offset of 45, and a fault after 20 seconds gives 20.
    // Index 0 also covers an empty list, which has no limit before it to read.
    timeOffset = currentMedalIndex == 0 ? 0
                                        : std::min(SharedProperties::ElapsedTime()->Value(),
                                                   timeObjectives[currentMedalIndex - 1]->timeLimit);
    StartTimer();
}

void MedalTimeLimitIndicator::ShowMedal() {
    for (std::size_t i = 0; i < medals.size(); ++i) medals[i]->SetActive(i == currentMedalIndex);
}

} // namespace Lotmark
