#pragma once

#include "engine/base/Event.h"
#include "framework/core/services/CoreService.h"

namespace Lotmark {

// Tells the player when his saved game is damaged or cannot be written. It clears nothing unless he asks.
class SaveNotices final : public Nembrio::CoreService {
    DESCRIBED(SaveNotices)

public:
    using Done = engine::Delegate<void()>;

    // What was found at the start, once. `done` is not called when he starts anew, as all services then do.
    // From here on a failure to save is told when it comes.
    void Tell(Done done);

protected:
    void Initialize() override {}
    void Deinitialize() override { watching.End(); }

private:
    void TellOfFile(Done done);
    void AskAboutContainers(Done done);
    void StartAnew(std::vector<std::string> damaged);
    void TellOfFailedSave();

    // These last as long as the preferences stay open, which "Start over" does not end.
    inline static bool hasToldOfFile = false;
    inline static bool hasToldOfFailure = false;
    bool hasAsked = false;
    engine::Subscription watching;
};

} // namespace Lotmark
