#pragma once

#include "engine/base/Event.h"
#include "framework/core/services/RunningService.h"

namespace Lotmark {

// Keeps adverts away from the press that leads out of the start screen or a garage until a second after the
// next state can be seen, or until he asks for a video. One that greets the player comes a second after his
// return, and would lie over a car that drives on.
class AdvertBreak final : public Nembrio::RunningService<AdvertBreak> {
    DESCRIBED(AdvertBreak)

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    static bool HasBegun();
    void Follow();
    void End();

    bool isOn = false;
    float rest = 0; // seconds of game time, once the new state can be seen
    engine::Subscription frames, videos;
};

} // namespace Lotmark
