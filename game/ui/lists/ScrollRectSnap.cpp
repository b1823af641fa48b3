/*
 * Keeps a list of the content's active cards and a current index, and moves the content so that
 * the current card comes to its place. Input and buttons choose a page and set the motion state;
 * OnFrame then snaps, turns the carousel and glides, and OnLateFrame measures or applies the
 * rolling speed. A carousel moves cards between the ends of the content, which changes pages but
 * not elements. Initialize has to run before the list can move.
 */
#include "game/ui/lists/ScrollRectSnap.h"

#include "engine/ui/Layout.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

namespace {

// Compared with a squared length, so it stands for a little over 3 units.
constexpr float arrivedDistanceSquared = 10;
constexpr float snapSpeed = 100; // units per second; a list that rolls faster is left to roll

} // namespace

DESCRIBE(ScrollRectSnap) {
    c.Base<Component, EventHandler>();
    c.FIELD(snapCenter).FIELD(snapTime).FIELD(snapToElement).FIELD(elementsPerPage).FIELD(loopList);
    c.FIELD(useFastSwipe).FIELD(minSwipeDistance).FIELD(carousel).FIELD(visibleElements);
    c.FIELD(customInteria).FIELD(customInteriaDecelerationRate).FIELD(prevButton).FIELD(nextButton);
    c.METHOD(PrevPage).METHOD(NextPage).METHOD(SetCurrentElementAndMove);
}
DESCRIBE(ScrollRectSnapEmpty) {
    c.Base<ScrollRectSnap>();
}

void ScrollRectSnap::Initialize() {
    if (std::exchange(isInitialized, true)) return;
    RebuildSnap();
    UpdateButtons();
    if (customInteria) return;
    if (IsCarousel()) {
        motion = Motion::Gliding;
        // Each card put in front shifts the current one up by a place, so the index grows with it
        // and the card stays the same. With 9 visible the locked index is 5, and a start at 0
        // brings five cards round.
        for (; snapIndex < LockedIndex(); ++snapIndex) {
            pages.back()->Object().SetIndex(0);
            RebuildPages();
        }
    }
    // Set beforehand so that the starting card does not count as a change and raise
    // snappedElement.
    lastSnappedElement = CurrentElement();
    PlaceAtOnce();
}

// At creation the layout could not place the cards yet.
void ScrollRectSnap::OnStarted() {
    if (!isInitialized || !Content()) return;
    if (customInteria)
        LayoutGroup::LayOutNow(*Content());
    else
        PlaceAtOnce();
}

void ScrollRectSnap::RebuildSnap() {
    scrollView = Get<ScrollView>();
    if (!Content()) return;
    RebuildPages();
    // A rebuild of a turned carousel takes its present order, so indices given out earlier may
    // then mean other cards.
    elements = pages;
    // The inner max keeps the upper bound at 0 for an empty list, as std::clamp needs bounds in
    // order.
    snapIndex = std::clamp(snapIndex, 0, std::max(Count() - 1, 0));
    scrollView->SetEnabled(Count() >= 2);
}

void ScrollRectSnap::RebuildPages() {
    pages.clear();
    for (const Ref<SceneObject>& child : Content()->Object().Children()) {
        auto* rect = As<RectTransform>(&child->Transform());
        if (rect && child->IsActiveSelf()) pages.push_back(rect);
    }
}

ScrollRectSnap::Element ScrollRectSnap::CurrentElement() const {
    return snapIndex < Count() ? pages[snapIndex] : nullptr;
}

int ScrollRectSnap::PageOf(Element element) const {
    auto found = std::ranges::find(pages, element);
    return element && found != pages.end() ? int(found - pages.begin()) : -1;
}

ScrollRectSnap::Element ScrollRectSnap::ElementAt(int index) const {
    if (index >= 0 && index < int(elements.size())) return elements[index];
    Log::WarningFormat("The list {0} has no element {1}", Object().Path(), index);
    return nullptr;
}

void ScrollRectSnap::SetCurrentElementAndMove(int index) {
    Initialize();
    // The index counts in elements, while Select wants the place in pages; in a turned carousel
    // the two differ.
    if (int page = PageOf(ElementAt(index)); page >= 0) Select(page, Motion::Gliding);
}

void ScrollRectSnap::SetCurrentElement(int index) {
    Initialize();
    Log::InfoFormat("Index: {0}", index);
    SetCurrentElement(ElementAt(index));
}

void ScrollRectSnap::SetCurrentElement(Element element) {
    if (int page = PageOf(element); page >= 0) Select(page, Motion::Held);
}

void ScrollRectSnap::Select(int page, Motion newMotion) {
    // A drag under way keeps its state: the page changes, but the content stays with the pointer.
    if (motion != Motion::Dragged) motion = newMotion;
    SetCurrentPage(page);
}

void ScrollRectSnap::SetCurrentPage(int page) {
    snapIndex = std::clamp(page, 0, std::max(Count() - 1, 0));
    UpdateButtons();
    Element current = CurrentElement();
    // It is the card that is compared, not the index, so a carousel that only renumbers its pages
    // raises nothing.
    if (std::exchange(lastSnappedElement, current) != current && current) snappedElement.Raise(current);
}

