#pragma once

#include "framework/missions/IMission.h"

namespace Nembrio::Missions {

// What missions and challenges share: they count how their attempts end, and may be tried again.
class RepeatableMission : public IMission {
    DESCRIBED(RepeatableMission)

public:
    explicit RepeatableMission(std::string identifier = "", bool allowRepeating = false,
                               bool allowRetrying = true)
        : IMission(std::move(identifier)), allowRepeating(allowRepeating), allowRetrying(allowRetrying) {}

    AttemptsData& GetData() const override = 0;
    bool WasCompleted() const final { return CompletionCount() > 0; }
    int CompletionCount() const { return GetData().completionCount; }
    int FailsCount() const { return GetData().failsCount; }
    bool AllowRepeating() const { return allowRepeating; }
    bool AllowRetrying() const { return allowRetrying; }

    bool CanBeStarted() override;
    bool Start() final;
    void Reopen(); // after a loss that was taken back; it may be lost again at once
    bool Complete() final;
    bool Fail() final;

protected:
    // Raises the event of a step and writes its line into the log, in the order of this kind.
    virtual void Announce(const engine::Event<IMission&>& event, const std::function<void()>& log) = 0;

    bool allowRepeating; // after it was completed
    bool allowRetrying;  // after it failed
};

} // namespace Nembrio::Missions
