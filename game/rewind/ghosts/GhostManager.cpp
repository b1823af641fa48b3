/*
 * Chooses the ghosts of a level, creates them from templates and destroys them again. LevelLoaded
 * leads to LoadGhosts, which takes a list from ChooseGhosts, drawn from the mission's asset and
 * the player's saves, and passes its entries to CreateGhost. LevelUnloaded and Deinitialize both
 * end in UnloadGhosts, which finds the objects in created. The asset is kept for as long as its
 * missionID matches the manager's.
 */
#include "game/rewind/ghosts/GhostManager.h"

#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/rewind/ghosts/GhostUtils.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(GhostManager) {
    c.Base<Described>();
}

void GhostManager::Initialize() {
    subscriptions.push_back(manager->LevelLoaded.Add({this, &GhostManager::LoadGhosts}));
    subscriptions.push_back(manager->LevelUnloaded.Add({this, &GhostManager::UnloadGhosts}));
}

void GhostManager::Deinitialize() {
    subscriptions.clear();
    UnloadGhosts();
}

const Ref<MissionGhostData>& GhostManager::MissionGhostData() {
    const std::string missionID = manager->MissionID();
    if (missionGhostData && missionGhostData->missionID == missionID) return missionGhostData;
    missionGhostData =
        resources.Load<Lotmark::MissionGhostData>(GhostUtils::GetResourcesPathToData(missionID));
    if (missionGhostData) return missionGhostData;
    Log::Info("<color=cyan>missionGhostData is null </color>");
    // An empty asset takes the place of one that could not be loaded, so callers can dereference
    // the result. It bears the missionID, so the next call returns it without another attempt to
    // load.
    missionGhostData = Make<Lotmark::MissionGhostData>();
    missionGhostData->missionID = missionID;
    missionGhostData->recordingEnabled = false;
    return missionGhostData;
}

// A level may get a new vehicle more than once.
void GhostManager::LoadGhosts() {
    if (std::exchange(areLoaded, true)) return;
    for (const GhostData& ghost : ChooseGhosts()) CreateGhost(ghost);
}

void GhostManager::UnloadGhosts() {
    areLoaded = false;
    // The list is emptied before the first object is destroyed, so a call from within DestroyNow
    // would find nothing to destroy twice.
    for (const Handle<SceneObject>& ghost : std::exchange(created, {})) {
        if (ghost) ghost->DestroyNow();
    }
}

std::vector<GhostData> GhostManager::ChooseGhosts() {
    const Lotmark::MissionGhostData& asset = *MissionGhostData();
    // With both flags off the player's saved ghosts are left out too, not just those of the asset.
    if (!asset.hasPrerecordedGhost && !asset.recordingEnabled) return {};
    auto with = [&](std::string_view runOption) {
        GhostUtils::Ghosts found;
        std::ranges::copy_if(asset.ghosts, std::back_inserter(found),
                             [&](const GhostData& ghost) { return ghost.runOption == runOption; });
        return found;
    };

    GhostUtils::Ghosts chosen;
    // The order here is the order of creation, which also decides whose body Ghost::FirstBody
    // returns. Standard ghosts therefore come first and saved ones last.
    for (const char* option : {RunOptions::standard, RunOptions::triggerActivated, RunOptions::timeActivated})
        std::ranges::move(with(option), std::back_inserter(chosen));
    // An empty group must be skipped before the call, as its result is dereferenced at once. The
    // random draw below likewise needs at least one entry.
    if (GhostUtils::Ghosts rivals = with(RunOptions::timeAttack); !rivals.empty())
        chosen.push_back(*GhostUtils::GetTheSlowestGhost(rivals, manager->MissionBestTime()));
    if (GhostUtils::Ghosts lots = with(RunOptions::takeRandom); !lots.empty())
        chosen.push_back(lots[std::size_t(Random::Shared().Range(0, int(lots.size())))]);
    // Saved ghosts are added whatever their runOption. Both the entry and its value may be null.
    if (auto saved = GhostUtils::SavedGhosts(manager->MissionID()); saved && saved->Value())
        std::ranges::copy(*saved->Value(), std::back_inserter(chosen));
    return chosen;
}

// A saved ghost can hold anything.
void GhostManager::CreateGhost(const GhostData& ghost) {
    const std::string path = ghost.customTemplatePath.empty()
                                 ? GhostUtils::Config()->resourcesPathToGhostTemplates + ghost.templateID
                                 : ghost.customTemplatePath;
    Ref<Template> source = resources.Load<Template>(path);
    // Counted on the template itself, so that a ghost refused below leaves no object behind in the
    // level.
    const std::size_t partCount = source ? source->Root().GetAllBelow<Ghost>(true).size() : 0;
    if (partCount == 0) return Log::ErrorFormat(" [GhostManager] missing ghost template {0}", path);
    // Init reads the recording of each part's index, so a car with two trailers needs at least
    // three. Surplus recordings are not played, but they too must pass IsPlayable.
    if (ghost.recordings.size() < partCount || !std::isfinite(ghost.playDelay) ||
        !std::ranges::all_of(ghost.recordings, &GhostRecording::IsPlayable))
        return Log::WarningFormat("A ghost of {0} in {1} cannot be played, and is left out", ghost.templateID,
                                  manager->MissionID());

    const auto parts = created.emplace_back(source->Create())->GetAllBelow<Ghost>(true);
    // The first part gets no master and so becomes it. It goes first, and the others subscribe to
    // it. Parts and recordings are paired by index, so the template must list them in the recorded
    // order.
    for (std::size_t i = 0; i < parts.size(); ++i)
        parts[i]->Init(i, ghost, manager, i == 0 ? nullptr : parts[0]);
}

} // namespace Lotmark