void ScrollRectSnap::UpdateButtons() {
    bool hasNoEnds = loopList || IsCarousel();
    if (prevButton) prevButton->Object().SetActive(Count() >= 2 && (hasNoEnds || snapIndex > 0));
    if (nextButton) nextButton->Object().SetActive(Count() >= 2 && (hasNoEnds || snapIndex < Count() - 1));
}

// When the content has been dragged beyond the page that is due, a step does not lead back to it.
void ScrollRectSnap::PrevPage() {
    if (motion == Motion::Dragged) return;
    if (IsCarousel() && Count() >= visibleElements) return Select(snapIndex - 1, Motion::Gliding);
    int page = snapIndex - elementsPerPage;
    // With page 5 current, steps of one and the content dragged on to card 2, min(4, 2) goes to 2.
    // Without loopList a negative page ends at 0 through the clamp in SetCurrentPage.
    Select(loopList && page < 0 ? Count() - 1 : std::min(page, ClosestPage()), Motion::Gliding);
}

void ScrollRectSnap::NextPage() {
    if (motion == Motion::Dragged) return;
    if (IsCarousel() && Count() >= visibleElements) return Select(snapIndex + 1, Motion::Gliding);
    int page = snapIndex + elementsPerPage;
    Select(loopList && page >= Count() ? 0 : std::max(page, ClosestPage()), Motion::Gliding);
}

void ScrollRectSnap::AddPage(Handle<SceneObject> page) {
    Element element = page ? page->Get<RectTransform>() : nullptr;
    // Content() reads this handle, which is still empty if no rebuild has run, as in a list that
    // waits for its first selection.
    scrollView = Get<ScrollView>();
    if (!element || !Content()) return;
    page->SetParent(&Content()->Object());
    RebuildSnap();
    UpdateButtons();
    addedElement.Raise(element);
}

void ScrollRectSnap::RemovePage(Handle<SceneObject> page) {
    if (page) RemovePage(PageOf(page->Get<RectTransform>()));
}

void ScrollRectSnap::RemovePage(int pageIndexToRemove) {
    if (pageIndexToRemove < 0 || pageIndexToRemove >= Count() || !pages[pageIndexToRemove]) return;
    Element element = pages[pageIndexToRemove];
    // Removing card 2 while 4 is current gives 3, the same card in its new place. Removing the
    // current card selects the one before it, and -1 is clamped to 0.
    int nextCurrent = pageIndexToRemove <= snapIndex ? snapIndex - 1 : snapIndex;
    element->Object().SetName("willdestroy");
    removedElement.Raise(element);
    // It leaves the content before the rebuild, which would otherwise list it again.
    element->Object().SetParent(nullptr);
    element->Object().Destroy();
    RebuildSnap();
    SetCurrentPage(nextCurrent);
}

float ScrollRectSnap::DistanceSquared(const RectTransform& element) const {
    Vector2 place = element.AnchoredPosition() + Content()->AnchoredPosition() - element.Size() / 2;
    return (place - snapCenter->AnchoredPosition()).LengthSquared();
}

int ScrollRectSnap::ClosestPage() const {
    if (!Content() || !snapCenter) return snapIndex;
    int closest = 0;
    float least = std::numeric_limits<float>::infinity();
    for (int page = 0; page < Count(); ++page) {
        // The first of equally near cards wins.
        if (!pages[page] || DistanceSquared(*pages[page]) >= least) continue;
        least = DistanceSquared(*pages[page]);
        closest = page;
    }
    return closest;
}

// One slow axis that may scroll is enough. Without customInteria no speed is gathered here, so the
// list snaps as soon as it is free.
bool ScrollRectSnap::IsSlow() const {
    return (scrollView->IsHorizontal() && std::abs(velocity.x) < snapSpeed) ||
           (scrollView->IsVertical() && std::abs(velocity.y) < snapSpeed);
}

void ScrollRectSnap::PlaceAtOnce() {
    if (!Content() || pages.empty()) return;
    // The goal is computed from the cards' positions, so the layout has to be up to date first.
    LayoutGroup::LayOutNow(*Content());
    if (Count() >= 2) return GlideToCurrent(1);
    if (snapCenter) Content()->SetAnchoredPosition(snapCenter->AnchoredPosition());
}

void ScrollRectSnap::GlideToCurrent(float share) {
    Element target = CurrentElement();
    if (!target || !(scrollView->IsHorizontal() || scrollView->IsVertical())) return;
    int axis = scrollView->IsHorizontal() ? 0 : 1;
    // A card at 300, 100 wide and anchored at 0, gives -300 + 0.5 * 100 = -250. If both axes
    // scroll, only the horizontal one is moved.
    float goal =
        -target->AnchoredPosition()[axis] - (target->AnchorMin()[axis] - 0.5f) * target->Size()[axis];
    Vector2 position = Content()->AnchoredPosition();
    // The last hundredth is jumped, or the canvas would be built anew in every frame for ever.
    position[axis] = std::abs(goal - position[axis]) < 0.01f ? goal : Lerp(position[axis], goal, share);
    Content()->SetAnchoredPosition(position);
}

