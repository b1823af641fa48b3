/*
 * Tracks which colliders overlap a trigger and tells both sides when that begins, lasts or ends.
 * Find gathers the present pairs and merges them with those of the call before, which leaves the
 * result in inside and ended. Tell then calls the hooks from copies of both. It belongs after each
 * Find, because the next Find clears ended and exits not yet told would be lost.
 */
#include "engine/physics/world/TriggerPairs.h"

#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/world/BulletWorld.h"
#include "engine/physics/world/HookTeller.h"
#include "engine/physics/world/Overlap.h"
#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

void TriggerPairs::Test(ColliderState& a, ColliderState& b) {
    if (!a.form || !b.form || !LayersMeet(a.layer, b.layer)) return;
    if (!a.WorldBounds().Intersects(b.WorldBounds())) return;
    PlacedShape first{a.placed.shape, a.WorldPose()}, second{b.placed.shape, b.WorldPose()};
    if (!Overlap(first, *a.form, second, *b.form)) return;
    Pair pair;
    pair.sides = {Side{a.number, &a.collider}, Side{b.number, &b.collider}};
    // The lower number goes first, so two colliders have the same key in whichever order they
    // come.
    if (a.number > b.number) std::swap(pair.sides[0], pair.sides[1]);
    touching.push_back(pair);
}

void TriggerPairs::Collect(PhysicsWorld& world) {
    touching.clear();
    world.bullet.VisitPairs([&](btCollisionObject& a, btCollisionObject& b) {
        bool isFirst = KindOf(a) == ObjectKind::Trigger;
        if (!isFirst && KindOf(b) != ObjectKind::Trigger) return;
        auto& trigger = *static_cast<ColliderState*>((isFirst ? a : b).getUserPointer());
        btCollisionObject& other = isFirst ? b : a;
        if (KindOf(other) != ObjectKind::Body) {
            return Test(trigger, *static_cast<ColliderState*>(other.getUserPointer()));
        }
        // A body is one object in Bullet but may have many colliders, so each solid one makes a
        // pair of its own with the trigger.
        for (ColliderState* part : BodyOf(other)->colliders) {
            if (!part->isTrigger) Test(trigger, *part);
        }
    });
    // Find walks this list and the old one side by side, which works only if both are sorted by
    // key.
    std::ranges::sort(touching, {}, &Pair::Key);
}

// With old pairs (1,2) and (3,4) and touching (1,2) and (2,5), the first stays, (2,5) enters as
// new and (3,4) ends. Pairs are added in key order, so inside is sorted for the next call.
void TriggerPairs::Find(PhysicsWorld& world) {
    Collect(world);
    std::swap(inside, before);
    inside.clear();
    ended.clear();
    auto now = touching.begin();
    for (Pair& old : before) {
        for (; now != touching.end() && now->Key() < old.Key(); ++now) inside.push_back(*now);
        bool isStill = now != touching.end() && now->Key() == old.Key();
        if (isStill) ++now;
        old.isNew = false;
        // A pair that no longer touches because a body has its collisions off is kept without an
        // exit, and is not entered anew when it touches again. The colliders are followed
        // unchecked here, so Drop must have removed destroyed ones before.
        old.isSuspended = !isStill && std::ranges::any_of(old.sides, [](const Side& side) {
            return !side.collider->Body() ? false : !side.collider->Body()->HasCollisions();
        });
        (isStill || old.isSuspended ? inside : ended).push_back(old);
    }
    inside.insert(inside.end(), now, touching.end());
}

void TriggerPairs::Tell() {
    telling = inside;
    // The swap empties ended before any hook runs, so a later Tell does not repeat these exits.
    std::swap(leaving, ended);
    ended.clear();
    for (const Pair& pair : leaving) TellBoth(pair, Hook::TriggerExit);
    for (const Pair& pair : telling) {
        if (pair.isNew) TellBoth(pair, Hook::TriggerEnter);
    }
    for (const Pair& pair : telling) {
        if (!pair.isNew && !pair.isSuspended) TellBoth(pair, Hook::TriggerStay);
    }
}

void TriggerPairs::TellBoth(const Pair& pair, Hook hook) {
    // Checked again for each side, since the hook of the first may switch off either collider.
    for (int own : {0, 1}) {
        // A side that was switched off meanwhile, even if it is on again, ended the pair.
        bool isWhole = std::ranges::all_of(pair.sides, [](const Side& side) {
            return side.collider && ColliderState::NumberOf(*side.collider) == side.number;
        });
        if (isWhole) TellSide(*pair.sides[own].collider, *pair.sides[1 - own].collider, hook);
    }
}

void TriggerPairs::TellSide(Collider& own, Collider& other, Hook hook) {
    // A trigger speaks for its own object only: else every near pass of a car's boxes would count as a hit.
    Handle<RigidBody> body = own.IsTrigger() ? nullptr : own.Body();
    SceneObject& object = body ? body->Object() : own.Object();
    auto tell = [&](const char* name, void (Component::*method)(Handle<Collider>)) {
        HookTeller::Tell(object, hook, name, [&](Component& component) { (component.*method)(&other); });
    };
    if (hook == Hook::TriggerEnter) tell("OnTriggerEnter", &Component::OnTriggerEnter);
    if (hook == Hook::TriggerStay) tell("OnTriggerStay", &Component::OnTriggerStay);
    if (hook == Hook::TriggerExit) tell("OnTriggerExit", &Component::OnTriggerExit);
}

// The copies that Tell is walking are left as they are; TellBoth skips their dead pairs by number.
void TriggerPairs::Drop(const Collider& collider) {
    auto isOf = [&](const Pair& pair) {
        return pair.sides[0].collider.Get() == &collider || pair.sides[1].collider.Get() == &collider;
    };
    std::erase_if(inside, isOf);
    std::erase_if(ended, isOf);
}

// Suspended pairs count as inside too. Of two overlapping triggers, each finds the other.
std::vector<Handle<Collider>> TriggerPairs::Inside(const Collider& trigger) const {
    std::vector<Handle<Collider>> found;
    for (const Pair& pair : inside) {
        for (int own : {0, 1}) {
            if (pair.sides[own].collider.Get() == &trigger) found.push_back(pair.sides[1 - own].collider);
        }
    }
    return found;
}

} // namespace engine
