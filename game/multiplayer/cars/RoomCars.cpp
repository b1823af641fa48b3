/*
 * Keeps the register of the player cars, trailers and traffic cars in a room, and creates, passes
 * on and removes the networked objects behind them. The lists, the player's own networked car and
 * the data for reconnecting are shared through Current(). A car goes through RegisterCar; if it is
 * the player's own, RegisterOwnCar removes his older ones and spawns the trailers. RegisterTrailer
 * then looks up the owner's car, so the car has to be listed before its trailers arrive. When a
 * player goes inactive, the master client takes over his traffic cars.
 */
#include "game/multiplayer/cars/RoomCars.h"

#include "engine/online/RoomClient.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/NetworkingView.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/flow/states/GameplayState.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerSoundController.h"
#include "game/multiplayer/cars/MultiplayerTrailer.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/PlayerNews.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Multiplayer {

using namespace engine;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(RoomCars) {
    c.Base<Nembrio::CoreService>();
}

namespace {

template <class T>
void Enlist(std::vector<Handle<T>>& registry, const Handle<T>& entry) {
    // Registering the same entry twice leaves it in the list once.
    if (std::ranges::count(registry, entry) == 0) registry.push_back(entry);
}

// The handle of a component may be empty by the time of its last hook.
template <class T>
bool Strike(std::vector<Handle<T>>& registry, const T& leaving) {
    // Also sweeps out the emptied handles of other entries, so true does not prove that the one
    // leaving was listed.
    return std::erase_if(registry,
                         [&](const Handle<T>& entry) { return !entry || entry.Get() == &leaving; }) > 0;
}

template <class T, class Test>
Handle<T> FirstListed(const std::vector<Handle<T>>& registry, Test fits) {
    // The first in order of registration wins. Emptied handles are passed over before the test
    // sees them.
    auto found =
        std::ranges::find_if(registry, [&](const Handle<T>& entry) { return entry && fits(*entry); });
    return found == registry.end() ? nullptr : *found;
}

// One that he has given up stays listed until the end of the frame.
bool IsPresentCarOf(const MultiplayerCarController& car, int actorID) {
    return car.ownerID == actorID && (!car.view || car.view->IsInRoom());
}

} // namespace

void RoomCars::UpdateReconnectData(const Vector3& position, const Quaternion& rotation) {
    // Changes existing data but never creates it; that is left to InstantiatePlayersCar and
    // RegisterOwnCar.
    if (!Current().reconnectData) return;
    Current().reconnectData->position = position;
    Current().reconnectData->rotation = rotation;
}

void RoomCars::UpdateReconnectData(const std::string& templatePath) {
    if (Current().reconnectData) Current().reconnectData->templatePath = templatePath;
}

RoomCars::Object RoomCars::InstantiatePlayersCar(const std::string& templatePath, const Vector3& position,
                                                 const Quaternion& rotation) {
    // A car made this way is purely local: neither networkedCar nor reconnectData is written, so
    // DropPlayersCar does not know of it.
    if (MultiplayerModule::IsAutoConnectingDisabled()) {
        Ref<Template> source = resources.Load<Template>(templatePath);
        return source ? source->Create(position, rotation) : nullptr;
    }
    Object car = Networking::NetworkInstantiate(templatePath, position, rotation, false,
                                                MultiplayerModule::Config().alternateTemplateSuffix);
    Current().networkedCar = car;
    // Kept apart from the handle, which may empty by itself. DropPlayersCar can thus still tell
    // the game state about a car whose object has already gone.
    Current().hasNetworkedCar = bool(car);
    // If the creation fails, the earlier data for reconnecting stays.
    if (car) Current().reconnectData = SpawnPlayerData{templatePath, position, rotation};
    return car;
}

void RoomCars::DropPlayersCar() {
    // The exchange lets one call through for each car; a second call does nothing.
    if (!std::exchange(Current().hasNetworkedCar, false)) return;
    SendDestroyNetworkObject(Current().networkedCar);
    if (Handle<GameplayState> state = GameplayState::Instance()) state->OnVehicleDestroyed();
}

void RoomCars::DestroyNetworkObject(Object object) {
    auto view = object ? object->GetBelow<Networking::NetworkingView>(true) : nullptr;
    if (!view) return Log::Error("Failed to DestroyNetworkObject because no VeltranView component attached");
    // What is controlled here, or is in no room, is removed directly. For anything else the other
    // players are sent the view's ID, so that its controller can remove it.
    if (!view->IsInRoom() || view->isControlledByMe()) return SendDestroyNetworkObject(object);
    Networking::SendMessage(Networking::NetworkTargets::Others, MultiplayerMessageType::DestroyNetworkObject,
                            view->viewID());
}

void RoomCars::SendDestroyNetworkObject(Object object) {
    if (!object) return;
    auto view = object->GetBelow<Networking::NetworkingView>(true);
    online::RoomClient* client = Networking::Client();
    // Outside a room there is nobody to tell, so the object is destroyed locally. In a room the
    // removal goes through the client, by view ID.
    if (!client || !view || !view->IsInRoom()) return object->Destroy();
    client->Destroy(view->viewID());
    client->Flush();
}