void ScrollRectSnap::OnFrame() {
    if (!CanMove() || !snapCenter) return;
    // The carousel must be turned before the glide, which looks up its target by the index that
    // the turn corrects.
    if (carousel) RebuildPages();
    if (IsCarousel()) UpdateCarousel();
    if (motion == Motion::Free && snapToElement && IsSlow()) Select(ClosestPage(), Motion::Gliding);
    if (motion == Motion::Gliding) GlideToCurrent(Clock::UnscaledFrameTime() * snapTime);
}

void ScrollRectSnap::UpdateCarousel() {
    int closest = ClosestPage();
    bool hasArrived = closest == snapIndex && DistanceSquared(*pages[closest]) < arrivedDistanceSquared;
    if (motion == Motion::Gliding && hasArrived) motion = Motion::Free;
    // With the locked index at 5 and card 7 nearest, two cards go from the front to the back and
    // the current index drops by two.
    for (; closest > LockedIndex(); --closest) {
        MoveToOtherEnd(0, 1);
        // Adding Count() avoids a negative remainder: 0 of 12 becomes 11.
        snapIndex = (snapIndex + Count() - 1) % Count();
    }
    for (; closest < LockedIndex(); ++closest) {
        MoveToOtherEnd(Count() - 1, Count() - 2);
        snapIndex = (snapIndex + 1) % Count();
    }
}

// The content moves against the others, so that they stay where they are on the screen.
void ScrollRectSnap::MoveToOtherEnd(int page, int neighbour) {
    Element content = Content();
    Vector2 step = pages[neighbour]->AnchoredPosition() - pages[page]->AnchoredPosition();
    // The last place counts all children, including inactive ones that are not in pages.
    pages[page]->Object().SetIndex(page == 0 ? int(content->Object().Children().size()) - 1 : 0);
    RebuildPages();
    LayoutGroup::LayOutNow(*content);
    // If cards are 110 apart, taking the first away shifts the others by -110 and the content
    // makes up for it with +110. Storing the result in prevPosition keeps the jump from being
    // measured as speed.
    prevPosition = content->AnchoredPosition() + step;
    content->SetAnchoredPosition(prevPosition);
    if (motion == Motion::Dragged) scrollView->OnDragBegin(lastDrag);
    hasTurned = true;
}

void ScrollRectSnap::OnLateFrame() {
    if (!CanMove()) return;
    float seconds = Clock::UnscaledFrameTime();
    if (customInteria && seconds > 0) {
        // The measured speed is smoothed: at 0.02 s a frame, velocity closes a fifth of the gap,
        // so from rest a drag at 500 units per second first gives 100.
        if (motion == Motion::Dragged)
            velocity = Lerp(velocity, (Content()->AnchoredPosition() - prevPosition) / seconds, seconds * 10);
        else
            RollOn(seconds);
    }
    prevPosition = Content()->AnchoredPosition();
    if (std::exchange(hasTurned, false)) return;
    updateElement.Raise(snapCenter);
    // Undoes any shift of the content made by listeners of updateElement.
    Content()->SetAnchoredPosition(prevPosition);
}

void ScrollRectSnap::RollOn(float seconds) {
    // The power makes the loss independent of the frame rate: at 0.1, a speed of 1000 is 100 after
    // one second, however many frames that took.
    velocity *= Pow(customInteriaDecelerationRate, seconds);
    // Scaling alone would never reach zero, so a crawl below one unit per second is stopped.
    if (std::abs(velocity.x) < 1 || !scrollView->IsHorizontal()) velocity.x = 0;
    if (std::abs(velocity.y) < 1 || !scrollView->IsVertical()) velocity.y = 0;
    Content()->SetAnchoredPosition(Content()->AnchoredPosition() + velocity * seconds);
}

// The end of a drag does not reach a list that is switched off.
void ScrollRectSnap::OnDisabled() {
    velocity = {};
    if (motion == Motion::Dragged) motion = Motion::Free;
}

void ScrollRectSnap::OnDragBegin(PointerEvent& e) {
    if (Count() < 2) return;
    motion = Motion::Dragged;
    startDragPosition = e.position;
    lastDrag = e;
}

void ScrollRectSnap::OnDragEnd(PointerEvent& e) {
    // Ignores the end of a drag that never began here or that OnDisabled has already ended.
    if (motion != Motion::Dragged) return;
    // This must precede the page turn, as PrevPage and NextPage do nothing while dragged.
    motion = Motion::Free;
    if (IsCarousel() || !useFastSwipe || !CanMove()) return;
    Vector2 travel = e.position - startDragPosition;
    if (scrollView->IsHorizontal() && std::abs(travel.x) > minSwipeDistance)
        travel.x > 0 ? PrevPage() : NextPage();
    else if (scrollView->IsVertical() && std::abs(travel.y) > minSwipeDistance)
        travel.y < 0 ? PrevPage() : NextPage();
}

} // namespace Lotmark
