/*
 * Shows one list of snapshots in two ways. Load fills it from a recording and TransportData from
 * another component. GetHeader and GetString turn it into tabbed text on request, while OnFrame
 * draws marks for it. The switches for position, predicted position and velocity act on both the
 * text and the marks.
 */
#include "tools/debug/spare/NetworkObjectViewer.h"

#include "engine/base/Format.h"
#include "engine/render/DebugDraw.h"
#include "game/multiplayer/cars/SnapshotPlayback.h"
#include "tools/debug/spare/NetworkingViewRecorder.h"
#include "tools/debug/spare/RecordingFile.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(NetworkObjectViewer) {
    c.Base<Component>().FIELD(dataFile).FIELD(transporterObject).METHOD(Load).METHOD(TransportData);
    c.FIELD(sendTimestamp).FIELD(sendDelta).FIELD(reciveTimestamp).FIELD(reciveDelta);
    c.FIELD(sendReciveDelta).FIELD(position).FIELD(predictedPosition).FIELD(velocity).FIELD(drawGizmos);
    c.FIELD(rotation).FIELD(rotationExtrapolation).FIELD(rotationMagnitude).FIELD(vectorMagnitude);
    c.FIELD(gizmoSize).FIELD(focusIndex).FIELD(startRange).FIELD(endRange).FIELD(positionColor);
    c.FIELD(rotationColor).FIELD(rotationExtrapolationColor).FIELD(predictedPositionColor);
    c.FIELD(velocityColor).FIELD(velocityModColor).FIELD(velocityMidColor).FIELD(focusColor);
}

namespace {

// A hidden column adds nothing, not even its tab, so the header and the rows line up as long as
// both are made with the same switches.
std::string Column(bool isShown, const std::string& text) {
    return isShown ? text + "\t" : "";
}

std::string VectorCell(const Vector3& v) {
    return Format("({0:00.00}, {1:00.00}, {2:00.00})", v.x, v.y, v.z);
}

} // namespace

void NetworkObjectViewer::Load() {
    RecordingFile::Load(dataFile, data);
}

void NetworkObjectViewer::TransportData() {
    // The cast gives null for no component or for one that isn't a transporter, and the present
    // data is then kept.
    if (auto* source = dynamic_cast<INetworkDataTransporter*>(transporterObject.Get()))
        data = source->Transport();
}

std::string NetworkObjectViewer::GetHeader() const {
    // The columns must come in the same order as in GetString, since nothing but their place ties
    // a title to its values.
    return "[id]\t" + Column(sendTimestamp, "SendTime") + Column(sendDelta, "delta") +
           Column(reciveTimestamp, "ReciveTime") + Column(reciveDelta, "delta") +
           Column(sendReciveDelta, "S/R Δ") + Column(position, "Position") +
           Column(predictedPosition, "PredictedPosition") + Column(velocity, "Velocity");
}

std::string NetworkObjectViewer::GetString(int index) const {
    // An index outside the data throws here, before any cell is made.
    const Snapshot& row = data.at(index);
    return Format("[{0:00}]\t", index) + Column(sendTimestamp, Format("{0:00000.000}", row.sendTimestamp)) +
           Column(sendDelta, GetSendDelta(index)) +
           Column(reciveTimestamp, Format("{0:00000.000}", row.reciveTimestamp)) +
           Column(reciveDelta, GetReceiveDelta(index)) + Column(sendReciveDelta, GetSendReceiveDelta(index)) +
           Column(position, VectorCell(row.position)) +
           Column(predictedPosition, VectorCell(row.predictedPosition)) +
           Column(velocity, VectorCell(row.velocity));
}

std::string NetworkObjectViewer::Delta(int index, float Snapshot::*time) const {
    // The first row has no row before it and shows a difference of 0. Unlike GetString, an index
    // out of range also gives 0 here and doesn't throw.
    bool hasTwo = index > 0 && index < std::ssize(data);
    return GetFormattedDeltaString(hasTwo ? data[index].*time - data[index - 1].*time : 0);
}

std::string NetworkObjectViewer::GetSendDelta(int index) const {
    return Delta(index, &Snapshot::sendTimestamp);
}

std::string NetworkObjectViewer::GetReceiveDelta(int index) const {
    return Delta(index, &Snapshot::reciveTimestamp);
}