void RoomCars::OnObjectInstantiated(Handle<Networking::INetworkingView> view) {
    SceneObject& object = As<Networking::NetworkingView>(view)->Object();
    bool isCar = object.Name().starts_with("Car");
    // An empty scene name turns off the renaming as well as the moving.
    if (MultiplayerModule::Config().moveObjectsToScene.empty() ||
        !(isCar || object.Name().starts_with("Pedestrian")))
        return;
    // In the town an object that is only named "Car" marks the start.
    if (isCar) object.SetName(object.Name() + " " + std::to_string(view->viewID()));
    Handle<Scene> scene = scenes.Find(MultiplayerModule::Config().moveObjectsToScene);
    // An object with a parent stays where it is, under that parent.
    if (scene && !object.Parent()) scene->Adopt(object);
}

void RoomCars::RegisterCar(Car car) {
    Log::InfoFormat("# Register Car: {0} ({1})", car->ViewID(), Current().cars.size());
    // Listed before anything else, because RegisterOwnCar and the trailers it spawns look for cars
    // in this list.
    Enlist(Current().cars, car);
    if (car->IsMine()) {
        // A player who gets his seat back is sent the car that the others have of him.
        if (!car->Get<CompoundVehicle>()) return SendDestroyNetworkObject(&car->view->Object());
        RegisterOwnCar(car);
    } else if (Car own = GetLocalCar()) {
        own->RepeatInput();
    }
    // The owner may have switched these on before his car appeared here, so they are read from his
    // player properties instead of waiting for the next message.
    RoomPlayer owner = Networking::GetPlayer(car->ownerID);
    auto isTold = [&](std::string_view key) { return PlayerProperties::GetCustomData<bool>(owner, key); };
    car->OnRewindingChanged(isTold(PlayerProperties::PlayerIsRewindingKey()));
    car->OnToggleHorn(isTold(MultiplayerSoundController::HornKey));
    car->OnToggleSiren(isTold(MultiplayerSoundController::SirenKey));
    Networking::Value group =
        owner ? owner->GetPlayerProperty(ViewGroups::ViewGroupPropertyKey()) : Networking::Value();
    // Ends the method when no group is known, so steps that concern every car belong above.
    if (!group.As<int>()) return Log::Info("# ViewGroup not specified");
    Log::InfoFormat("# Init ViewGroup {0}", group.Or(0));
    ViewGroups::TakeViewGroup(car->ownerID, group.Or(0));
}

void RoomCars::RegisterOwnCar(Car car) {
    std::string path = car->view->TemplatePath();
    const std::string& suffix = MultiplayerModule::Config().alternateTemplateSuffix;
    // The data for reconnecting holds the plain path, as InstantiatePlayersCar passes the suffix
    // separately. With a suffix "_B", "Cars/Van_B" becomes "Cars/Van"; an empty suffix changes
    // nothing.
    if (path.ends_with(suffix)) path.resize(path.size() - suffix.size());
    Current().reconnectData = SpawnPlayerData{path, car->Transform().Position(), car->Transform().Rotation()};
    // Captures no car, so the callback does not depend on how long this one lives.
    car->RecordLastPosition = [](const Vector3& position, const Quaternion& rotation) {
        UpdateReconnectData(position, rotation);
    };

    // The newest own car stays and the older ones go. It walks over a copy, since destroying a car
    // can lead to UnregisterCar, which changes the list.
    for (const Car& other : std::vector(Current().cars)) {
        if (other && other != car && other->IsMine()) SendDestroyNetworkObject(&other->view->Object());
    }
    if (Handle<GameplayState> state = GameplayState::Instance()) {
        // An empty key is published when the game state has no vehicle info, so that the key of an
        // earlier vehicle does not linger.
        PlayerProperties::SetCustomData(Networking::myPlayer(), PlayerProperties::PlayerVehiclePropertyKey(),
                                        state->VehicleInfo() ? state->VehicleInfo()->vehicleStoreItemKey
                                                             : "");
    }
    // Last, when the car is listed and the older ones have been sent away; RegisterTrailer would
    // otherwise find no car, or the wrong one.
    for (int index = 0; index < car->trailersCount; ++index) SpawnTrailer(index);
}

void RoomCars::UnregisterCar(const MultiplayerCarController& car) {
    // Told while the car is still in the list, and even if it was never listed.
    PlayerNews::OnCarGone(car);
    if (Strike(Current().cars, car))
        Log::InfoFormat("# Unregister Car: {0} ({1})", car.ViewID(), Current().cars.size());
}

RoomCars::Car RoomCars::GetLocalCar() {
    // Unlike GetCarByOwner it does not ask whether the view is still in the room, so an own car
    // that was just given up can be returned.
    return FirstListed(Current().cars, [](const auto& car) { return car.IsMine(); });
}

RoomCars::Car RoomCars::GetCarByOwner(int actorID) {
    return FirstListed(Current().cars, [&](const auto& car) { return IsPresentCarOf(car, actorID); });
}

