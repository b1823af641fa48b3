/*
 * Turns the player's way into and out of a zone into calls on one InGameCanvas, in two opposite
 * senses. The first collider with the tag becomes the visitor, and others are ignored until that
 * same one leaves.
 */
#include "game/screens/signs/InGameCanvasTrigger.h"

#include "engine/physics/Collider.h"
#include "framework/core/logging/Log.h"
#include "game/common/util/Util.h"
#include "game/screens/signs/InGameCanvas.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(InGameCanvasTrigger) {
    c.Base<Component>().FIELD(playerTag).FIELD(timeToBePlayed).FIELD(canvas);
}
DESCRIBE(InGameCanvasHideTrigger) {
    c.Base<Component>().FIELD(playerTag).FIELD(canvas);
}

namespace {

// The tag may be on the collider's own object or on the root of its hierarchy, so a part of a car
// is recognised by the car's tag.
bool BearsTag(const Collider& collider, const std::string& tag) {
    return collider.Object().Tag() == tag || Util::RootOf(collider.Object()).Tag() == tag;
}

} // namespace

bool InGameCanvasTrigger::HasCanvas() const {
    if (!canvas) Nembrio::Log::Error("Canvas You are trying access is null");
    return bool(canvas);
}

void InGameCanvasTrigger::OnTriggerEnter(Handle<Collider> other) {
    if (visitor || !BearsTag(*other, playerTag)) return;
    visitor = other;
    // The visitor is already stored here, so the exit is matched even if nothing was shown. With
    // timeToBePlayed = 2 the third entry ends here.
    if (!HasCanvas() || (timeToBePlayed != -1 && timePlayed >= timeToBePlayed)) return;
    ++timePlayed;
    canvas->OnShow();
}

void InGameCanvasTrigger::OnTriggerExit(Handle<Collider> other) {
    if (other != visitor) return;
    visitor = nullptr;
    if (HasCanvas()) canvas->OnHide();
}

void InGameCanvasHideTrigger::OnTriggerEnter(Handle<Collider> other) {
    if (visitor || !BearsTag(*other, playerTag)) return;
    visitor = other;
    if (canvas) canvas->OnHide();
}

void InGameCanvasHideTrigger::OnTriggerExit(Handle<Collider> other) {
    if (other != visitor) return;
    visitor = nullptr;
    if (canvas) canvas->OnShow();
}

} // namespace Lotmark
