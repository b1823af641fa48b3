/*
 * Moves a selection from marker to marker over the map's window and shows a ring and a card at the
 * selected one. Move events, a flick of the stick and a submit without a selection end in Step,
 * which finds a marker through NextFrom, selects it and shifts the picture towards it. OnFrame
 * turns held keys and sticks into moving and zooming, and OnLateFrame sets ring and card by where
 * the window then shows the marker. The selection is kept in NavigationListener and read anew
 * through SelectedMarker.
 */
#include "game/world/map/worldmap/MapCursor.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/RectTransform.h"
#include "framework/ui/localization/Label.h"
#include "game/world/map/GPSTargetNavigation.h"
#include "game/world/map/worldmap/MapVehicle.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MapCursor) {
    c.Base<Nembrio::UI::Selectable>();
    c.FIELD(window).FIELD(firstSwitch).FIELD(ring).FIELD(card).FIELD(nameLabel).FIELD(distanceLabel);
    c.FIELD(moveSpeed).FIELD(zoomRate);
}

namespace {

bool CanBeChosen(const Handle<NavigationItem>& item) {
    return As<GPSTargetNavigation>(item) || item->Get<MapVehicle>();
}

// An inactive item or one without a point counts as no selection, so callers may use Point()
// untested.
Handle<NavigationItem> SelectedMarker() {
    Handle<NavigationItem> item = NavigationListener::Selected();
    return item && item->IsActive() && item->Point() ? item : nullptr;
}

// The place, moved no more than is needed to lie within so much of the middle.
Vector2 KeptWithin(Vector2 place, Vector2 room) {
    // Negative room, from a margin larger than the view, becomes zero and puts the place in the
    // middle. With room {100, 50} the place {130, -20} becomes {100, -20}.
    room = Max(room, {});
    return Min(room, Max(-room, place));
}

} // namespace

// Choosing

Vector3 MapCursor::Origin() const {
    return SelectedMarker() ? SelectedMarker()->WorldPosition()
                            : window->PlayerPosition().value_or(Vector3());
}

// The direction must be zero or of length one. Going right, a marker at {30, 10} costs 30 + 2 * 10
// = 50 and one at {40, 0} costs 40, so the second wins though it is farther off. With a zero
// direction the cost is twice the distance, which finds the nearest.
Handle<NavigationItem> MapCursor::NextFrom(const Vector3& world, Vector2 direction) const {
    constexpr float asideCost = 2; // a metre off the direction against one along it
    Handle<NavigationItem> best;
    float least = std::numeric_limits<float>::infinity();
    for (const Handle<NavigationItem>& item : window->ShownItems()) {
        Vector2 way = item->WorldPosition2D() - world.XZ();
        float along = Dot(way, direction), cost = along + asideCost * (way - direction * along).Length();
        // What lies behind or exactly abreast is left out, and with it the marker stepped from,
        // whose way is zero.
        if (cost >= least || (direction != Vector2() && along <= 0) || !CanBeChosen(item)) continue;
        least = cost;
        best = item;
    }
    return best;
}

bool MapCursor::Step(Vector2 direction) {
    if (!window) return false;
    // On a mirrored map right on the screen is towards lower x in the world, so x is turned before
    // the search.
    Handle<NavigationItem> next = NextFrom(Origin(), {direction.x * window->Side(), direction.y});
    if (!next) return false;
    Handle<GPSTargetNavigation> target = As<GPSTargetNavigation>(next);
    target ? target->Select() : NavigationListener::SetSelected(next);
    Reveal(*next);
    return true;
}

void MapCursor::Reveal(const NavigationItem& item) {
    constexpr Vector2 margin{220, 170}; // for its card
    // The picture moves by what the marker is out of bounds. In a view 1000 wide the room is 280:
    // a marker at 400 moves it by -120, one at 100 not at all.
    Vector2 place = window->PlaceInView(item.WorldPosition());
    window->MoveBy(KeptWithin(place, Rect().Size() / 2 - margin) - place);
}

// Beyond the last marker it leads on to the controls around it.
void MapCursor::OnMove(MoveEvent& e) {
    // The order must match the values of MoveDirection, which serve as the index.
    constexpr Vector2 directions[] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}};
    if (e.direction == MoveDirection::None || !Step(directions[int(e.direction)])) Selectable::OnMove(e);
}

void MapCursor::OnSubmit(UiEvent&) {
    if (!IsUsable()) return;
    WithClick([&] {
        Handle<NavigationItem> item = SelectedMarker();
        // Without a selection the press only picks the marker nearest to the player; the next
        // press acts on it.
        if (!item)
            Step({});
        else if (Handle<GPSTargetNavigation> target = As<GPSTargetNavigation>(item))
            target->Confirm();
        else if (Handle<MapVehicle> player = item->Get<MapVehicle>())
            player->OpenPlayerProfileWindow();
    });
}