std::string NetworkObjectViewer::GetSendReceiveDelta(int index) const {
    return GetFormattedDeltaString(data.at(index).reciveTimestamp - data.at(index).sendTimestamp);
}

std::string NetworkObjectViewer::GetFormattedDeltaString(float delta) {
    // The colour is the second argument though it stands first in the text. A difference of 0.1
    // seconds is green, 0.3 is red, and 0.2 lies halfway.
    return Format("<color=#{1}>{0:0.000}</color>", delta, GetColor(delta, 0.1f, 0.3f));
}

std::string NetworkObjectViewer::GetColor(float value, float min, float max) {
    return Lerp(Color::Green(), Color::Red(), InverseLerp(min, max, value)).ToHex();
}

bool NetworkObjectViewer::IsValidTimestamp(int index) const {
    return SnapshotPlayback::TimestampValid(data.at(index));
}

void NetworkObjectViewer::OnFrame() {
    // Either switch turns all the marks off; the text doesn't depend on them.
    if (!DebugDraw::isOn || !drawGizmos) return;
    for (int index = 0; index < std::ssize(data); ++index) {
        DrawPose(index);
        if (velocity) DrawVelocity(index);
    }
}

void NetworkObjectViewer::DrawPose(int index) const {
    const Snapshot& shot = data[index];
    const Vector3 ahead = Vector3::Forward() * rotationMagnitude;
    bool isInFocus = index == focusIndex;
    if (position) DebugDraw::Sphere(shot.position, gizmoSize, positionColor);
    // A little larger than the position's own sphere, so that it encloses it.
    if (position && isInFocus) DebugDraw::Sphere(shot.position, 1.16f * gizmoSize, focusColor);
    if (rotation) DebugDraw::Ray(shot.position, shot.rotation * ahead, rotationColor);
    // Guesses this rotation from the two snapshots before it, carried on to this one's send time,
    // so the line can be compared with that of the recorded rotation. The check on the index also
    // keeps index - 2 inside the data.
    if (rotationExtrapolation && index >= 3) {
        const Snapshot &first = data[index - 2], &second = data[index - 1];
        Quaternion guess = SnapshotPlayback::RotationExtrapolation(
            first.rotation, first.sendTimestamp, second.rotation, second.sendTimestamp, shot.sendTimestamp);
        DebugDraw::Ray(shot.position, guess * ahead, rotationExtrapolationColor);
    }
    // Both ends of the range count, so the default of 0 to 0 shows the first snapshot alone.
    if (predictedPosition && index >= startRange && index <= endRange)
        DebugDraw::Sphere(shot.predictedPosition, (isInFocus ? 0.9f : 0.7f) * gizmoSize,
                          predictedPositionColor);
}

// How far it has come while the snapshot was on its way: straight on, and by two ways of bending that.
void NetworkObjectViewer::DrawVelocity(int index) const {
    const Snapshot& shot = data[index];
    bool isValid = IsValidTimestamp(index);
    // Without valid times there is no travel time to use, so a fixed tenth of a second stands in
    // and the mark turns red.
    float seconds = isValid ? shot.reciveTimestamp - shot.sendTimestamp : 0.1f;
    auto draw = [&](const Vector3& way, const Color& color) {
        // Only the line is scaled by vectorMagnitude; the sphere marks the true distance. With a
        // velocity of 20, 0.05 seconds and a magnitude of 3, the line is 3 long and the sphere
        // sits at 1.
        DebugDraw::Ray(shot.position, way * seconds * vectorMagnitude, color);
        DebugDraw::Sphere(shot.position + way * seconds, 0.33f * gizmoSize, color);
    };
    draw(shot.velocity, isValid ? velocityColor : Color::Red());
    // The bent ways need a real travel time, and the next line divides by it.
    if (!isValid || seconds == 0) return;
    Vector3 turn = shot.angularVelocity / seconds;
    draw(Quaternion::Euler(turn / 3.14f) * shot.velocity, velocityModColor);
    draw(Slerp(Quaternion::Euler(shot.velocity), Quaternion::Euler(turn * 0.5f), 0.5f) * shot.velocity,
         velocityMidColor);
}

} // namespace Lotmark::Multiplayer
