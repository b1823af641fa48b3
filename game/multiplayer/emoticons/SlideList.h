#pragma once

#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"

namespace Lotmark::Emoticons {

// Folds and unfolds the rectangle of its object, which holds the buttons of the emoticons.
class SlideList final : public engine::Component {
    DESCRIBED(SlideList)

public:
    engine::Vector2 foldSize;
    engine::Vector2 expandedSize;
    bool recalculateExpandedSize = false; // its width is then a base and so much for each emoticon on offer
    float expandedSizeBase = 0;
    float expandedSizeElement = 0;
    float transitionSpeed = 2400; // units per second
    float automaticFoldDelay = 4; // seconds

    // Both tell whether it is expanded.
    engine::Event<bool> ExpandStateChanged;
    engine::Event<bool> ExpandAnimationFinished;

    bool IsExpanded() const { return isExpanded; }
    engine::Vector2 RecalculateExpandedSize() const;
    void Toggle();
    void FoldAutomatically(); // after the delay, which begins anew

    void OnDisabled() override; // it comes back folded

private:
    engine::Routine Resize(engine::Vector2 target);
    engine::Routine FoldLater();

    bool isExpanded = false;
    engine::RunningRoutine resizing;
    engine::RunningRoutine folding;
};

} // namespace Lotmark::Emoticons
