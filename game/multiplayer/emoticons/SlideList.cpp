/*
 * Animates a rectangle between a folded and an expanded size. Toggle flips the state, announces it
 * and starts Resize, which announces the end when it arrives. FoldAutomatically starts a timer
 * that calls Toggle if the list is still open. The two routines are held apart, so the timer can
 * begin anew without disturbing a movement.
 */
#include "game/multiplayer/emoticons/SlideList.h"

#include "engine/base/Maths.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "game/multiplayer/emoticons/EmoticonService.h"

namespace Lotmark::Emoticons {

using namespace engine;

DESCRIBE(SlideList) {
    c.Base<Component>().FIELD(foldSize).FIELD(expandedSize).FIELD(recalculateExpandedSize);
    c.FIELD(expandedSizeBase).FIELD(expandedSizeElement).FIELD(transitionSpeed).FIELD(automaticFoldDelay);
    c.METHOD(Toggle).METHOD(FoldAutomatically);
}

Vector2 SlideList::RecalculateExpandedSize() const {
    Ref<EmoticonService> service = Core::GetService<EmoticonService>();
    int count = service ? service->GetEmoticonsCount() : 0;
    // A base of 100 and 80 for each of 5 emoticons make a width of 500; without the service the
    // base alone remains.
    return {expandedSizeBase + expandedSizeElement * float(count), expandedSize.y};
}

void SlideList::Toggle() {
    // A movement cut short here does not raise ExpandAnimationFinished, so a late end of folding
    // cannot reach the listeners after the list has been opened again.
    resizing.Stop();
    isExpanded = !isExpanded;
    ExpandStateChanged.Raise(isExpanded);
    Vector2 expanded = recalculateExpandedSize ? RecalculateExpandedSize() : expandedSize;
    resizing = Start(Resize(isExpanded ? expanded : foldSize));
}

namespace {

float EaseInOutCubic(float done) { // 0 to 1
    float half = 2 * done, left = half - 2;
    // The two halves meet at 0.5. A quarter of the time covers 0.0625 of the way, three quarters
    // cover 0.9375.
    return half < 1 ? half * half * half / 2 : left * left * left / 2 + 1;
}

} // namespace

Routine SlideList::Resize(Vector2 target) {
    Handle<RectTransform> rect = Get<RectTransform>();
    Vector2 start = rect->SizeDelta();
    double begun = GameTime();
    // The way is measured from the current size, so a list turned back midway needs less time;
    // 1200 units at 2400 take half a second. With no way to go the loop is skipped, and with it a
    // division by zero.
    double duration = Distance(start, target) / transitionSpeed;
    while (GameTime() < begun + duration) {
        float done = EaseInOutCubic(float((GameTime() - begun) / duration));
        rect->SetSizeDelta(start + (target - start) * done);
        co_await NextFrame();
    }
    rect->SetSizeDelta(target);
    ExpandAnimationFinished.Raise(isExpanded);
}

void SlideList::FoldAutomatically() {
    folding.Stop();
    folding = Start(FoldLater());
}

Routine SlideList::FoldLater() {
    co_await Seconds(automaticFoldDelay);
    // The player may have folded it meanwhile, and Toggle would then open it.
    if (isExpanded) Toggle();
}

void SlideList::OnDisabled() {
    resizing.Stop();
    folding.Stop();
    if (auto rect = Get<RectTransform>()) rect->SetSizeDelta(foldSize);
    if (std::exchange(isExpanded, false)) ExpandStateChanged.Raise(false);
}

} // namespace Lotmark::Emoticons
