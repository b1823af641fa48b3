/*
 * Keeps the list of colliders inside and compares it with what physics reports for all volumes on
 * the owner's object. Both Enter and Leave first weed out entries that vanished without an exit,
 * then answer from the size of the list.
 */
#include "game/world/triggers/TriggerVisitors.h"

#include "engine/physics/Collider.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

namespace {

std::vector<Handle<Collider>> CollidersIn(const Component& owner) {
    std::vector<Handle<Collider>> found;
    for (const Handle<Collider>& volume : owner.Object().GetAll<Collider>())
        std::ranges::copy(volume->Inside(), std::back_inserter(found));
    return found;
}

void KeepOnly(std::vector<Handle<Collider>>& counted, const std::vector<Handle<Collider>>& present) {
    std::erase_if(counted, [&](const auto& each) { return !each || std::ranges::count(present, each) == 0; });
}

} // namespace

bool TriggerVisitors::Enter(const Component& owner, Visitor visitor) {
    std::vector<Visitor> present = CollidersIn(owner);
    KeepOnly(visitors, present);
    // A real entry into a second volume finds 1 counted and 2 present. With 1 counted and 1
    // present, the old entry is stale, so the list starts anew and this counts as the first.
    bool wasSwitchedOff = std::ranges::count(visitors, visitor) >= std::ranges::count(present, visitor);
    if (wasSwitchedOff) visitors.clear();
    visitors.push_back(visitor);
    return visitors.size() == 1;
}

bool TriggerVisitors::Leave(const Component& owner, Visitor visitor) {
    auto found = std::ranges::find(visitors, visitor);
    if (found == visitors.end()) return false;
    visitors.erase(found);
    // If two were counted and the other was switched off, this exit empties the list and is the
    // last.
    KeepOnly(visitors, CollidersIn(owner));
    return visitors.empty();
}

TriggerVisitors::Visitor TriggerVisitors::First() const {
    auto living = std::ranges::find_if(visitors, [](const Visitor& each) { return bool(each); });
    return living != visitors.end() ? *living : nullptr;
}

} // namespace Lotmark
