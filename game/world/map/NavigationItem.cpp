/*
 * Keeps what a marker needs to be placed and coloured for its point, while its window decides
 * where it goes and whether it shows. SetPoint links marker and point, and WorldPosition then
 * reads the followed transform or the remembered place. The initial colour comes from the images
 * themselves, so it must be read before a state's colour covers it.
 */
#include "game/world/map/NavigationItem.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavigationLayer) {
    c.VALUE(BACKGROUND).VALUE(MIDDLE).VALUE(FRONT).VALUE(OVERGROUND);
}

DESCRIBE(NavigationItem) {
    c.Base<UiComponent>();
    c.FIELD(Layer).FIELD(_Icons).FIELD(symbol).FIELD(InRange).FIELD(OutOfRange);
    c.FIELD(overrideAlpha).FIELD(alwaysVisible).FIELD(_InitialColor);
}

DESCRIBE(NavigationIcon) {
    c.Base<Component>();
}

void NavigationItem::SetPoint(NavigationPoint& shown) {
    point = &shown;
    worldPosition = shown.Transform().Position();
    if (Handle<MovingNavigationPoint> moving = As<MovingNavigationPoint>(point))
        followed = moving->FollowTransform();
    if (symbol && shown.icon) symbol->SetSprite(shown.icon);
}

Vector3 NavigationItem::WorldPosition() const {
    // A point that does not move has nothing to follow, so the place from SetPoint counts.
    const engine::Transform* moving = followed.Get();
    return moving ? moving->Position() : worldPosition;
}

void NavigationItem::SetInRadarRange(bool isIn) {
    // It starts as in range, so a first call with true touches neither object.
    if (std::exchange(isInRadarRange, isIn) == isIn) return;
    if (InRange) InRange->SetActive(isIn);
    if (OutOfRange) OutOfRange->SetActive(!isIn);
}

void NavigationItem::SetActive(bool active) {
    if (Object().IsActiveSelf() == active) return;
    Object().SetActive(active);
    // The point's state can have changed without this marker being told, so its colour is fetched
    // anew.
    if (point) SetStateColor(point->State());
}

void NavigationItem::SetActiveWithoutStateUpdate(bool active) {
    Object().SetActive(active);
}

void NavigationItem::Unlock() {
    if (point && point->CanBeDiscovered()) Unlocked.Raise(*this);
}

void NavigationItem::SetPosition(Vector2 position) {
    Rect().SetAnchoredPosition(position);
}

void NavigationItem::SetViewPosition(float x) {
    // Both anchors get the same point, so the parent's size does not stretch the marker.
    Vector2 anchor{x, Rect().AnchorMin().y};
    Rect().SetAnchors(anchor, anchor);
}

void NavigationItem::SetSize(float size) {
    Rect().SetSizeDelta({size, size});
}

const std::vector<Handle<Image>>& NavigationItem::Icons() {
    if (_Icons.empty()) _Icons = Object().GetAllBelow<Image>(true);
    return _Icons;
}

Color NavigationItem::InitialColor() {
    // Four zeros mean not yet read; the first icon's colour is then kept for later resets.
    if (_InitialColor == Color{0, 0, 0, 0} && !Icons().empty()) _InitialColor = Icons().front()->Color();
    return _InitialColor;
}

void NavigationItem::SetColor(const Color& color) {
    for (const Handle<Image>& image : Icons())
        image->SetColor({color.r, color.g, color.b, overrideAlpha ? color.a : image->Color().a});
}

void NavigationItem::SetStateColor(const std::optional<NavigationPointState>& state) {
    Color own = InitialColor(); // read before the first state covers it
    SetColor(state ? state->color : own);
}

void NavigationListener::SetSelected(Handle<NavigationItem> item) {
    // Set before the event, so a listener that asks Selected gets the new one.
    selected = item;
    NavigationItemChanged.Raise(item);
}

} // namespace Lotmark
