#pragma once

#include "engine/ui/TextElement.h"

namespace Lotmark {

// Shows the seconds of a temporary property as on a clock, and changes its text only when that can be seen.
class FormatedTimeLabel : public engine::TextElement {
    DESCRIBED(FormatedTimeLabel)

public:
    void OnCreated() override;
    void OnEnabled() override;
    virtual void FormatTime(float time);
    bool IsTimeChanged(float time); // enough to be seen; that time then counts as shown

    std::string timePropertyKey;
    bool hours = false;
    bool centiseconds = false;

private:
    void ShowCachedTime();

    float cachedTime = -1;
};

} // namespace Lotmark