RoomCars::Car RoomCars::GetCarByView(int viewID) {
    return FirstListed(Current().cars, [&](const auto& car) { return car.ViewID() == viewID; });
}

int RoomCars::GetCarCountByOwner(int actorID) {
    // Leaves out cars that were given up, so replacing a car does not count as owning two.
    return int(std::ranges::count_if(Current().cars,
                                     [&](const Car& car) { return car && IsPresentCarOf(*car, actorID); }));
}

RoomCars::Car RoomCars::GetCarWithTrailerByOwner(int actorID) {
    return FirstListed(Current().cars, [&](const auto& car) {
        return IsPresentCarOf(car, actorID) && car.trailersCount > 0;
    });
}

void RoomCars::SpawnTrailer(int index) {
    // The index is appended to the path: a path "Trailer" gives "Trailer0" for the first and
    // "Trailer1" for the second.
    Networking::NetworkInstantiate(MultiplayerModule::Config().trailerPath + std::to_string(index), {}, {});
}

void RoomCars::RegisterTrailer(Trailer trailer) {
    int owner = trailer->view->ownerID();
    // As with his car, a player who gets his seat back is sent the trailer that the others have of him.
    if (trailer->view->isMine() && !GetCarWithTrailerByOwner(owner))
        return SendDestroyNetworkObject(&trailer->view->Object());
    // A wrong count is reported but stops nothing. With two cars the trailer goes to the first one
    // that has trailers.
    if (int count = GetCarCountByOwner(owner); count != 1)
        Log::ErrorFormat("## Player '{0}' own '{1}' views, but should be only one!", owner, count);
    Car car = GetCarWithTrailerByOwner(owner);
    if (!car) return Log::ErrorFormat("## Trailer spawned, but can't find player '{0}' car!", owner);
    // Listed if the car accepts it; a trailer that is refused stays out of the register.
    if (car->BindTrailer(*trailer)) Enlist(Current().trailers, trailer);
}

void RoomCars::UnregisterTrailer(const MultiplayerTrailer& trailer) {
    Strike(Current().trailers, trailer);
}

void RoomCars::RegisterTrafficCar(TrafficCar car) {
    Enlist(Current().trafficCars, car);
}

void RoomCars::UnregisterTrafficCar(const MultiplayerTrafficCarController& car) {
    Strike(Current().trafficCars, car);
}

RoomCars::TrafficCar RoomCars::GetTrafficCarById(int viewID) {
    return FirstListed(Current().trafficCars,
                       [&](const auto& car) { return car.view && car.view->viewID() == viewID; });
}

int RoomCars::AvailableTrafficCars() {
    return int(std::ranges::count_if(Current().trafficCars, [](const TrafficCar& car) {
        // Counts cars that are switched off and controlled here, the ones this player could put on
        // the road.
        return car && car->view && !car->Object().IsActive() && car->view->isControlledByMe();
    }));
}

void RoomCars::OnPlayerActivityChanged(int actorID) {
    const online::Room* room = Networking::Client() ? Networking::Client()->Current() : nullptr;
    const online::RoomPlayer* player = room ? room->Player(actorID) : nullptr;
    // The last value tells whether the player is inactive: "True" when he has dropped out, empty
    // when the room does not know him.
    Log::InfoFormat("## OnPlayerActivityChanged {0} {1}", actorID,
                    !player          ? ""
                    : player->active ? "False"
                                     : "True");
    if (!player || player->active) return;
    // The owner can no longer switch them off, and RemoteCarEffects would go on sounding them.
    if (Car car = GetCarByOwner(actorID)) car->isHornOn = car->isSirenOn = false;
    TakeOverAbandonedTraffic();
}

void RoomCars::TakeOverAbandonedTraffic() {
    // Limited to the master client, so that the players do not all claim the same cars. The client
    // is dereferenced after this test.
    if (Moment::PlaysOffline() || !Networking::isMasterClient()) return;
    online::RoomClient& client = *Networking::Client();
    for (const TrafficCar& car : std::vector(Current().trafficCars)) {
        if (!car || !car->view) continue;
        const online::RoomPlayer* owner = client.Current()->Player(car->view->ownerID());
        // Covers an owner who has left the room as well as one who is still listed but inactive.
        if (!owner || !owner->active) client.Transfer(car->view->viewID(), client.Me());
    }
}

void RoomCars::OnOwnershipTransferred(int viewID, int newOwner, int oldOwner) {
    Log::InfoFormat("## OwnershipTransfered '{0}' {1} -> {2} {3:F3} {4}", viewID, oldOwner, newOwner,
                    Networking::timestamp(), newOwner == Networking::myID() ? "(me)" : "");
    // Other objects that change hands are merely logged. A traffic car is told whether it was
    // gained or lost here.
    if (TrafficCar car = GetTrafficCarById(viewID)) {
        car->UpdateVisibilityTime();
        car->OnOwnershipChanged();
    }
}

} // namespace Lotmark::Multiplayer
