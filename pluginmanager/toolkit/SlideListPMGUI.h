#pragma once

#include "engine/ui/SelectionList.h"
#include "pluginmanager/toolkit/ListElementPMGUI.h"
#include "pluginmanager/toolkit/ObserverColliderPMGUI.h"

namespace PM {

enum class AlignmentPMGUI : std::int32_t { Horizontal = 0, Vertical = 1 };
enum class DirectionPMGUI : std::int32_t { Increasing = 1, Decreasing = -1 }; // to the right, or down

// A strip of elements that follows the finger and comes to rest on a page, or at its ends. Keys and gamepad
// lead through it too: it turns to what gets selected. Its window is centred on its object.
class SlideListPMGUI : public engine::Component, public engine::SelectionList {
    DESCRIBED(SlideListPMGUI)

public:
    enum class SlideMode : std::int32_t { Together = 0 };
    enum class SnapMode : std::int32_t { None = 0, CurrentPage = 1, ListBounds = 2 };
    using Element = engine::Handle<ListElementPMGUI>;

    AlignmentPMGUI alignment = AlignmentPMGUI::Horizontal;
    DirectionPMGUI direction = DirectionPMGUI::Increasing;
    SlideMode slideMode = SlideMode::Together; // of the elements
    SnapMode snapMode = SnapMode::CurrentPage;
    float elementMargin = 1;                // between neighbours, with ListBounds
    float depthElementOffset = -0.2f;       // of the elements; siblings are drawn in their order all the same
    float slideSpeedBase = 10;              // the share of its way that it makes in a second, at first
    float changeFingerVelocity = 30;        // units per second, from which on a release turns the page
    bool matchColliderToVisibleArea = true; // its rectangle is its window
    bool createBlockingColliders = true;    // what lies outside of its window is neither seen nor touched
    bool blockMoving = false;               // for fingers; what is asked for comes at once

    engine::Event<> BeginMove;
    engine::Event<int> FocusChange; // once when it arrives, with the element
    engine::Event<Element> ElementAdded;
    engine::Event<> ListCleared;
    engine::Event<engine::Vector2> ListVisibleAreaChanged;

    engine::Vector2 VisibleArea() const { return visibleArea; }
    void SetVisibleArea(engine::Vector2 area); // stays on its page
    const std::vector<Element>& Elements() const { return elements; }

    void AddElement(Element element); // and goes back to the first one
    void ClearList();                 // destroys them
    int CurrentElement() const;
    void SetCurrentElement(int element) { SetCurrentElement(element, !blockMoving); }
    void SetCurrentElement(int element, bool animate);
    void SwitchToElementByOne(int towards) { SetCurrentElement(CurrentElement() + (towards < 0 ? -1 : 1)); }
    void DisconnectElementsColliders(const Element& element); // its touches no longer move the list

    engine::Handle<engine::RectTransform> Content() const override { return parent; }
    bool MovesAlong(engine::Axis axis) const override { return int(axis) == int(alignment); }
    void Reveal(const engine::RectTransform& element) override;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    int Step() const; // along its axis, from one element to the next
    float Window() const { return visibleArea[int(alignment)]; }
    int SignedPage(float position) const;

    void FitWindow();
    void Connect(engine::Handle<ObserverColliderPMGUI> collider);
    void OnBeginMove(ObserverTouchPMGUI& touch);
    void OnMoving(ObserverTouchPMGUI& touch);
    void OnEndMove(ObserverTouchPMGUI& touch);
    void Snap();

    void Arrange();
    void ShowPosition(float position);

    engine::Vector2 visibleArea = {175, 118};
    std::vector<Element> elements;
    std::vector<float> places;                    // of the elements, along its axis
    engine::Handle<engine::RectTransform> parent; // moves, with the elements below it

    float desiredPosition = 0; // of the parent, along its axis
    float sliderPositionMin = 0;
    float sliderPositionMax = 0;
    double realTime = 0; // of the last step
    bool hasEnoughElementsForMovement = false;
    bool isMoving = false;   // a finger pulls it
    bool isArriving = false; // and will tell when it is there
    int startingPage = 0;    // where the finger found it
    float fingerVelocity = 0;
    double lastPull = 0;
};

} // namespace PM
