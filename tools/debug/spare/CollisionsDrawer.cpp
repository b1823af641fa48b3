/*
 * Draws the recorder's frames as boxes joined by lines. OnFrame first gives new ids a colour, then
 * fits startFrame and endFrame to the recording, and calls Draw for the records in that window.
 * viewIds and colors are parallel lists that CollectIds extends together, and lastPositions
 * carries a car's place from one record to the next within a single pass. The recording methods
 * pass straight to CollisionsRecorder, which owns the data.
 */
#include "tools/debug/spare/CollisionsDrawer.h"

#include "engine/base/Random.h"
#include "engine/render/DebugDraw.h"
#include "tools/debug/spare/CollisionsRecorder.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(CollisionsDrawer) {
    c.Base<Component>().FIELD(startFrame).FIELD(endFrame).FIELD(frameOffset).FIELD(drawCollisions);
    c.FIELD(collisionColor).FIELD(contactSize).FIELD(followId);
    c.METHOD(EnableRecording).METHOD(DisableRecording).METHOD(ClearData).METHOD(SaveData);
}

void CollisionsDrawer::EnableRecording() {
    CollisionsRecorder::StartRecording();
}

void CollisionsDrawer::DisableRecording() {
    CollisionsRecorder::StopRecording();
}

void CollisionsDrawer::ClearData() {
    CollisionsRecorder::ClearData();
}

void CollisionsDrawer::SaveData() {
    CollisionsRecorder::SaveData();
}

int CollisionsDrawer::followViewId() const {
    return followId >= 0 && followId < std::ssize(viewIds) ? viewIds[followId] : -1;
}

Color CollisionsDrawer::GetColorForId(int id) const {
    // An id that isn't found gives the length of viewIds, which is past the end of colors too, as
    // the lists grow together.
    auto index = std::ranges::find(viewIds, id) - viewIds.begin();
    return index < std::ssize(colors) ? colors[index] : Color::White();
}

void CollisionsDrawer::CollectIds() {
    for (const FrameCollisionData& frame : CollisionsRecorder::FrameData()) {
        for (const CollisionData& record : frame.data) {
            if (std::ranges::count(viewIds, record.id) > 0) continue;
            viewIds.push_back(record.id);
            // The id seeds the generator, so a car gets the same hue whenever the lists are
            // rebuilt.
            colors.push_back(Color::FromHsv(Random(record.id).Value(), 1, 1));
        }
    }
}

void CollisionsDrawer::OnFrame() {
    if (!DebugDraw::isOn) return;
    const std::vector<FrameCollisionData>& frames = CollisionsRecorder::FrameData();
    dataCount = int(frames.size());
    drawnBoxes = 0;
    if (frames.empty()) return;
    CollectIds();
    // With frames 100 to 611 recorded and both limits at 0, both become 100 and one frame is
    // drawn. As the recorder drops old frames, the start moves up with the front.
    startFrame = std::max(frames.front().frame, std::min(startFrame, endFrame));
    endFrame = std::max(0, std::min(std::max(startFrame, endFrame), frames.back().frame));

    lastPositions.clear();
    for (const FrameCollisionData& frame : frames) {
        if (frame.frame < startFrame + frameOffset || frame.frame > endFrame + frameOffset) continue;
        for (const CollisionData& record : frame.data) Draw(record);
    }
}

void CollisionsDrawer::Draw(const CollisionData& record) {
    ++drawnBoxes;
    Color color = GetColorForId(record.id);
    DebugDraw::Box({record.center, record.size}, color, 0,
                   Matrix4::Pose(record.position, record.rotation, {1, 1, 1}));
    // The first record of a car inserts its own position, giving a line of no length; later ones
    // start from the record before.
    Vector3& last = lastPositions.try_emplace(record.id, record.position).first->second;
    DebugDraw::Line(std::exchange(last, record.position), record.position, color);
    if (!drawCollisions) return;
    for (const CollisionInternalData& collision : record.collisions) {
        for (const ContactPointData& contact : collision.contacts)
            DebugDraw::Sphere(contact.point, contactSize, collisionColor);
    }
}

} // namespace Lotmark::Multiplayer
