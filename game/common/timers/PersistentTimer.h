#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/common/timers/TimersConfig.h"

namespace Lotmark {

// A countdown that the player can buy, and whose remaining seconds are saved. It tells nobody when it runs
// out. Its described name is its id in "TimersConfig" and a part of its saved keys, so it stays for ever.
class PersistentTimer : public engine::Described {
    DESCRIBED(PersistentTimer)

public:
    using Callback = engine::Delegate<void()>; // once the time has been granted

    const TimerSettings& Settings() const;
    bool HasProlongLimits() const { return Settings().prologsLimit > 0; }
    const TimerEntry& Entry() const { return entry; } // of the latest purchase
    void SetEntry(const TimerEntry& offer) { entry = offer; }

    bool IsActive() const { return RemainingTime() > engine::TimeSpan(); }
    engine::TimeSpan RemainingTime() const; // below zero once it has run out

    virtual void Load(); // goes on from what was saved last
    virtual void Save(); // into its property; cheap enough for every second

    // In between it stands still.
    void Pause();
    void Resume();
    bool IsPaused() const { return isPaused; }
    void SetPaused(bool paused) { isPaused = paused; }

    virtual void Prolong(int seconds); // adds to what is left, if anything
    void ResetProlong();               // begins anew with the time that prolonging for a price gives
    void ResetProlong(int seconds);

    // A price that the player can't pay raises this with the currency that he lacks. The shop offers some.
    inline static engine::Event<const std::string&> CannotPay;
    bool TryBuyingForCurrency(Callback callback = nullptr);
    bool TryProlongingForCurrency(Callback callback = nullptr);
    bool TryGettingForCurrency(Callback callback = nullptr); // by Entry

    // True when the video starts; the time comes when it has been watched to its end.
    bool TryBuyingForVideo(Callback callback = nullptr);
    bool TryProlongingForVideo(Callback callback = nullptr); // ask CanProlong before offering it
    bool TryGettingForVideo(Callback callback = nullptr);    // by Entry
    bool IsVideoAvailable() const;
    bool CanProlong() const; // by a video, today

private:
    void Grant(int seconds, const Callback& callback);
    void RefillProlongsEachDay();
    void SetRest(engine::TimeSpan rest);

    TimerEntry entry;
    engine::DateTime endTime; // on the clock of the TimersModule
    bool isPaused = false;
    engine::Ref<Nembrio::SmartProperty<double>> remainingTime;  // seconds
    engine::Ref<Nembrio::SmartProperty<int>> remainingProlongs; // none without a limit
};

} // namespace Lotmark
