/*
 * Copies live physics contacts into plain records that hold no handles to the colliders, so they
 * can outlast them. CollisionInternalData::Of takes a whole contact and calls ContactPointData::Of
 * for each point, and both use ColliderData::Of for the colliders. A point stores both of its
 * colliders in full, so one that touches at several points is copied several times.
 */
#include "tools/debug/spare/CollisionRecords.h"

#include "engine/physics/Contact.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(ColliderData) {
    c.FIELD(matrix).FIELD(bounds).FIELD(type).FIELD(meshPath);
}
DESCRIBE(ContactPointData) {
    c.FIELD(point).FIELD(normal).FIELD(thisCollider).FIELD(otherCollider).FIELD(separation);
}
DESCRIBE(CollisionInternalData) {
    c.FIELD(impulse).FIELD(relativeVelocity).FIELD(collider).FIELD(contactCount).FIELD(contacts);
}
DESCRIBE(CollisionData) {
    c.FIELD(id).FIELD(frame).FIELD(position).FIELD(center).FIELD(size).FIELD(rotation).FIELD(collisions);
}
DESCRIBE(FrameCollisionData) {
    c.FIELD(frame).FIELD(data);
}

ColliderData ColliderData::Of(const Handle<Collider>& collider) {
    ColliderData record;
    // A missing collider gives a record with an empty matrix, so a reader can't count on 16
    // floats.
    if (!collider) return record;
    // Goes through the 4 by 4 matrix a row at a time: i = 6 is row 1, column 2.
    for (int i = 0; i < 16; ++i) record.matrix.push_back(collider->Transform().World()(i / 4, i % 4));
    record.bounds = collider->Bounds();
    record.type = collider->GetClass().Name();
    return record;
}

ContactPointData ContactPointData::Of(const ContactPoint& contact) {
    return {contact.position, contact.normal, ColliderData::Of(contact.own), ColliderData::Of(contact.other),
            contact.separation};
}

CollisionInternalData CollisionInternalData::Of(const Contact& collision) {
    CollisionInternalData record = {collision.impulse,
                                    collision.relativeVelocity,
                                    ColliderData::Of(collision.otherCollider),
                                    int(collision.points.size()),
                                    {}};
    for (const ContactPoint& point : collision.points) record.contacts.push_back(ContactPointData::Of(point));
    return record;
}

} // namespace Lotmark::Multiplayer
