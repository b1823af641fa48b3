/*
 * Samples the poses and test boxes of the room's cars on the host's updates while recording is on.
 * Initialize subscribes OnUpdate and Deinitialize ends that, so the flag just decides whether an
 * update adds a frame. The static methods go through Instance, so recording, drawing, saving and
 * loading share one frameData.
 */
#include "tools/debug/spare/CollisionsRecorder.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerCollisionChecker.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "tools/debug/spare/RecordingFile.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(CollisionsRecorder) {
    c.Base<Nembrio::CoreService>();
    c.METHOD(StartRecording).METHOD(StopRecording).METHOD(ClearData).METHOD(SaveData).METHOD(LoadData);
}

CollisionsRecorder& CollisionsRecorder::Instance() {
    if (Ref<CollisionsRecorder> service = Core::GetService<CollisionsRecorder>()) return *service;
    // Made once and kept, so the static calls have an object to work on when no service is found.
    static const Ref<CollisionsRecorder> idle = Make<CollisionsRecorder>();
    return *idle;
}

void CollisionsRecorder::Initialize() {
    physicFrameCount = 0;
    updating = Core::TarselHost()->Update.Add({this, &CollisionsRecorder::OnUpdate});
}

void CollisionsRecorder::OnUpdate() {
    if (!recording) return;
    // The number goes up even if no car is found and the frame is dropped, so there can be gaps:
    // 0, 2 when the second update had no car. ClearData doesn't reset it.
    FrameCollisionData frame = {physicFrameCount++, {}};
    for (const RoomCars::Car& car : RoomCars::Cars()) {
        auto checker = car ? car->Get<MultiplayerCollisionChecker>() : nullptr;
        if (!checker) continue;
        frame.data.push_back({car->ViewID(),
                              int(Clock::FrameCount()),
                              checker->Transform().Position(),
                              checker->boxCastBounds.centre,
                              checker->boxCastBounds.size,
                              checker->Transform().Rotation(),
                              {}});
    }
    if (frame.data.empty()) return;
    // The oldest frame makes room for the new one at the end; CollisionsDrawer takes the first and
    // last entries as its limits.
    if (frameData.size() >= BufferLength) frameData.erase(frameData.begin());
    frameData.push_back(std::move(frame));
}

void CollisionsRecorder::SaveData() {
    if (FrameData().empty()) return;
    Nembrio::Log::ErrorFormat("## Save collisions data with {0} elements.", FrameData().size());
    RecordingFile::Save(fileName, FrameData());
}

void CollisionsRecorder::LoadData(const std::string& dataPath) {
    RecordingFile::Load(dataPath.empty() ? fileName : dataPath, Instance().frameData);
}

} // namespace Lotmark::Multiplayer