bool MapCursor::HasKeys() const {
    return EventDispatcher::Current() && EventDispatcher::Current()->Selected().Get() == &Object();
}

void MapCursor::FollowStick() {
    // Two limits keep a stick that trembles around one of them from stepping again and again: once
    // beyond 0.7 it must fall to 0.35 before it can step anew.
    constexpr float out = 0.7f, back = 0.35f;
    Vector2 stick{input.Axis("MapSelectX"), input.Axis("MapSelectY")};
    // Kept up to date without the keys too, so a stick already held out when they arrive does not
    // step.
    bool wasOut = std::exchange(isStickOut, stick.Length() > (isStickOut ? back : out));
    if (isStickOut && !wasOut && HasKeys()) Step(stick.Normalized());
}

// Moving and zooming

void MapCursor::OnScroll(PointerEvent& e) {
    constexpr float notch = 1.2f;
    if (window->IsDragAvailable())
        window->ZoomAbout(window->PlaceOfPointer(e.position),
                          window->ZoomLevel() * std::pow(notch, e.scroll.y));
}

void MapCursor::OnFrame() {
    if (!window || !IsUsable()) return;
    // The same button leads from the map to the switches and from anywhere else back to the map.
    if (input.ButtonWentDown("MapSwitches"))
        HasKeys() && firstSwitch->IsActive() ? firstSwitch->Select() : Select();
    FollowStick();
    if (!window->IsDragAvailable()) return;
    float seconds = Clock::UnscaledFrameTime();
    auto push = [](const char* binding) { return std::max(input.Axis(binding), 0.0f); };
    Vector2 move{push("MapRight") - push("MapLeft"), push("MapUp") - push("MapDown")};
    // The picture goes against the push, so that the view goes with it.
    window->MoveBy(move * (-moveSpeed * seconds));
    float zoom = input.Axis("MapZoomIn") - input.Axis("MapZoomOut");
    if (zoom == 0) return;
    Vector2 about = SelectedMarker() ? window->PlaceInView(Origin()) : Vector2();
    // A marker out of view is zoomed about from the nearest edge. The power makes the speed
    // independent of the frame rate: half a second at rate 3 multiplies by about 1.73.
    window->ZoomAbout(KeptWithin(about, Rect().Size() / 2),
                      window->ZoomLevel() * std::pow(zoomRate, zoom * seconds));
}

// The selection

void MapCursor::OnLateFrame() {
    constexpr float gap = 52; // from the marker's middle to its card
    Handle<NavigationItem> item = SelectedMarker();
    Vector2 place = item ? window->PlaceInView(item->WorldPosition()) : Vector2();
    bool isSeen = item && KeptWithin(place, Rect().Size() / 2) == place;
    ring->Object().SetActive(isSeen);
    card->Object().SetActive(isSeen);
    if (!isSeen) {
        // Forgotten, so that the card is written afresh when a marker is next seen.
        described = nullptr;
        return;
    }
    ShowCard(*item);
    ring->SetAnchoredPosition(place);
    Vector2 room = (Rect().Size() - card->Size()) / 2;
    float rise = gap + card->Size().y / 2;
    // The card goes below the marker where it would not fit above. In a view 600 high with a card
    // of 100, room is 250 and rise 102: a marker at 160 would put it at 262, so it goes to 58.
    card->SetAnchoredPosition(KeptWithin(place + Vector2{0, place.y + rise > room.y ? -rise : rise}, room));
}

void MapCursor::ShowCard(const NavigationItem& item) {
    auto target = dynamic_cast<const GPSTargetNavigation*>(&item);
    std::optional<Vector3> player = window->PlayerPosition();
    // Rounded to tens, so 47 metres show as 50 and the labels change less often while driving.
    int metres = player ? 10 * int(std::lround(Distance(player->XZ(), item.WorldPosition2D()) / 10)) : 0;
    if (target && target->CannotBeReached()) metres = -1;
    if (described.Get() == &item && describedMetres == metres) return;
    described = NavigationListener::Selected();
    describedMetres = metres;
    std::string name = item.Point()->TranslatedName();
    nameLabel->Object().SetActive(!name.empty());
    nameLabel->SetRich(false); // it may be another player's
    nameLabel->SetTextDirectly(name);
    metres < 0 ? distanceLabel->SetText("map.noWay")
               : distanceLabel->SetText("map.metres", std::to_string(metres));
}

} // namespace Lotmark
