/*
 * Keeps the progress of the tutorials and leads a new player through the lessons. Initialize reads
 * the configuration, subscribes to the tutorials and loads the saved flags. When a tutorial
 * finishes, its flag is set and saved at the end of the frame, and the end of the last lesson
 * starts the normal career. When a level has loaded, the first open lesson is resumed and the due
 * pages are shown. The static methods share their state through Current() and the flags of Moment,
 * where areLessonsOff keeps StartTutorial from starting anything.
 */
#include "game/progression/tutorials/TutorialsHandler.h"

#include "engine/base/Random.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/FinishedTutorials.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/Catalogue.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/levels/ChunksLoader.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/cars/GarageSlots.h"
#include "game/garage/customizing/CarSettings.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/LotmarkGarageWindow.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/progression/crates/shelf/MissingPartsCratesHelper.h"
#include "game/progression/tutorials/overlays/TutorialOverlay.h"

namespace Lotmark {

using namespace engine;
using Multiplayer::MultiplayerModule;
using Nembrio::Log;
using Tutorials::TutorialsConfigNode;
using Tutorials::TutorialsOrderConfigNode;

DESCRIBE(TutorialsHandler) {
    c.Base<Nembrio::CoreService>().With(Nembrio::RequiredServices{
        ClassOf<Nembrio::Data::IDataService>(), ClassOf<Nembrio::Orvane::ITarselHostService>(),
        ClassOf<LevelsConfigHelper>()});
    c.METHOD(SetTutorialsDisabled).METHOD(UserDisableTutorials).METHOD(TryRestartTutorials);
}

namespace {

constexpr const char* tutorialsDoneKey = "TutorialsDone";
constexpr const char* spawnPointOfSkippers = "Home";

Routine SaveWithAllOfThisFrame() {
    // Waiting for the end of the frame lets flags that are set one after the other, as in
    // MarkAllFinished, go out in a single save.
    co_await EndOfFrame();
    Core::Data()->SaveAllImmediately();
}

void PlaceCarAtSpawnPoint(std::string_view spawnPoint) {
    Ref<MiscConfigNode> misc = MiscConfigNode::Config();
    if (const SpawnPosition* start = misc->GetSpawnPoint(spawnPoint))
        Garage::GarageUtils::CreateCarPlacement(start->position, start->rotation, misc->ScenerySceneName);
    else
        Log::ErrorFormat("There is no spawn point '{0}'.", spawnPoint);
}

// Friends who both skip would else drive the same car in the same colour.
void PaintByChance(const std::string& car) {
    Customization::CarSettings look;
    look.Init(car);
    if (!look.BodyColors.empty())
        look.SetBodyColorIndex(Random::Shared().Range(0, int(look.BodyColors.size())));
}

// A patch has taken out all lessons that he still had before him.
bool IsLeftOnFoot(const std::vector<std::string>& lessons) {
    // True for a player without a crafted car who has at least one listed lesson unfinished. With
    // an empty order, all_of holds and the answer is false.
    return Garage::CarStateManager::GetCraftedVehiclesNumber() == 0 &&
           !std::ranges::all_of(lessons, &TutorialsHandler::GetTutorialFinished);
}

// His career begins behind them.
void PassLessons(const std::vector<std::string>& missionIDs) {
    for (const std::string& id : missionIDs) {
        Ref<LotmarkMission> lesson = LevelsConfigHelper::GetMission(id);
        // A mission that was won before keeps its count, so passing the same lessons again adds
        // nothing.
        if (lesson && !lesson->WasCompleted()) ++lesson->GetData().completionCount;
    }
}

} // namespace

void TutorialsHandler::Initialize() {
    // Set ahead of the early return, so the question can be answered without a configuration too;
    // it is false until progress has been loaded.
    FinishedTutorials::answer = &GetTutorialFinished;
    Ref<TutorialsConfigNode> tutorials = ReadCatalogueNode<TutorialsConfigNode>();
    if (!tutorials) return;
    tutorialsConfig = tutorials;
    if (auto order = ReadCatalogueNode<TutorialsOrderConfigNode>()) orderConfig = order;

    for (const Tutorial& tutorial : tutorials->tutorials) {
        following.push_back(tutorial->onTutorialFinished.Add(&FinishTutorial));
        following.push_back(tutorial->onTutorialMarkedFinished.Add(&MarkTutorial));
    }
    following.push_back(ChunksLoader::LoadingFinished.Add(&HandleLoadingFinished));
    // The local container may be ready only later, or be initialized anew; progress is then read
    // again. The direct call at the end serves a container that is ready now.
    following.push_back(Core::Data()->ContainerInitializationSucceeded.Add([](const std::string& key) {
        if (key == Core::Data()->DefaultLocalContainerKey()) LoadProgress();
    }));
    waitingToGoOnline = GameplayEvents::LevelWillUnload.Add(&GoOnlineAfterDriving);
    LoadProgress();
}

void TutorialsHandler::Deinitialize() {
    // Cancel raises no finish event, so shutting down marks nothing as done.
    for (const Tutorial& tutorial : tutorialsConfig->tutorials) tutorial->Cancel();
    // The generator is released only if the lessons were what held it back, hence the test before
    // isNewPlayer is cleared.
    if (Moment::isNewPlayer) GeneratedMissionSpawner::disableMissionGenerator = false;
    Moment::isNewPlayer = false;
    following.clear();
    waitingToGoOnline.End();
    saving.Stop();
}

void TutorialsHandler::LoadProgress() {
    TutorialsHandler& progress = Current();
    // Members of an incomplete group are remembered only here and not in the save, so a reload
    // makes the group begin again.
    progress.doneInGroups.clear();
    const std::string& container = Core::Data()->DefaultLocalContainerKey();
    if (Core::Data()->IsContainerInitialized(container)) {
        // Asked before GetProperty brings in a default, so that the answer speaks of the save
        // alone.
        bool knowsTutorials = Core::Data()->ContainsPropertyKey(tutorialsDoneKey);
        auto unfinished = Make<Flags>();
        for (const std::string& id : GetTutorialNames()) unfinished->Set(id, false);
        progress.tutorialsDone =
            Core::Data()->GetProperty<Ref<Flags>>(tutorialsDoneKey, unfinished, container);
        // Who has won missions in a version without tutorials needs none.
        if (!Moment::areLessonsOff && !knowsTutorials &&
            LevelsConfigHelper::CountCompletedStandardMissions() > 0)
            MarkAllFinished();
    }
    // With lessons off, the new-player flag, the generator and the offline mode stay as they are.
    if (Moment::areLessonsOff) return;

    Tutorial lesson = GetCurrentFirstSessionTutorial();
    Moment::isNewPlayer = GeneratedMissionSpawner::disableMissionGenerator = bool(lesson);
    // Only the very first lesson forces offline mode: with the order A, B it is on while A is open
    // and off once B is the current one. A lesson that was found comes from the order, so front()
    // exists whenever it is reached.
    MultiplayerModule::Current().ForceOfflineMode =
        lesson && lesson->ID == progress.orderConfig->tutorialsOrder.front();
}

// The catalogue.

TutorialsHandler::Tutorial TutorialsHandler::GetTutorial(Id tutorialID) {
    for (const Tutorial& tutorial : Current().tutorialsConfig->tutorials) {
        if (tutorial->ID == tutorialID) return tutorial;
    }
    return nullptr;
}

std::vector<std::string> TutorialsHandler::GetTutorialNames() {
    std::vector<std::string> names;
    for (const Tutorial& tutorial : Current().tutorialsConfig->tutorials) names.push_back(tutorial->ID);
    return names;
}

std::vector<std::string> TutorialsHandler::GetActiveTutorialNames() {
    std::vector<std::string> names = GetTutorialNames();
    std::erase_if(names, [](Id name) { return GetTutorialStep(name) < 0; });
    return names;
}

bool TutorialsHandler::MissionIsTutorial(Id missionID) {
    return std::ranges::count(Current().orderConfig->tutorialMissions, missionID) > 0;
}

bool TutorialsHandler::TutorialHaveCustomLevel(Id tutorialID) {
    Tutorial tutorial = GetTutorial(tutorialID);
    // The two garage names are no levels of their own: a lesson with "MainGarage" gives false
    // here, and LoadLevelOfLesson opens the garage for it instead.
    return tutorial && !tutorial->optionalLevelToLoad.empty() && !tutorial->IsInGarage();
}

bool TutorialsHandler::TutorialHavePlacement(Id tutorialID) {
    Tutorial tutorial = GetTutorial(tutorialID);
    return tutorial && !tutorial->carSpawnPosition.empty();
}

// Progress.

bool TutorialsHandler::StartTutorial(Id tutorialID, bool restartIfRunning) {
    Tutorial tutorial = GetTutorial(tutorialID);
    if (Moment::areLessonsOff) {
        Log::Info("<color=magenta>Tutorials are disabled.</color>");
    } else if (!tutorial) {
        Log::ErrorFormat("<color=magenta>Tutorial with ID:{0} not found!</color>", tutorialID);
    } else if (GetTutorialFinished(tutorialID)) {
        Log::InfoFormat("<color=magenta>Tutorial {0} already completed.</color>", tutorialID);
    } else {
        tutorial->StartTutorial(restartIfRunning);
        // True also for a tutorial that was running already and simply goes on.
        return true;
    }
    return false;
}

void TutorialsHandler::TryRestartTutorials() {
    for (const Tutorial& tutorial : Current().tutorialsConfig->tutorials) {
        // Restarting cancels the current node and begins at node 0, but needs both a running
        // tutorial and its allowRestart.
        if (tutorial->IsTutorialActive() && tutorial->allowRestart) tutorial->StartTutorial(true);
    }
}

bool TutorialsHandler::GetTutorialFinished(Id tutorialID) {
    const auto& saved = Current().tutorialsDone;
    // Without loaded progress, or with a property that holds no value, a tutorial counts as
    // unfinished.
    return saved && saved->Value() && (*saved->Value())[tutorialID];
}

int TutorialsHandler::GetTutorialStep(Id tutorialID) {
    Tutorial tutorial = GetTutorial(tutorialID);
    // Callers test for a value below 0, since 0 is the first node of a running tutorial.
    return tutorial && tutorial->IsTutorialActive() ? tutorial->CurrentNodeIndex() : -1;
}

void TutorialsHandler::FinishTutorial(Id tutorialID) {
    const std::vector<std::string>& order = Current().orderConfig->tutorialsOrder;
    const bool isLesson = std::ranges::count(order, tutorialID) > 0;
    const bool standsAlone = GetTutorial(tutorialID)->tutorialCompletionGroup.empty();
    // The flag must be set before the next line looks for an open lesson, or the one just finished
    // would be found again. Tutorial::Finish relies on it as well when it resumes the lessons
    // after its event.
    MarkTutorial(tutorialID);
    if (isLesson && standsAlone && !GetCurrentFirstSessionTutorial()) EndLessons();
}

// The members of a group are saved together, once the last of them is done.
void TutorialsHandler::MarkTutorial(Id tutorialID) {
    const std::string& group = GetTutorial(tutorialID)->tutorialCompletionGroup;
    if (group.empty()) return SetTutorialFinished(tutorialID);

    // In a group of A and B, finishing A only adds it here. When B follows, both are found in the
    // set and both get their saved flags.
    Current().doneInGroups.insert(tutorialID);
    std::vector<std::string> members = GetTutorialNames();
    std::erase_if(members, [&](Id id) { return GetTutorial(id)->tutorialCompletionGroup != group; });
    if (!std::ranges::all_of(members, [](Id id) { return Current().doneInGroups.contains(id); })) return;
    for (Id member : members) SetTutorialFinished(member);
}

void TutorialsHandler::SetTutorialFinished(Id tutorialID) {
    TutorialsHandler& progress = Current();
    // Nothing can be recorded before the container is loaded, and a tutorial that is finished
    // already causes no further save.
    if (!progress.tutorialsDone || GetTutorialFinished(tutorialID)) return;
    Ref<Flags> before = progress.tutorialsDone->Value();
    // The flags are changed in a copy, since whoever holds the old value would otherwise see it
    // change before SetValue is called.
    auto flags = before ? Make<Flags>(*before) : Make<Flags>();
    flags->Set(tutorialID, true);
    progress.tutorialsDone->SetValue(flags);
    Log::InfoFormat("<color=magenta>Tutorial {0} finished! {1}</color>", tutorialID, true);
    // A save that is still waiting for the end of the frame takes this flag along, so no second
    // routine is needed.
    if (!progress.saving.IsRunning())
        progress.saving = Core::TarselHost()->StartRoutine(SaveWithAllOfThisFrame());
}

void TutorialsHandler::MarkAllFinished() {
    for (Id tutorialID : GetTutorialNames()) SetTutorialFinished(tutorialID);
    // The order may name lessons that the catalogue no longer has; the loop above does not reach
    // those.
    for (Id lessonID : Current().orderConfig->tutorialsOrder) SetTutorialFinished(lessonID);
    Tutorials::TutorialPages::MarkAllShown();
}

// The lessons.

TutorialsHandler::Tutorial TutorialsHandler::GetCurrentFirstSessionTutorial() {
    for (Id lessonID : Current().orderConfig->tutorialsOrder) {
        // Passes over lessons that are finished, missing from the catalogue or not to be held now.
        // With A finished and B lacking its crate, the order A, B, C gives C.
        Tutorial lesson = GetTutorialFinished(lessonID) ? nullptr : GetTutorial(lessonID);
        if (lesson && lesson->CanBeHeld()) return lesson;
    }
    return nullptr;
}

TutorialsHandler::Tutorial TutorialsHandler::ResumeFirstSessionTutorials() {
    // Once EndLessons has cleared isNewPlayer, this gives null, and Tutorial::Finish goes on to
    // the configured next tutorial.
    Tutorial lesson = Moment::isNewPlayer ? GetCurrentFirstSessionTutorial() : nullptr;
    if (!lesson) return nullptr;
    PassAllBefore(*lesson);
    StartTutorial(lesson->ID);
    return lesson;
}

// Doors and missions wait for each lesson, also for one that was passed over or has left the order.
void TutorialsHandler::PassAllBefore(const Tutorials::Tutorial& lesson) {
    const Tutorials::TutorialsOrderConfigNode& order = *Current().orderConfig;
    for (Id earlier : order.tutorialsOrder) {
        if (earlier == lesson.ID) break;
        SetTutorialFinished(earlier);
    }
    const std::vector<std::string>& missions = order.tutorialMissions;
    // The range stops before the lesson's own mission: for missions A, B, C and a lesson at B,
    // only A is passed. If its level is not in the list, find returns the end and all of them are
    // passed.
    PassLessons({missions.begin(), std::ranges::find(missions, lesson.optionalLevelToLoad)});
    for (const Tutorial& each : Current().tutorialsConfig->tutorials) {
        const bool isInOrder = std::ranges::count(order.tutorialsOrder, each->ID) > 0;
        // Lessons outside the order would not come up by themselves, so they are marked here;
        // tutorials that are no lessons stay untouched.
        if (each->IsLesson() && !isInOrder) SetTutorialFinished(each->ID);
    }
}

// A level of its own says where the car starts, unless the lesson does.
bool TutorialsHandler::LoadLevelOfLesson() {
    Tutorial lesson = Moment::areLessonsOff ? nullptr : GetCurrentFirstSessionTutorial();
    if (!lesson) {
        // No lesson can be held although some are unfinished, and there is no car to drive. Ending
        // the lessons hands one over.
        if (!Moment::areLessonsOff && IsLeftOnFoot(Current().orderConfig->tutorialsOrder)) {
            Tutorials::TutorialPages::MarkAllShown();
            EndLessons();
        }
        return false;
    }
    // Outside of gameplay a garage lesson goes on below, where it has no custom level and only a
    // spawn point can still lead to a loading.
    if (lesson->IsInGarage() && Moment::isGameplay) {
        // Set before the garage opens, and set to false for a lesson in the hall, so that no
        // earlier value decides where the player arrives.
        Garage::LotmarkGarageWindow::forceDealerFromTrigger = lesson->IsAtDealer();
        Garage::GarageUtils::OpenGarage(*Garage::GarageConfigNode::GetItems().at(0));
        return true;
    }
    bool hasLevel = TutorialHaveCustomLevel(lesson->ID), isPlaced = TutorialHavePlacement(lesson->ID);
    if (isPlaced) PlaceCarAtSpawnPoint(lesson->carSpawnPosition);
    if (hasLevel)
        GameplayCommands::LoadLevel(lesson->optionalLevelToLoad);
    else if (isPlaced)
        GameplayCommands::LoadLevel0();
    // False tells the caller that nothing was loaded for a lesson.
    return hasLevel || isPlaced;
}

void TutorialsHandler::SkipLessons() {
    // Running tutorials are cancelled first, so none of them goes on while its flag is being set
    // below.
    UserDisableTutorials();
    MarkAllFinished();
    Core::Store()->AddCurrency("Gold", Current().orderConfig->goldOfSkippers);
    // Setting the flags raises no finish event, so FinishTutorial does not get to end the lessons
    // and it has to be done here.
    EndLessons();
    PlaceCarAtSpawnPoint(spawnPointOfSkippers);
    GameplayCommands::LoadLevel0();
}

void TutorialsHandler::HandOverFirstParts() {
    using Garage::CarStateManager;
    const std::string car = CarStateManager::GetCarIDFromBuyOrder(0);
    if (CarStateManager::IsVehicleBought(car)) return;
    // Only what is still missing for the car is paid out, so parts that the player has collected
    // are not given twice.
    for (const Garage::CraftingCost& missing :
         MissingPartsCratesHelper::GetMissingParts(CarStateManager::GetVehicleCraftAllCurrencyCosts(car)))
        Core::Store()->AddCurrency(missing.currencyId, missing.currencyValue);
}

void TutorialsHandler::HandOverFirstCar() {
    using namespace Garage;
    const std::string car = CarStateManager::GetCarIDFromBuyOrder(0);
    // EndLessons calls this whatever the lessons have given already; an owner leaves here and
    // keeps his paint and his selected car.
    if (CarStateManager::IsVehicleBought(car)) return;
    CarStateManager::CraftVehicleDebug(car);
    PaintByChance(car);

    Ref<GarageInfo> garage = GarageConfigNode::GetGarageInfoByVehicleId(car);
    GarageModule::SetCurrentGarageScene(garage->garageSceneName);
    GarageSlots bays = GarageSlots::Load(garage->carOrder);
    // Both lists share their index: a car at index 2 of carsInSlots has emptySlots[2] set to
    // false. The car must be in its garage's order, or find gives an index past the last car.
    bays.emptySlots.at(std::ranges::find(bays.carsInSlots, car) - bays.carsInSlots.begin()) = false;
    bays.Save();
    GarageModule::Config()->SetLastSelectedVehicle(car);
    LotmarkGarageWindow::forceDealerFromTrigger = false; // it stands in the hall
    Handle<GarageCarList> list = GarageCarList::Instance();
    // Leaving the dealer comes after the slots are saved and the car is selected, so the hall can
    // find both.
    if (list && list->isCarDealer) GarageUtils::ReturnToHallFromCarDealer(); // where it stands
}

void TutorialsHandler::SetTutorialsDisabled(bool areDisabled) {
    // This only sets the flag: running tutorials go on and offline mode stays, unlike in
    // UserDisableTutorials.
    Moment::areLessonsOff = areDisabled;
}

void TutorialsHandler::UserDisableTutorials() {
    Moment::areLessonsOff = true;
    // LoadProgress returns early while lessons are off and would not lift offline mode, so it is
    // lifted here.
    MultiplayerModule::Current().ForceOfflineMode = false;
    for (const Tutorial& tutorial : Current().tutorialsConfig->tutorials) tutorial->Cancel();
}

void TutorialsHandler::EndLessons() {
    const Tutorials::TutorialsOrderConfigNode& order = *Current().orderConfig;
    // Lessons that were passed over because they could not be held, or are not in the catalogue,
    // get their flags here too.
    for (Id lessonID : order.tutorialsOrder) SetTutorialFinished(lessonID);
    PassLessons(order.tutorialMissions);
    HandOverFirstCar();
    Moment::isNewPlayer = false;
    // Raised after flags, missions and car are settled and isNewPlayer is cleared, so listeners
    // meet a player whose career has begun.
    LobbyTutorialFinished.Raise();
    // Offline mode has to be lifted before the attempt to go online in the next line.
    MultiplayerModule::Current().ForceOfflineMode = GeneratedMissionSpawner::disableMissionGenerator = false;
    MultiplayerModule::GoOnlineQuietly();
}

void TutorialsHandler::GoOnlineAfterDriving() {
    // Unloading any other level, or one that is played online, leaves the subscription in place
    // for a later one.
    if (!Moment::IsLesson() || !Moment::PlaysOffline()) return;
    if (!Tutorials::WasMissionWon(Tutorials::TutorialPages::lastDrivingLesson)) return;
    // Ended before going online, so this happens at most once for each Initialize.
    Current().waitingToGoOnline.End();
    MultiplayerModule::Current().ForceOfflineMode = false;
    MultiplayerModule::GoOnlineQuietly();
}

void TutorialsHandler::HandleLoadingFinished() {
    if (Moment::areLessonsOff) return;
    ResumeFirstSessionTutorials(); // a save with gaps breaks the chain from one to the next
    const std::vector<std::string>& order = Current().orderConfig->tutorialsOrder;
    // Read after the lessons were resumed, because that may have started the police tutorial,
    // whose page is then due, or passed the first lesson, whose welcome is then not.
    Current().pages.ShowWhatIsDue(!order.empty() && !GetTutorialFinished(order.front()));
    // The garage tutorial waits until the lessons are over. Checking that it exists spares an
    // error in the log at each loading when the catalogue has none.
    if (!Moment::isNewPlayer && GetTutorial(garageEnterTutorial) && !GetTutorialFinished(garageEnterTutorial))
        StartTutorial(garageEnterTutorial);
}

// Overlays.

void TutorialsHandler::AddOverlay(Overlay overlay) {
    // Entered before the event, so a listener that calls GetOverlay finds it.
    Current().tutorialOverlays.push_back(overlay);
    onOverlayAdded.Raise(overlay);
}

void TutorialsHandler::RemoveOverlay(Overlay overlay) {
    std::erase_if(Current().tutorialOverlays,
                  [&](const Overlay& other) { return !other || other == overlay; });
    onOverlayRemoved.Raise(overlay);
}

TutorialsHandler::Overlay TutorialsHandler::GetOverlay(Id overlayID) {
    // Handles whose overlay is gone are passed over; of several with the same id, the one added
    // first is returned.
    for (const Overlay& overlay : Current().tutorialOverlays) {
        if (overlay && overlay->ID == overlayID) return overlay;
    }
    return nullptr;
}

} // namespace Lotmark
