/*
 * Registers the fields of ghost recordings and of the mission's asset by name, and prepares and
 * checks recorded samples. GhostRecording::Of shifts a run so that it begins at 0, and IsPlayable
 * tells whether a run can be replayed.
 */
#include "game/rewind/ghosts/GhostData.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GhostRecord) {
    c.Name("GhostSystem.GhostRecord").FIELD(frameTime);
    c.FIELD(bodyPositionX).FIELD(bodyPositionY).FIELD(bodyPositionZ);
    c.FIELD(bodyRotationX).FIELD(bodyRotationY).FIELD(bodyRotationZ).FIELD(bodyRotationW);
}

DESCRIBE(GhostRecording) {
    c.Name("GhostSystem.GhostRecording").FIELD(recordArray);
}

DESCRIBE(GhostData) {
    c.Name("GhostSystem.GhostData").FIELD(id).FIELD(templateID).FIELD(recordInterval).FIELD(runOption);
    c.FIELD(collisionsEnabled).FIELD(arrowEnabled).FIELD(endTime).FIELD(customTemplatePath);
    c.FIELD(recordings).FIELD(playDelay);
}

DESCRIBE(MissionGhostData) {
    c.Base<Resource>().FIELD(missionID).FIELD(hasPrerecordedGhost).FIELD(recordingEnabled);
    c.FIELD(saveOnlyBetter).FIELD(ghosts);
}

void GhostRecord::SetPose(const Vector3& position, const Quaternion& rotation) {
    *this = {frameTime, position.x, position.y, position.z, rotation.x, rotation.y, rotation.z, rotation.w};
}

GhostRecording GhostRecording::Of(std::vector<GhostRecord> samples) {
    // Copied before the loop, since the first pass sets the front sample to 0. Times 5, 5.2 and
    // 5.4 become 0, 0.2 and 0.4.
    const float start = samples.empty() ? 0 : samples.front().frameTime;
    for (GhostRecord& sample : samples) sample.frameTime -= start;
    return {std::move(samples)};
}

bool GhostRecording::IsPlayable() const {
    auto isPose = [](const GhostRecord& sample) {
        auto [x, y, z, w] = sample.Rotation();
        // One sum catches NaN or infinity in the time or any coordinate. The rotation must be near
        // unit length, so a record left at its default zeros fails, being off by 1.
        return std::isfinite(sample.frameTime + sample.Position().LengthSquared()) &&
               std::abs(x * x + y * y + z * z + w * w - 1) < 0.1f;
    };
    // Emptiness needs its own test because all_of accepts an empty range. Equal neighbouring times
    // count as sorted.
    return !recordArray.empty() && std::ranges::all_of(recordArray, isPose) &&
           std::ranges::is_sorted(recordArray, {}, &GhostRecord::frameTime);
}

void MissionGhostData::SavGhosts(std::vector<GhostData> added) {
    for (std::size_t i = 0; i < added.size(); ++i) {
        added[i].id = std::to_string(i + ghosts.size()) + "_" + added[i].templateID;
        ghosts.push_back(std::move(added[i]));
    }
}

} // namespace Lotmark
