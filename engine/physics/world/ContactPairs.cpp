/*
 * Turns the contacts that Bullet holds after a step into pairs of touching objects, and tells
 * their components when a touch begins, lasts or ends. Find gathers the contacts, sorts them by
 * the numbers of the two objects, merges each run into one pair and compares the pairs with those
 * of the step before. Tell then calls the hooks from these lists. Pairs and points are stored as
 * seen from the side with the lower number and are turned round for the other side.
 */
#include "engine/physics/world/ContactPairs.h"

#include "engine/physics/world/HookTeller.h"
#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

namespace {

std::uint64_t NumberOf(const btCollisionObject& object) {
    if (const BodyState* body = BodyOf(object)) return body->number;
    return static_cast<const ColliderState*>(object.getUserPointer())->number;
}

// Bullet's normal points from the second body to the first, so the sum is the push on the first
// one.
Vector3 ImpulseOnFirst(const btManifoldPoint& point) {
    return FromBullet(point.m_normalWorldOnB * point.m_appliedImpulse +
                      point.m_lateralFrictionDir1 * point.m_appliedImpulseLateral1 +
                      point.m_lateralFrictionDir2 * point.m_appliedImpulseLateral2);
}

Handle<Collider> At(PhysicsWorld& world, int slot) {
    ColliderState* state = world.AtSlot(slot);
    return state ? &state->collider : nullptr;
}

} // namespace

const ContactPairs::Pair* ContactPairs::Earlier(const std::pair<std::uint64_t, std::uint64_t>& key) const {
    // The list is sorted by key because Find adds pairs in that order. The pointer holds until the
    // next Find.
    auto found = std::ranges::lower_bound(before, key, {}, &Pair::Key);
    return found != before.end() && found->Key() == key ? &*found : nullptr;
}

void ContactPairs::Collect(PhysicsWorld& world) {
    touches.clear();
    world.bullet.VisitContacts([&](const btPersistentManifold& contact) {
        // An empty contact would keep an earlier pair alive, and TellSide relies on each pair
        // having at least one point.
        if (contact.getNumContacts() == 0) return;
        std::uint64_t a = NumberOf(*contact.getBody0()), b = NumberOf(*contact.getBody1());
        // The smaller number comes first, so a pair has the same key whichever way round Bullet
        // holds it. The index keeps the order of the visit among equal keys.
        touches.push_back({std::minmax(a, b), int(touches.size()), &contact});
    });
    std::ranges::sort(touches, std::less());
}

void ContactPairs::AddPair(PhysicsWorld& world, std::span<const Touch> parts) {
    Pair pair;
    const Pair* earlier = Earlier(parts[0].key);
    pair.isNew = !earlier;
    if (earlier) pair.wasTold = earlier->wasTold;
    pair.firstPoint = points.size();
    // A new pair needs a real touch, but an earlier one lasts as long as Bullet keeps its contact.
    // With a gap of 1 cm and no impulse, the first is dropped and the second goes on, which
    // prevents flickering.
    bool isTouching = earlier; // Bullet keeps a contact while the gap is below 2 cm
    for (const Touch& touch : parts) {
        const btPersistentManifold& contact = *touch.points;
        bool isFirst = NumberOf(*contact.getBody0()) == touch.key.first;
        for (int i = 0; i < contact.getNumContacts(); ++i) {
            const btManifoldPoint& point = contact.getContactPoint(i);
            isTouching |= point.getDistance() <= 0 || point.m_appliedImpulse > 0;
            // If Bullet's first body has number 9 and its second 4, the key is (4, 9): normal and
            // impulse change sign and the colliders swap.
            float sign = isFirst ? 1 : -1;
            pair.impulse += ImpulseOnFirst(point) * sign;
            Handle<Collider> a = At(world, point.m_index0), b = At(world, point.m_index1);
            if (!isFirst) std::swap(a, b);
            points.push_back({FromBullet(point.getPositionWorldOnB()),
                              FromBullet(point.m_normalWorldOnB) * sign, point.getDistance(), a, b});
        }
    }
    if (!isTouching) {
        // Takes back the points added above, so that no pair's range includes them.
        points.resize(pair.firstPoint);
        return;
    }
    pair.pointCount = points.size() - pair.firstPoint;
    const btPersistentManifold& contact = *parts[0].points;
    for (const btCollisionObject* object : {contact.getBody0(), contact.getBody1()}) {
        Side& side = pair.sides[NumberOf(*object) == parts[0].key.first ? 0 : 1];
        side.number = NumberOf(*object);
        if (BodyState* body = BodyOf(*object)) {
            side.object = &body->body.Object();
            side.body = &body->body;
            side.velocity = body->velocityBefore;
        } else {
            side.collider = &static_cast<ColliderState*>(object->getUserPointer())->collider;
            side.object = &side.collider->Object();
        }
    }
    pairs.push_back(pair);
}

