#pragma once

#include "framework/core/services/CoreService.h"
#include "tools/debug/spare/CollisionRecords.h"

namespace Lotmark::Multiplayer {

// For developers: records, frame by frame, where the test boxes of the players' cars stand.
class CollisionsRecorder final : public Nembrio::CoreService {
    DESCRIBED(CollisionsRecorder)

public:
    static constexpr std::size_t BufferLength = 512; // frames kept
    static constexpr const char* fileName = "Collisions.txt";

    static CollisionsRecorder& Instance(); // without the services, one that records nothing

    static void StartRecording() { Instance().recording = true; }
    static void StopRecording() { Instance().recording = false; }
    static bool RecordingState() { return Instance().recording; }
    static const std::vector<FrameCollisionData>& FrameData() { return Instance().frameData; }
    static void ClearData() { Instance().frameData.clear(); }
    static void SaveData();
    static void LoadData(const std::string& dataPath); // empty: what SaveData has written

protected:
    void Initialize() override;
    void Deinitialize() override { updating.End(); }

private:
    void OnUpdate();

    bool recording = false;
    std::vector<FrameCollisionData> frameData;
    int physicFrameCount = 0;
    engine::Subscription updating;
};

} // namespace Lotmark::Multiplayer
