#include "pluginmanager/toolkit/SlideListPMGUI.h"

#include "engine/base/Number.h"
#include "engine/ui/RectMask.h"
#include "pluginmanager/toolkit/UtilPMGUI.h"

namespace PM {

using namespace engine;

using SlideMode = SlideListPMGUI::SlideMode;
using SnapMode = SlideListPMGUI::SnapMode;

namespace {

constexpr float isThere = 0.05f;      // units
constexpr float isNearlyThere = 2.0f; // what is focused can be told

} // namespace

DESCRIBE(AlignmentPMGUI) {
    c.VALUE(Horizontal).VALUE(Vertical);
}
DESCRIBE(DirectionPMGUI) {
    c.VALUE(Increasing).VALUE(Decreasing);
}
DESCRIBE(SlideMode) {
    c.VALUE(Together);
}
DESCRIBE(SnapMode) {
    c.VALUE(None).VALUE(CurrentPage).VALUE(ListBounds);
}
DESCRIBE(SlideListPMGUI) {
    c.Base<Component, SelectionList>();
    c.FIELD(visibleArea).FIELD(alignment).FIELD(direction).FIELD(slideMode).FIELD(snapMode);
    c.FIELD(elementMargin).FIELD(depthElementOffset).FIELD(slideSpeedBase).FIELD(changeFingerVelocity);
    c.FIELD(matchColliderToVisibleArea).FIELD(createBlockingColliders).FIELD(blockMoving);
}

int SlideListPMGUI::Step() const {
    return alignment == AlignmentPMGUI::Horizontal ? int(direction) : -int(direction);
}

int SlideListPMGUI::SignedPage(float position) const {
    return ToInt(RoundToEven(position / Window()));
}

int SlideListPMGUI::CurrentElement() const {
    return std::abs(SignedPage(desiredPosition));
}

void SlideListPMGUI::OnCreated() {
    parent = Object().CreateChild("Parent")->Add<RectTransform>();
    parent->SetSizeDelta({});
    if (createBlockingColliders) Object().GetOrAdd<RectMask>();
    FitWindow();
    Connect(Object().GetOrAdd<ObserverColliderPMGUI>());
}

void SlideListPMGUI::OnStarted() {
    FocusChange.Raise(CurrentElement());
}

void SlideListPMGUI::FitWindow() {
    auto* rect = As<RectTransform>(&Transform());
    if (matchColliderToVisibleArea && rect) rect->SetSize(visibleArea);
}

void SlideListPMGUI::SetVisibleArea(Vector2 area) {
    if ((area - visibleArea).LengthSquared() < 1e-10f) return;
    int shown = CurrentElement();
    visibleArea = area;
    FitWindow();
    Arrange();
    float page = float(-shown * Step()) * Window();
    ShowPosition(snapMode == SnapMode::CurrentPage ? page : desiredPosition);
    ListVisibleAreaChanged.Raise(area);
}

void SlideListPMGUI::AddElement(Element element) {
    element->Object().SetParent(&parent->Object(), false);
    elements.push_back(element);
    Arrange();
    for (const auto& collider : element->Object().GetAllBelow<ObserverColliderPMGUI>()) Connect(collider);
    ShowPosition(Step() < 0 ? sliderPositionMin : sliderPositionMax);
    ElementAdded.Raise(element);
}

void SlideListPMGUI::ClearList() {
    for (const Element& element : elements) {
        if (element) element->Object().Destroy();
    }
    elements.clear();
    isMoving = false;
    ShowPosition(0);
    ListCleared.Raise();
}

// Puts the elements in their places, and finds out how far the parent may move.
void SlideListPMGUI::Arrange() {
    int axis = int(alignment), step = Step();
    std::erase(elements, nullptr);
    if (elements.empty()) return;
    auto half = [&](const Element& element) { return element->Size()[axis] / 2; };
    places.assign(elements.size(), 0);
    for (std::size_t i = 1; i < elements.size(); ++i) {
        if (snapMode == SnapMode::CurrentPage) places[i] = Window() * float(i) * float(step);
        if (snapMode == SnapMode::ListBounds)
            places[i] =
                places[i - 1] + (half(elements[i - 1]) + elementMargin + half(elements[i])) * float(step);
    }
    for (std::size_t i = 0; i < elements.size(); ++i) {
        Vector3 place = {0, 0, depthElementOffset};
        place[axis] = places[i];
        elements[i]->Transform().SetLocalPosition(place);
    }
    if (snapMode == SnapMode::None) return void(hasEnoughElementsForMovement = true);

    // From the first element at its end of the window to the last one at the other.
    float first = 0, last = -places.back();
    hasEnoughElementsForMovement = elements.size() > 1;
    if (snapMode == SnapMode::ListBounds) {
        float length = std::abs(places.back()) + half(elements.front()) + half(elements.back());
        hasEnoughElementsForMovement = length > Window();
        first = (half(elements.front()) - Window() / 2) * float(step);
        last = hasEnoughElementsForMovement ? last + (Window() / 2 - half(elements.back())) * float(step)
                                            : first;
    }
    std::tie(sliderPositionMin, sliderPositionMax) = std::minmax({first, last});
}

void SlideListPMGUI::ShowPosition(float position) {
    Vector3 place;
    place[int(alignment)] = desiredPosition = position;
    parent->SetLocalPosition(place);
}

void SlideListPMGUI::SetCurrentElement(int element, bool animate) {
    element = std::max(std::min(element, int(elements.size()) - 1), 0);
    BeginMove.Raise();
    desiredPosition = Window() * float(-element * Step());
    if (snapMode != SnapMode::None)
        desiredPosition = std::clamp(desiredPosition, sliderPositionMin, sliderPositionMax);
    isArriving = true;
    if (animate) return;
    ShowPosition(desiredPosition);
    isArriving = false;
    FocusChange.Raise(CurrentElement());
}

void SlideListPMGUI::Reveal(const RectTransform& row) {
    auto found = std::ranges::find_if(
        elements, [&](const Element& element) { return element && row.Object().IsBelow(element->Object()); });
    if (found == elements.end() || isMoving || snapMode == SnapMode::None) return;
    auto index = found - elements.begin();
    if (snapMode != SnapMode::ListBounds) {
        if (int(index) != CurrentElement()) SetCurrentElement(int(index));
        return;
    }
    float room = (Window() - (*found)->Size()[int(alignment)]) / 2; // to each side, when it is in the middle
    float place = places[std::size_t(index)] + desiredPosition;
    float way = std::clamp(place, std::min(-room, 0.0f), std::max(room, 0.0f)) - place;
    if (way == 0) return;
    BeginMove.Raise();
    desiredPosition = std::clamp(desiredPosition + way, sliderPositionMin, sliderPositionMax);
    isArriving = true;
}

void SlideListPMGUI::Connect(Handle<ObserverColliderPMGUI> collider) {
    collider->registerInAreaOnly = false; // a pull goes on beside it
    collider->BeginMove.Add(this, &SlideListPMGUI::OnBeginMove);
    collider->Moving.Add(this, &SlideListPMGUI::OnMoving);
    collider->EndMove.Add(this, &SlideListPMGUI::OnEndMove);
}

void SlideListPMGUI::DisconnectElementsColliders(const Element& element) {
    for (const auto& collider : element->Object().GetAllBelow<ObserverColliderPMGUI>()) {
        collider->BeginMove.Remove(this, &SlideListPMGUI::OnBeginMove);
        collider->Moving.Remove(this, &SlideListPMGUI::OnMoving);
        collider->EndMove.Remove(this, &SlideListPMGUI::OnEndMove);
    }
}

// The step with which a pull begins isn't followed.
void SlideListPMGUI::OnBeginMove(ObserverTouchPMGUI&) {
    if (blockMoving || !hasEnoughElementsForMovement) return;
    lastPull = Clock::RealTime();
    isMoving = true;
    fingerVelocity = 0;
    startingPage = SignedPage(desiredPosition);
    BeginMove.Raise();
}

void SlideListPMGUI::OnMoving(ObserverTouchPMGUI& touch) {
    if (blockMoving || !hasEnoughElementsForMovement) return;
    float way = UtilPMGUI::InUnitsOf(Transform(), touch.deltaWorldPosition)[int(alignment)];
    double now = Clock::RealTime();
    desiredPosition += way;
    if (now > lastPull) fingerVelocity = way / float(now - lastPull);
    lastPull = now;
}

void SlideListPMGUI::OnEndMove(ObserverTouchPMGUI&) {
    if (blockMoving || !hasEnoughElementsForMovement) return;
    Snap();
    isMoving = false;
    isArriving = true;
}

// A flick turns one page from where it began, the way the finger went.
void SlideListPMGUI::Snap() {
    if (snapMode == SnapMode::None) return;
    bool isBeyond = desiredPosition < sliderPositionMin || desiredPosition > sliderPositionMax;
    desiredPosition = std::clamp(desiredPosition, sliderPositionMin, sliderPositionMax);
    if (isBeyond || snapMode == SnapMode::ListBounds) return;
    int page = SignedPage(desiredPosition);
    if (std::abs(fingerVelocity) > changeFingerVelocity)
        page = startingPage + UtilPMGUI::Sign(fingerVelocity);
    desiredPosition = std::clamp(Window() * float(page), sliderPositionMin, sliderPositionMax);
}

void SlideListPMGUI::OnFrame() {
    double now = Clock::RealTime();
    float share = Clamp01(float(now - std::exchange(realTime, now)) * slideSpeedBase);
    Vector3 place = parent->LocalPosition();
    float& position = place[int(alignment)];
    float way = desiredPosition - position;
    if (way != 0 && (std::abs(way) > isThere || !isMoving)) {
        position = std::abs(way) > isThere ? position + way * share : desiredPosition;
        parent->SetLocalPosition(place);
    }
    if (!isArriving || isMoving || std::abs(desiredPosition - position) >= isNearlyThere) return;
    isArriving = false;
    FocusChange.Raise(CurrentElement());
}

} // namespace PM
