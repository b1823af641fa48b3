#pragma once

#include "framework/ui/windows/HudWindow.h"
#include "game/rewind/recorders/BaseGameRecorder.h"

namespace Lotmark {

// A control of the rewind's window that works the recorder.
class IRewindHudElement {
public:
    virtual ~IRewindHudElement() = default;

    virtual void Initialize(engine::Handle<BaseGameRecorder> recorder) = 0;
};

// A window that shows for as long as the player may choose a moment.
class TimeRewindHud : public Nembrio::UI::HudWindow {
    DESCRIBED(TimeRewindHud)

public:
    void SetGameRecorderReference(engine::Handle<BaseGameRecorder> recorder); // for all elements below it

protected:
    void Initialize() override;

private:
    void HandleStateChanged(RecorderState state);
};

} // namespace Lotmark