void ContactPairs::Find(PhysicsWorld& world) {
    // The last pairs must be set aside first, as AddPair looks them up for isNew and wasTold.
    std::swap(pairs, before);
    pairs.clear();
    points.clear();
    ended.clear();
    Collect(world);
    for (std::size_t first = 0; first < touches.size();) {
        std::size_t end = first + 1;
        while (end < touches.size() && touches[end].key == touches[first].key) ++end;
        AddPair(world, {&touches[first], end - first});
        first = end;
    }
    for (const Pair& pair : before) {
        if (!std::ranges::binary_search(pairs, pair.Key(), {}, &Pair::Key)) ended.push_back(pair);
    }
}

void ContactPairs::Tell() {
    for (Pair& pair : ended) TellBoth(pair, Hook::ContactExit);
    ended.clear();
    for (Pair& pair : pairs) {
        if (pair.isNew) TellBoth(pair, Hook::ContactEnter);
    }
    for (Pair& pair : pairs) {
        if (!pair.isNew) TellBoth(pair, Hook::ContactStay);
    }
}

void ContactPairs::TellBoth(Pair& pair, Hook hook) {
    for (int own : {0, 1}) {
        if (!pair.sides[own].IsActive()) continue;
        // A side hears of staying and ending only if it heard of the beginning. If the first
        // side's hook switches the second side off, the second is skipped and its wasTold stays
        // false for as long as the pair lasts.
        if (hook == Hook::ContactEnter) pair.wasTold[own] = pair.sides[1 - own].IsActive();
        if (pair.wasTold[own]) TellSide(pair, own, hook);
    }
}

void ContactPairs::TellSide(Pair& pair, int own, Hook hook) {
    const Side &mine = pair.sides[own], &other = pair.sides[1 - own];
    Contact contact{other.object, other.body, nullptr, nullptr, {}, {}, {}};
    bool isPrepared = false;
    auto prepare = [&] {
        // Runs once, and only when some component takes the hook. An ended pair has no points left
        // to show, since Find has cleared them.
        if (std::exchange(isPrepared, true) || hook == Hook::ContactExit) return;
        auto first = points.begin() + std::ptrdiff_t(pair.firstPoint);
        shownPoints.assign(first, first + std::ptrdiff_t(pair.pointCount));
        for (ContactPoint& point : shownPoints) {
            if (own == 0) continue;
            std::swap(point.own, point.other);
            point.normal = -point.normal;
        }
        contact.ownCollider = shownPoints[0].own;
        contact.otherCollider = shownPoints[0].other;
        contact.points = shownPoints;
        contact.relativeVelocity = other.velocity - mine.velocity;
        contact.impulse = own == 0 ? pair.impulse : -pair.impulse;
    };
    auto tell = [&](const char* name, void (Component::*method)(const Contact&)) {
        HookTeller::Tell(*mine.object, hook, name, [&](Component& component) {
            prepare();
            (component.*method)(contact);
        });
    };
    if (hook == Hook::ContactEnter) tell("OnContactEnter", &Component::OnContactEnter);
    if (hook == Hook::ContactStay) tell("OnContactStay", &Component::OnContactStay);
    if (hook == Hook::ContactExit) tell("OnContactExit", &Component::OnContactExit);
}

} // namespace engine
