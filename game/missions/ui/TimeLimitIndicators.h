#pragma once

#include "engine/scene/Component.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"

namespace Nembrio::UI {
class Label;
class ProgressBar;
} // namespace Nembrio::UI

namespace Lotmark {

// A bar that fills as a time limit is used up.
class TimeLimitIndicator : public engine::Component {
    DESCRIBED(TimeLimitIndicator)

public:
    using Limit = engine::Ref<LotmarkTargetTimeObjective>;

    engine::Handle<Nembrio::UI::ProgressBar> timeLeft;

    const Limit& TimeObjective() const { return timeObjective; }
    void SetTimeObjective(Limit objective); // none hides it

    void OnCreated() override;

protected:
    virtual void UpdateTimerFill();
    void Forget();
    float TimePassed() const; // in this run

    float timeOffset = 0; // seconds at which the bar is empty

private:
    Limit timeObjective;
    std::vector<engine::Subscription> following;
};

// A bar that empties, with the last ten seconds in figures.
class TextTimeLimitIndicator final : public TimeLimitIndicator {
    DESCRIBED(TextTimeLimitIndicator)

public:
    engine::Handle<Nembrio::UI::Label> timeLeftLabel;

protected:
    void UpdateTimerFill() override;
};

// Shows the limit of the best medal that is still open: a fault may lose one too, and a rewind brings it
// back.
class MedalTimeLimitIndicator final : public TimeLimitIndicator {
    DESCRIBED(MedalTimeLimitIndicator)

public:
    std::vector<engine::Handle<engine::SceneObject>> medals; // the best one first

    // `after` takes its place once no medal is left; it may be none.
    void Init(engine::Handle<TimeLimitIndicator> after);
    void AddObjective(Limit objective); // each is tighter than the one before
    void StartTimer();
    void StopTimer();

private:
    void ShowBestOpen();
    void ShowMedal();

    std::vector<Limit> timeObjectives;
    std::vector<engine::Subscription> openings;
    engine::Handle<TimeLimitIndicator> after;
    std::size_t currentMedalIndex = 0;
};

} // namespace Lotmark
