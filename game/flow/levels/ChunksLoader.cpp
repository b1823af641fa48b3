/*
 * Streams chunks by their distance from a centre, which is first a car placement and then the car
 * itself. The gameplay events only set flags and the centre; the work happens in OnFrame, which
 * looks for a placement if one is wanted, updates the chunks and then tries to end the loading
 * window. The window goes only when LevelLoaded has come, no chunk in range is missing and the
 * level loader is idle. chunksLoaded is static, so it has to be reset at each level change and
 * when this component goes.
 */
#include "game/flow/levels/ChunksLoader.h"

#include "engine/render/Quality.h"
#include "framework/core/Core.h"
#include "framework/networking/Networking.h"
#include "game/common/GameplayEvents.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/flow/levels/CarPlacement.h"
#include "game/flow/levels/Chunk.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/LoadingCover.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ChunksLoader) {
    c.Base<Component>().FIELD(chunks);
}

void ChunksLoader::OnCreated() {
    FollowTier();
    Quality::changed.Add(this, &ChunksLoader::FollowTier);
    Nembrio::Networking::PlayerConnectedEvent.Add(this, &ChunksLoader::HandlePlayerConnected);
    GameplayEvents::LevelWillUnload.Add(this, &ChunksLoader::HandleLevelWillUnload);
    GameplayEvents::LevelPreload.Add(this, &ChunksLoader::HandleLevelStartsLoading);
    GameplayEvents::VehicleLoaded.Add(this, &ChunksLoader::HandleVehicleLoaded);
    GameplayEvents::LevelLoaded.Add(this, &ChunksLoader::HandleLevelLoaded);
    // The player may have connected before this component existed, and then HandlePlayerConnected
    // would not be called for him.
    isFindingCarPlacement = bool(Nembrio::Networking::myPlayer());
}

void ChunksLoader::OnDestroyed() {
    chunksLoaded = false;
}

void ChunksLoader::FollowTier() {
    SetViewDistance(Performance::PerformanceConfigNode::CurrentTier().viewDistance);
}

// The gap keeps a chunk at the border from coming and going in turn. With 200 metres a chunk loads
// below 200 and goes beyond about 220; between them it stays as it is.
void ChunksLoader::SetViewDistance(float metres) {
    spawnDistance = metres;
    despawnDistance = metres * 1.1f;
}

void ChunksLoader::HandlePlayerConnected(const Ref<Nembrio::Networking::IPlayer>& connected) {
    if (connected == Nembrio::Networking::myPlayer()) isFindingCarPlacement = true;
}

void ChunksLoader::HandleLevelWillUnload() {
    isLevelLoaded = chunksLoaded = false;
}

void ChunksLoader::HandleLevelStartsLoading() {
    isLevelLoaded = chunksLoaded = false;
    isLevelWaiting = isFindingCarPlacement = true;
    leaving = GameplayState::Instance()->Exited.Add({this, [this](const auto&) { HandleGameplayLeft(); }});
}

void ChunksLoader::HandleVehicleLoaded() {
    isFindingCarPlacement = false;
    player = &PlayersCar::Vehicle()->Transform();
}

// A change of car comes without a preload, and may have a loading window all the same.
void ChunksLoader::HandleLevelLoaded() {
    isLevelLoaded = true;
    if (LoadingCover::IsUp()) isLevelWaiting = true;
}

void ChunksLoader::HandleGameplayLeft() {
    player = nullptr;
    isFindingCarPlacement = isLevelLoaded = isLevelWaiting = chunksLoaded = false;
    for (const Handle<Chunk>& chunk : chunks) {
        if (chunk) chunk->Unload();
    }
}

void ChunksLoader::OnFrame() {
    if (isFindingCarPlacement) FindCarPlacement();
    if (!player) return;
    UpdateChunks(player->Position());
    TryHideLoadingScreen();
}

void ChunksLoader::FindCarPlacement() {
    std::vector<Handle<CarPlacement>> placements = CarPlacement::All();
    // The flag stays set, so the search is repeated in the next frame.
    if (placements.empty()) return;
    player = &placements.front()->Transform();
    isFindingCarPlacement = false;
}

void ChunksLoader::UpdateChunks(const Vector3& centre) {
    bool isInHurry = isLevelWaiting || !isLevelLoaded; // otherwise he drives, and no frame may take long
    bool mayUnload = true;
    bool isAnyMissing = false;
    chunksToShow.clear();
    for (const Handle<Chunk>& chunk : chunks) {
        // A failed chunk doesn't count as missing, or the loading window would wait for it without
        // end.
        if (!chunk || chunk->HasFailed()) continue;
        chunk->lastDistance = Distance(chunk->position, centre);
        if (chunk->lastDistance < spawnDistance && !chunk->IsLoaded()) {
            isAnyMissing = true;
            // One that is loading or unloading counts as missing but gets no second request.
            if (!chunk->IsLoading()) chunksToShow.push_back(chunk);
        } else if (chunk->lastDistance > despawnDistance && chunk->IsLoaded() && mayUnload) {
            chunk->Unload();
            // While he drives, one chunk goes per frame: of three beyond the limit, the second and
            // third wait for later frames. In a hurry all three go at once.
            mayUnload = isInHurry;
        }
    }
    chunksLoaded = !isAnyMissing && isLevelLoaded;
    // The nearest are asked for first.
    std::ranges::sort(chunksToShow, {}, [](const Handle<Chunk>& chunk) { return chunk->lastDistance; });
    for (const Handle<Chunk>& chunk : chunksToShow)
        chunk->Load(isInHurry ? LoadPriority::High : LoadPriority::Low);
}

void ChunksLoader::TryHideLoadingScreen() {
    auto isLoading = [] { return GameplayState::Instance()->levelLoader->IsLoading(); };
    if (!isLevelWaiting || !chunksLoaded || isLoading()) return;
    isLevelWaiting = false;
    LoadingFinished.Raise();
    if (!isLoading()) LoadingCover::Lift(); // a listener may have asked for another level
}

} // namespace Lotmark
