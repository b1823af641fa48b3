/*
 * Sends emoticons to the room, hangs those that arrive as bubbles on their senders' cars, and
 * brings players who show the race flag near each other into one race. A player's own emoticon
 * takes the same path: SendMessage, then MessageReceived, then Create. A flag also starts
 * FindRace, which waits its turn and then has CheckRaceCondition look through `messages` for
 * rivals. That list holds the bubbles known here, and both the turn and the rivals are read from
 * it, so bubbles must register and unregister.
 */
#include "game/multiplayer/emoticons/EmoticonService.h"

#include "engine/base/Culture.h"
#include "engine/base/Number.h"
#include "engine/input/Input.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"
#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/localization/LocalizedText.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/common/util/RemoteConfig.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/emoticons/Message.h"
#include "game/multiplayer/missions/MultiplayerMissionGenerator.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/PlayerNews.h"

namespace Lotmark::Emoticons {

using namespace engine;
using Multiplayer::MultiplayerMessageType;
using Nembrio::Firebase::IFirebaseRemoteConfigService;
namespace Networking = Nembrio::Networking;

DESCRIBE(EmoticonService) {
    c.Base<Nembrio::CoreService>();
}

namespace {

// That for which one of them waits, or the nearest. Where he gets no seat he is sent last, to read why.
Handle<MissionTrigger> RaceFor(const std::vector<RoomPlayer>& rivals, const Vector3& place) {
    Handle<GeneratedMissionSpawner> spawner = GeneratedMissionSpawner::Instance();
    Handle<SceneObject> parent = spawner ? spawner->MultiplayerMissionsTriggerParent() : nullptr;
    if (!parent) return nullptr;
    // The order is the ranking, as the pairs below compare the choice before the distance. An
    // awaited race 90 m away beats an open one at 10 m, and a refused one wins when there is
    // nothing else. A trigger without a mission counts as refused.
    enum Choice { Awaited, Open, Refused };
    auto choiceOf = [&](const Ref<LotmarkMission>& race) {
        if (!race || !MultiplayerMissionManager::Refusal(*race).empty()) return Refused;
        const bool isAwaited = std::ranges::any_of(rivals, [&](const RoomPlayer& rival) {
            return MultiplayerMissionManager::MissionOf(rival) == race->Identifier();
        });
        return isAwaited ? Awaited : Open;
    };
    std::vector<Handle<MissionTrigger>> races = parent->GetAllBelow<MissionTrigger>();
    auto nearest = std::ranges::min_element(races, {}, [&](const Handle<MissionTrigger>& race) {
        return std::pair(choiceOf(race->AssignedMission()), Distance(race->Transform().Position(), place));
    });
    return nearest == races.end() ? nullptr : *nearest;
}

} // namespace

void EmoticonService::Initialize() {
    config = Core::Config()->GetDeserializedPropertyTree<EmoticonConfig>(EmoticonConfig::configKey);
    // The other methods use config without a test, so an empty one stands in when none is found.
    if (!config) config = Make<EmoticonConfig>();
    subscriptions.push_back(Networking::onMessageReceived.Add({this, &EmoticonService::MessageReceived}));
    auto remote = Core::GetService<IFirebaseRemoteConfigService>();
    if (!remote) return;
    subscriptions.push_back(
        remote->RemoteConfigLoadingSucceeded.Add({this, &EmoticonService::OnRemoteConfigLoaded}));
    // The values may have been loaded before the subscription, and then they are taken at once.
    if (remote->IsRemoteConfigLoaded()) OnRemoteConfigLoaded(remote->RemoteConfig());
}

void EmoticonService::Deinitialize() {
    subscriptions.clear();
    // A routine left waiting would go on to use this service after its end.
    findingRace.Stop();
}

void EmoticonService::OnRemoteConfigLoaded(const OrderedMap<std::string, std::string>& remoteConfig) {
    // A value that is missing, unreadable, negative or not finite leaves the setting as it was.
    // Zero is taken, and as a distance it means that no rival is ever near enough.
    auto take = [&](const std::string& key, float& setting) {
        const std::string* text = remoteConfig.Find(key);
        std::optional<float> number = text ? ParseFloat(*text, Thousands::Allowed) : std::nullopt;
        if (number && std::isfinite(*number) && *number >= 0) setting = *number;
    };
    take(config->emoticonMaxDistanceKey, config->settings.maxDistance);
    take(config->emoticonShowDurationKey, config->settings.showDuration);
}

EmoticonType* EmoticonService::Find(std::string_view id) const {
    auto found = std::ranges::find(config->emoticons, id, &EmoticonType::id);
    return found == config->emoticons.end() ? nullptr : found->Get();
}

Ref<Sprite> EmoticonService::GetSprite(std::string_view id) const {
    EmoticonType* type = Find(id);
    return type ? type->Picture() : nullptr;
}

bool EmoticonService::IsAvailable(std::string_view id) const {
    const EmoticonType* type = Find(id);
    if (!type) return false;
    // For the id "smile" the key is EMOTICON_SMILE_AVAILABLE. The invariant culture keeps it the
    // same for every player, where Turkish rules would turn the i into a dotted capital. A remote
    // value wins over the config in both directions, but cannot offer an id that the config lacks.
    std::string key = "EMOTICON_" + Culture::Invariant().Upper(id) + "_AVAILABLE";
    return RemoteConfig::HasParameter(key) ? RemoteConfig::GetParameter(key, false) : type->available;
}

int EmoticonService::GetEmoticonsCount() const {
    return int(
        std::ranges::count_if(config->emoticons, [this](const auto& type) { return IsAvailable(type->id); }));
}

void EmoticonService::SendMessage(const std::string& id) {
    Networking::SendMessage(Networking::NetworkTargets::All, MultiplayerMessageType::EmoticonMessage,
                            Networking::myID(), id);
}

// The bubble goes to who has sent the message, whomever that names.
void EmoticonService::MessageReceived(int id, const Value&, const Value& icon, const Value&) {
    // Other kinds of message, an icon that is not text and one without a picture end here.
    // IsAvailable is not asked, so an emoticon that is not on offer here still shows when another
    // player sends it.
    const std::string* iconId = icon.As<std::string>();
    if (id != int(MultiplayerMessageType::EmoticonMessage) || !iconId || !GetSprite(*iconId)) return;
    RoomPlayer player = Networking::GetPlayer(Networking::Sender());
    Handle<Message> before = GetMessageForPlayer(player);
    // Must be read before Create, which hands the new icon to the same bubble.
    const bool isRepeated = before && IsRacing(*before);
    Create(Networking::Sender(), *iconId);
    if (*iconId != config->raceId) return;
    // A flag shown again does not restart a running wait, or repeated presses would put the race
    // off. A new flag from anyone does, so that its sender is counted in the order of turns.
    if (!isRepeated || !findingRace.IsRunning()) {
        findingRace.Stop();
        findingRace = Core::TarselHost()->StartRoutine(FindRace());
    }
    if (player && player != Networking::myPlayer() && Moment::isOpenWorld)
        Multiplayer::PlayerNews::Tell(player, "joint.wantsRace", {KeyOfRace()});
}

std::string EmoticonService::KeyOfRace() {
    using Nembrio::UI::KeyHint;
    const InputDevice device = input.LastDevice();
    // On a touch screen there is no key to name.
    if (device == InputDevice::Finger) return "";
    const std::string key = KeyHint::NameOf("Emoticon6", device);
    auto text = Make<Nembrio::Localization::LocalizedText>("joint.flagKey");
    // If this device has no key for the emoticon itself, the one named for "Emoticons" is given
    // instead.
    text->SetRawStringParameter(0, key.empty() ? KeyHint::NameOf("Emoticons", device) : key);
    return text->Value();
}

void EmoticonService::Create(int playerId, const std::string& iconId) {
    RoomPlayer player = Networking::GetPlayer(playerId);
    Multiplayer::RoomCars::Car car = Multiplayer::RoomCars::GetCarByOwner(playerId);
    if (!player || !car) return;
    // A car keeps one bubble: a later emoticon reuses the one below its sign holder. Without the
    // player, his car or the template nothing is shown.
    Handle<Message> bubble = car->SignHolder().GetBelow<Message>(true);
    if (!bubble) {
        Ref<Template> source = resources.Load<Template>(config->messageTemplatePath);
        bubble = source ? source->Create(&car->SignHolder())->Get<Message>() : nullptr;
    }
    if (bubble) bubble->Initialize(this, player, iconId);
}

Handle<Message> EmoticonService::GetMessageForPlayer(const RoomPlayer& player) const {
    auto found =
        std::ranges::find_if(messages, [&](const auto& each) { return each && each->BelongsTo(player); });
    return found == messages.end() ? nullptr : *found;
}

bool EmoticonService::IsMessageExist(const RoomPlayer& player) const {
    return bool(GetMessageForPlayer(player));
}

void EmoticonService::Register(Handle<Message> message) {
    // A second entry would count its owner twice in FindRace and delay the others.
    if (std::ranges::count(messages, message) == 0) messages.push_back(message);
}

void EmoticonService::Unregister(const Message& message) {
    // Sweeps out the handles whose bubbles are already gone as well.
    std::erase_if(messages, [&](const Handle<Message>& each) { return !each || each.Get() == &message; });
}

float EmoticonService::DurationOf(std::string_view id) const {
    const MessageDisplaySettings& settings = config->settings;
    // The flag stays at least as long as any other emoticon: with 5 s and 30 s it gets 30, and if
    // a remote value raises the first to 40 it gets 40.
    return id == config->raceId ? std::max(settings.showDuration, settings.raceDuration)
                                : settings.showDuration;
}

bool EmoticonService::IsRacing(const Message& message) const {
    return message.IsValid() && message.Id() == config->raceId;
}

// All who show the flag must find one race. So they decide one after the other, and who comes later sits down
// where another of them waits.
Routine EmoticonService::FindRace() {
    constexpr float toBeHeard = 0.75f; // seconds, for a flag or a seat
    co_await Seconds(toBeHeard);
    const int me = Networking::myID();
    // Each flag of a lower actor ID costs one more wait. If players 2, 5 and 9 show it together,
    // they decide after about 0.75, 1.5 and 2.25 s, and each can see where those before him sit.
    const auto before = std::ranges::count_if(messages, [&](const Handle<Message>& message) {
        return message && IsRacing(*message) && message->Owner()->actorID() < me;
    });
    co_await Seconds(toBeHeard * float(before));
    CheckRaceCondition();
}

void EmoticonService::CheckRaceCondition() {
    Multiplayer::RoomCars::Car car = Multiplayer::RoomCars::GetLocalCar();
    Handle<Message> own = GetMessageForPlayer(Networking::myPlayer());
    // Read afresh, as the car, the flag or the open world may have gone during the wait.
    if (!car || !own || !IsRacing(*own) || !Moment::isOpenWorld) return;
    if (!MultiplayerMissionGenerator::IsGenerationActive() ||
        MultiplayerMissionGenerator::GeneratedMissionsDatas().empty())
        return;

    const Vector3 place = car->Transform().Position();
    std::vector<RoomPlayer> rivals;
    for (const Handle<Message>& other : messages) {
        if (!other || other == own || !IsRacing(*other)) continue;
        Multiplayer::RoomCars::Car his = Multiplayer::RoomCars::GetCarByOwner(other->Owner()->actorID());
        // Rivals must be nearer than maxDistance. One whose car is not found is left out.
        if (his && Distance(his->Transform().Position(), place) < config->settings.maxDistance)
            rivals.push_back(other->Owner());
    }
    // With no rival near, or no race to be had, the flag stays up, and a later flag starts the
    // search again.
    Handle<MissionTrigger> race = rivals.empty() ? nullptr : RaceFor(rivals, place);
    if (!race) return;
    race->TriggerRemotely();
    // Asked once more, since the bubble may have ended while the race was triggered.
    if (own) own->Release();
}

} // namespace Lotmark::Emoticons
