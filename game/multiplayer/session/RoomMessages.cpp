/*
 * Receives the messages and events of a room and passes them to cars, traffic, crates and the
 * mission counter. OnMessageReceived picks a case by id, and most cases go through a Take function
 * that checks the kinds of the values before it acts. Those meant for one car name it by view id,
 * which TellCar looks up. Events take their own path through RaiseEvent and OnEventCall. The Print
 * functions compose the diagnostic text that one game sends when another asks for it.
 */
#include "game/multiplayer/session/RoomMessages.h"

#include "engine/base/Format.h"
#include "engine/online/RoomClient.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "framework/networking/connection/SharedTemplates.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/missions/start/MissionStartCounter.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/multiplayer/world/MultiplayerTrafficManager.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/progression/crates/drops/CrateOrders.h"
#include "game/progression/crates/drops/DropLootCrates.h"

namespace Lotmark::Multiplayer {

using namespace engine;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

namespace {

using Networking::Value;

// Stands in for a view id that is absent or out of range.
constexpr int NoView = std::numeric_limits<int>::min();

// Whether each value is of its kind, or absent.
template <class... T, class... V>
bool AreOfKinds(const V&... values) {
    // Kinds and values are paired in order. Since absent values pass, callers must read them with
    // Or and a default.
    return ((values.IsNone() || values.template As<T>()) && ...);
}

// For ids that travel as floats.
int WholeNumber(float number) {
    // Converting a float beyond the range of int is undefined, so the size is checked first:
    // 1001.0 becomes 1001, while 2e9 gives NoView. NaN fails the comparison and gives NoView too.
    return std::abs(number) < 1e9f ? int(number) : NoView;
}

template <class... P, class... A>
void TellCar(int viewID, void (MultiplayerCarController::*receiver)(P...), const A&... arguments) {
    // Goes through a copy, so that a receiver may add or remove cars without upsetting the loop.
    for (const RoomCars::Car& car : std::vector(RoomCars::Cars())) {
        if (car && car->ViewID() == viewID) ((*car).*receiver)(arguments...);
    }
}

// An absent isOn means off, but a value of another kind drops the whole message.
void TakeSwitch(const Value& view, const Value& isOn, void (MultiplayerCarController::*receiver)(bool)) {
    if (AreOfKinds<int, bool>(view, isOn)) TellCar(view.Or(NoView), receiver, isOn.Or(false));
}

// Only the master client acts on this, and only for an object whose template is claimable and
// which MayRemove lets this sender take away. A view id that is no longer listed is ignored.
void TakeDestroyRequest(int viewID) {
    auto found = Networking::viewsList().find(viewID);
    if (!Networking::isMasterClient() || found == Networking::viewsList().end()) return;
    auto view = As<Networking::NetworkingView>(found->second);
    if (view && Networking::VeltranCore::IsClaimable(view->TemplatePath()) &&
        DropLootCrates::MayRemove(view->Object(), Networking::Sender()))
        RoomCars::SendDestroyNetworkObject(&view->Object());
}

void TakeRespawn(const Value& view, const Value& place, const Value& turn) {
    // An absent place or turn becomes a default one and has to pass IsBelievablePose like one that
    // was sent. The car gets the rotation normalized.
    Vector3 position = place.Or(Vector3());
    Quaternion rotation = turn.Or(Quaternion());
    if (AreOfKinds<int, Vector3, Quaternion>(view, place, turn) &&
        Networking::IsBelievablePose(position, rotation))
        TellCar(view.Or(NoView), &MultiplayerCarController::OnRespawnReceived, position,
                rotation.Normalized());
}

void TakeCollision(const Value& views, const Value& impulse, const Value& kind) {
    constexpr int withPlayersCar = 0;
    // The impulse must be present, and only the kind for a player's car is handled here.
    if (!AreOfKinds<Vector2>(views) || !impulse.As<Vector3>() || kind != Value(withPlayersCar)) return;
    // Two view ids travel in one vector. With (1001, 2001) the car with view 2001 is told that
    // 1001 has hit it.
    Vector2 senderAndHit = views.Or(Vector2());
    TellCar(WholeNumber(senderAndHit.y), &MultiplayerCarController::OnNetworkCollision, impulse.Or(Vector3()),
            WholeNumber(senderAndHit.x));
}

void TakeAdjustment(const Value& debugging, const Value& tuning) {
    // The first value is only checked for its kind; what the cars use is the second, and all of
    // them get it.
    if (!debugging.As<Vector3>() || !tuning.As<Quaternion>()) return;
    for (const RoomCars::Car& car : RoomCars::Cars()) {
        if (car) car->AdjustBehaviour(tuning.Or(Quaternion()));
    }
}

void TakeShader(const std::string* materialName, const std::string* shaderName) {
    Ref<Shader> shader = materialName && shaderName ? Shader::Find(*shaderName) : nullptr;
    // A missing name or an unknown shader leaves every material as it is.
    if (!shader) return;
    for (const Handle<Renderer>& renderer : scenes.FindAll<Renderer>(true)) {
        for (const Ref<Material>& material : renderer->SharedMaterials()) {
            // The search ends with the first material of that name. It is a shared one, so other
            // renderers that use the same material change with it.
            if (material && material->name == *materialName) return material->SetShader(shader);
        }
    }
}

// All three values are required here, unlike in the messages to cars. The start then concerns only
// the players whose ids are listed, and the time has to be one that MayBeTimed accepts for this
// mission.
void TakeMissionStart(const Value& actors, const Value& time, const Value& mission) {
    if (!actors.As<Value::Ints>() || !time.As<float>() || !mission.As<std::string>()) return;
    if (std::ranges::count(*actors.As<Value::Ints>(), Networking::myID()) == 0) return;
    if (!MultiplayerMissionManager::MayBeTimed(*mission.As<std::string>(), time.Or(0.f))) return;
    if (auto counter = Core::UI()->GetWindow<MissionStartCounter>())
        counter->RegisterStartTime(time.Or(0.f), *mission.As<std::string>());
    // Reset even if there is no counter window, so the loaded mark does not outlast this start.
    PlayerProperties::SetCustomData(Networking::myPlayer(), MultiplayerMissionManager::MissionLoadedProperty,
                                    false);
}

void TakeTrafficCar(const Value& content) {
    const auto* actorAndView = content.As<Value::Ints>();
    // Exactly two numbers, the actor and the view: {3, 1001} concerns only the game of player 3
    // and names the traffic car 1001.
    if (!actorAndView || actorAndView->size() != 2 || actorAndView->front() != Networking::myID()) return;
    auto traffic = TrafficSystem::Multiplayer::MultiplayerTrafficManager::Instance();
    RoomCars::TrafficCar car = RoomCars::GetTrafficCarById(actorAndView->back());
    if (traffic && car) traffic->Receive(*car);
}

// Null without a client or a current room, so callers must check. PrintRoomData passes 0 to get
// the properties of the room itself.
const online::Properties* RoomPropertiesOf(int actorID) {
    const online::Room* room = Networking::Client() ? Networking::Client()->Current() : nullptr;
    return room ? room->PropertiesOf(actorID) : nullptr;
}

} // namespace

void RoomMessages::OnMessageReceived(int id, const Value& first, const Value& second, const Value& third) {
    using Type = MultiplayerMessageType;
    using Receiver = MultiplayerCarController;
    // Checked before the cast to the enum, so an id such as 70000 reaches no case.
    if (!std::in_range<std::int16_t>(id)) return;
    switch (Type(id)) {
    case Type::DestroyNetworkObject: return TakeDestroyRequest(first.Or(NoView));
    case Type::RespawnMessage: return TakeRespawn(first, second, third);
    case Type::ApplicationPausedMessage:
        return TakeSwitch(first, second.Or(false), &Receiver::OnPlayerPausedReceived);
    case Type::PlayerPauseMessage: return TakeSwitch(first, second.Or(false), &Receiver::OnCarPaused);
    case Type::PlayerHornMessage: return TakeSwitch(first, second, &Receiver::OnToggleHorn);
    case Type::PlayerSirenMessage: return TakeSwitch(first, second, &Receiver::OnToggleSiren);
    case Type::CollisionMessage: return TakeCollision(first, second, third);
    // The answer goes to the whole room as DiagnosticMessageText, which the next case writes to
    // the log of each game that receives it.
    case Type::SendDiagnosticMessage: return DisplayDiagnosticData();
    case Type::DiagnosticMessageText:
        if (const auto* text = first.As<std::string>()) Log::Warning(*text);
        return;
    case Type::AdjustGameMessage: return TakeAdjustment(first, second);
    case Type::ShaderVariantMessage:
        if (first.As<bool>() && second.As<std::string>())
            Shader::SetGlobalKeyword(*second.As<std::string>(), first.Or(false));
        return;
    case Type::MaterialShaderMessage: return TakeShader(first.As<std::string>(), second.As<std::string>());
    case Type::MissionStartSetCounter: return TakeMissionStart(first, second, third);
    case Type::BoxesSpawnedMessage: return DropLootCrates::TakeSpawned(second);
    case Type::BoxClaimedMessage: return DropLootCrates::TakeClaimed(second, third);
    case Type::SpawnBoxesRequest: return DropLootCrates::TakeSpawnRequest(first);
    case Type::BoxesFallen:
        // Addressed to one player: the first value must be his own id, of the same kind, or the
        // boxes are not his concern.
        if (first == Value(Networking::myID()) && second.As<Value::Ints>())
            CrateOrders::HaveFallen(*second.As<Value::Ints>());
        return;
    // An id without a case is passed over silently.
    default: return;
    }
}

void RoomMessages::RaiseEvent(std::uint8_t code, const Value& content, online::Target receivers) {
    // Offline there is no server to send it back, so the event is raised right here with the local
    // player as sender. The receivers play no part then. Online without a client the event is
    // lost.
    if (Moment::PlaysOffline()) return Networking::EventRaised.Raise(code, content, Networking::myID());
    if (online::RoomClient* client = Networking::Client()) client->Raise(code, content, receivers);
}

void RoomMessages::OnEventCall(std::uint8_t code, const Value& content, int) {
    // Event codes are read with the same enum as message ids, but only these two are handled here.
    if (MultiplayerMessageType(code) == MultiplayerMessageType::RequestOwnership)
        return TakeTrafficCar(content);
    if (MultiplayerMessageType(code) == MultiplayerMessageType::FetchTimeEvent && Networking::Client())
        Networking::Client()->FetchTime();
}

void RoomMessages::DisplayDiagnosticData() {
    Networking::SendMessage(Networking::NetworkTargets::All, true,
                            MultiplayerMessageType::DiagnosticMessageText,
                            PrintRoomData() + "\n" + PrintNetworkPlayer(Networking::myPlayer()) + "\n");
}

std::string RoomMessages::PrintRoomData() {
    std::string text = "### Room Properties ###\n";
    if (const online::Properties* properties = RoomPropertiesOf(0)) {
        for (const auto& [key, value] : *properties)
            text += Format("\t{0,-16}\t->\t{1}\n", key, GetPropertyString(value));
    }
    text += Format("## View List ({0})\n", Networking::viewsList().size());
    for (const auto& [id, listed] : Networking::viewsList()) {
        // A view that is gone or of another type still gets a line, so the lines agree with the
        // number in the heading.
        auto view = As<Networking::NetworkingView>(listed);
        text += Format("\t{0,-6}\t{1}\n", id, view ? view->Object().Name() : "null");
    }
    return text;
}

std::string RoomMessages::PrintNetworkPlayer(const RoomPlayer& player) {
    std::string time = Format("Networking.time: {0}", Networking::timestamp());
    // The time is given even without a player.
    if (!player) return "Player is null\n" + time;
    const online::Properties* properties = RoomPropertiesOf(player->actorID());
    // Without properties the count reads 0 and the list below is left out.
    std::string text =
        Format("VeltranPlayer id {0}{1}\nPlayerProperties: {2}\n", player->actorID(),
               player->isMasterClient() ? " (master)" : "", properties ? properties->size() : 0);
    if (properties) {
        int index = 0;
        for (const auto& [key, value] : *properties)
            text += Format("\t[{0}] {1,-16}\t->\t{2}\n", index++, key, GetPropertyString(value));
    }
    return text + "\n" + time;
}

std::string RoomMessages::GetPropertyString(const Value& value) {
    switch (value.Kind()) {
    case online::ValueKind::None: return "null";
    // The case has settled the kind, so As yields a string here and may be dereferenced.
    case online::ValueKind::Text: return *value.As<std::string>();
    case online::ValueKind::Int: return std::to_string(value.Or(0));
    case online::ValueKind::Float: return Format("{0}", value.Or(0.0f));
    case online::ValueKind::Bool: return value.Or(false) ? "True" : "False";
    // Vectors, number lists and other kinds are not printed.
    default: return "Not recognized";
    }
}

} // namespace Lotmark::Multiplayer
