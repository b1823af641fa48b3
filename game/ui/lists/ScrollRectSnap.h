#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"

namespace Lotmark {

// Makes the scroll view of its object a list of pages: it glides to a card after each drag, turns by buttons
// and swipes, and as a carousel never ends. The cards are the active children of the content, placed by a
// layout. The left or upper edge of the current one comes to the content's anchor.
class ScrollRectSnap : public engine::Component, public engine::EventHandler {
    DESCRIBED(ScrollRectSnap)

public:
    using Element = engine::Handle<engine::RectTransform>;

    Element snapCenter; // distances are measured from its anchored position
    float snapTime = 5; // share of the remaining way that a glide makes in a real second
    int elementsPerPage = 1;
    bool useFastSwipe = true;
    float minSwipeDistance = 20; // pixels
    bool loopList = false;       // the buttons lead from one end to the other
    bool carousel = false;       // needs more cards than half of those that are visible
    int visibleElements = 9;
    bool snapToElement = true;
    bool customInteria = false;                 // it rolls on after a drag
    float customInteriaDecelerationRate = 0.1f; // what is left of that speed after a second
    engine::Handle<engine::Component> prevButton;
    engine::Handle<engine::Component> nextButton;

    engine::Event<Element> snappedElement; // another one has become current
    engine::Event<Element> addedElement;
    engine::Event<Element> removedElement; // it is about to go
    engine::Event<Element> updateElement; // with the snap centre, in each frame in which no card changed ends

    void Initialize();  // once
    void RebuildSnap(); // after the content's children were changed by hand

    // In the order of the last rebuild, however far a carousel has turned. Indices refer to this list.
    const std::vector<Element>& Elements() const { return elements; }
    Element CurrentElement() const; // none in an empty list

    void SetCurrentElementAndMove(int index);
    // The content stays where it is until the next drag or turn of a page.
    void SetCurrentElement(int index);
    void SetCurrentElement(Element element);
    void PrevPage();
    void NextPage();

    void AddPage(engine::Handle<engine::SceneObject> page);
    void RemovePage(engine::Handle<engine::SceneObject> page); // and destroys it
    void RemovePage(int pageIndexToRemove);                    // by its present place among the cards

    void OnCreated() override { Initialize(); }
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void OnDragBegin(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override { lastDrag = e; }
    void OnDragEnd(engine::PointerEvent& e) override;

private:
    enum class Motion { Free, Dragged, Gliding, Held };

    Element Content() const { return scrollView ? scrollView->Content() : nullptr; }
    int Count() const { return int(pages.size()); }
    bool CanMove() const { return isInitialized && Content() && Count() >= 2; }
    int LockedIndex() const { return (visibleElements + 1) / 2; } // where a carousel keeps the nearest card
    bool IsCarousel() const { return carousel && Count() > LockedIndex(); }
    int PageOf(Element element) const; // -1 for none
    Element ElementAt(int index) const;

    void RebuildPages();
    void Select(int page, Motion newMotion);
    void SetCurrentPage(int page);
    void UpdateButtons();

    float DistanceSquared(const engine::RectTransform& element) const;
    int ClosestPage() const;
    bool IsSlow() const;
    void GlideToCurrent(float share);
    void PlaceAtOnce();
    void UpdateCarousel();
    void MoveToOtherEnd(int page, int neighbour);
    void RollOn(float seconds);

    engine::Handle<engine::ScrollView> scrollView;
    std::vector<Element> elements;
    std::vector<Element> pages; // the same in their present order
    int snapIndex = 0;          // of the current page
    Element lastSnappedElement;
    Motion motion = Motion::Free;
    bool isInitialized = false;
    bool hasTurned = false;   // a card changed ends in this frame
    engine::Vector2 velocity; // of the content, units per second
    engine::Vector2 prevPosition;
    engine::Vector2 startDragPosition;
    engine::PointerEvent lastDrag;
};

// A list that gets its cards later: it initialises when one is first selected.
class ScrollRectSnapEmpty final : public ScrollRectSnap {
    DESCRIBED(ScrollRectSnapEmpty)

public:
    void OnCreated() override {}
};

} // namespace Lotmark
