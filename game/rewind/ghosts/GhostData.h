#pragma once

#include "engine/base/Quaternion.h"
#include "engine/base/Vector3.h"
#include "engine/scene/Resources.h"

namespace Lotmark {

// Where a recorded object was in the world. The names of all these fields are in players' saves.
struct GhostRecord {
    float frameTime = -1; // seconds
    float bodyPositionX = 0, bodyPositionY = 0, bodyPositionZ = 0;
    float bodyRotationX = 0, bodyRotationY = 0, bodyRotationZ = 0, bodyRotationW = 0;

    engine::Vector3 Position() const { return {bodyPositionX, bodyPositionY, bodyPositionZ}; }
    engine::Quaternion Rotation() const {
        return {bodyRotationX, bodyRotationY, bodyRotationZ, bodyRotationW};
    }
    void SetPose(const engine::Vector3& position, const engine::Quaternion& rotation);
};

// The run of one object.
struct GhostRecording {
    std::vector<GhostRecord> recordArray; // the first at time 0

    static GhostRecording Of(std::vector<GhostRecord> samples);
    bool IsPlayable() const; // it has samples, all of them poses, in the order of their times
};

// When a ghost starts.
namespace RunOptions {
constexpr const char* standard = "standardStartToEnd";       // at each start of the game
constexpr const char* timeAttack = "timeAttack";             // so too, but only one of them, by the best time
constexpr const char* triggerActivated = "triggerActivated"; // when the player enters its GhostTrigger
constexpr const char* timeActivated = "timeActivated";       // at the first start of the game only
constexpr const char* takeRandom = "takeRandom";             // like standard, but only one of them, by chance
} // namespace RunOptions

// The run of one vehicle with its trailers.
struct GhostData {
    std::string id;
    std::string templateID;   // the vehicle
    float recordInterval = 0; // seconds
    std::string runOption;
    bool collisionsEnabled = false;
    bool arrowEnabled = false;
    float endTime = 0;              // of the mission's clock, at its finish; ghosts are compared by it
    std::string customTemplatePath; // in place of the vehicle's
    std::vector<GhostRecording> recordings; // the car first
    float playDelay = 0;                    // seconds that it waits after its start
};

// The ghosts that come with a mission, and whether the player's runs become ghosts. tools/record-ghosts
// writes these files.
class MissionGhostData final : public engine::Resource {
    DESCRIBED(MissionGhostData)

public:
    std::string missionID;
    bool hasPrerecordedGhost = false;
    bool recordingEnabled = true;
    bool saveOnlyBetter = true; // a run that is slower than the best time is not kept
    std::vector<GhostData> ghosts;

    void SavGhosts(std::vector<GhostData> added); // appends them, each under an id of its own
};

} // namespace Lotmark
