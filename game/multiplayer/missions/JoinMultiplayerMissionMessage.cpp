/*
 * Invites the player to a mission that another in the room has started, and keeps the invitation
 * up while it can still be accepted. Invite filters and queues the message, and InviteNewcomer
 * does so for missions already gathering when he arrives. ApplyMessage fills in the label, then
 * DisplayingMessage waits for a fitting moment and runs the timer, with IsOver telling it when the
 * offer has lapsed. The player ends it through SendJoinRequest, which opens the mission's panel,
 * or through Close, which records a refusal.
 */
#include "game/multiplayer/missions/JoinMultiplayerMissionMessage.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/requirements/PlayerCountRequirement.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/services/analytics/GameReporter.h"
#include "game/ui/messages/MessagesWindow.h"

#include <cmath>
#include <map>

namespace Lotmark {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(JoinMultiplayerMissionMessage) {
    c.Base<MessageLabel>();
    c.FIELD(playerName).FIELD(playerIcon).FIELD(timerFill).FIELD(mainLevel).FIELD(keyHint);
    c.FIELD(baseDisplayTime).FIELD(minDisplayTime).METHOD(SendJoinRequest).METHOD(Close);
}

void JoinMultiplayerMissionMessage::Invite(const RoomPlayer& inviter, const std::string& missionId) {
    // A message lives for as long as it is shown or waits its turn.
    static std::map<std::string, Handle<JoinMessageBase>> invitations;

    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(missionId);
    // A handle whose message has gone counts as none, so the mission can be offered again later,
    // but not twice at once.
    if (!mission || !mission->IsMultiplayer() || IsLocal(inviter) || invitations[missionId]) return;
    if (!Moment::isGameplay || !Moment::isOpenWorld || Moment::IsLesson()) return;
    if (MultiplayerMissionManager::MissionOf(Networking::myPlayer()) == missionId) return;
    if (MultiplayerMissionManager::HasRefused(missionId)) return;

    auto message = Make<JoinMessageBase>("", mission, inviter);
    message->SetText("MissionStartedBy", {mission->TranslatedTitle()});
    message->sender = inviter->actorID();
    invitations[missionId] = message;
    MessagesWindow::Init()->DisplayMessage("JoinMission", message);
}

Routine JoinMultiplayerMissionMessage::InviteNewcomer() {
    constexpr float tick = 1; // seconds
    // At least one second passes, and another after each check that finds him in a lesson, outside
    // the open world or not driving.
    do co_await RealSeconds(tick);
    while (!Moment::isGameplay || !Moment::isOpenWorld || Moment::IsLesson() || !Moment::PlayerDrives());
    // This walks a copy, so a change to the room's list cannot upset the loop.
    for (const RoomPlayer& player : std::vector(Networking::players())) {
        const std::string missionId = MultiplayerMissionManager::MissionOf(player);
        if (!MultiplayerMissionManager::IsMissionStarted(missionId)) Invite(player, missionId);
    }
}

void JoinMultiplayerMissionMessage::ApplyMessage(const Ref<MessageBase>& message) {
    MessageLabel::ApplyMessage(message);
    Ref<JoinMessageBase> invitation = As<JoinMessageBase>(message);
    missionID = invitation ? invitation->mission->Identifier() : "";
    if (!invitation) return;

    // A name may contain markup, which is to be printed as it stands and not obeyed.
    playerName->SetRich(false);
    playerName->SetTextDirectly(Multiplayer::NetworkingPlayerExtension::PlayerName(invitation->player));
    // Clears the override first, so that an earlier inviter's picture cannot stay in front of this
    // one's.
    playerIcon->SetOverrideSprite(nullptr);
    PlayerProperties::SetAvatar(invitation->player, playerIcon);
    if (Ref<Sprite> picture = invitation->mission->Icon()) Icon()->SetSprite(picture);
}

// Gives the seconds to show the message, cut to what is left of a running countdown: with a base
// of 10, a start at 107 seen at 100 leaves 7. The base holds when the start is missing or past, or
// when the required players are not there.
float JoinMultiplayerMissionMessage::ChooseDisplayTime() {
    appearTime = Networking::timestamp();
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(missionID);
    if (!mission) return baseDisplayTime;

    // The room keeps the start time of a countdown that was broken off.
    const auto count = MissionFacts::Requirement<PlayerCountRequirement>(*mission);
    float start = Networking::GetRoomProperty(
                      Multiplayer::MultiplayerUtils::MissionStartTimeProperty(mission->Identifier()))
                      .Or(NAN);
    if (!std::isfinite(start) || !count || !count->IsMet()) return baseDisplayTime;
    // The exchange also leaves appearTime at the start, and Close counts from there: closed at 103
    // with a start at 107, it reports -4.
    float left = float(start - std::exchange(appearTime, start));
    return left > 0 ? std::min(left, baseDisplayTime) : baseDisplayTime;
}

Routine JoinMultiplayerMissionMessage::DisplayingMessage() {
    constexpr float tick = 0.1f;     // seconds
    // Before that the count may still be 0, which IsOver takes for the end while the player is not
    // driving, so the wait below does not ask it during this time.
    constexpr float seatTakes = 2.f; // seconds, until the inviter counts as one who waits

    Handle<CanvasGroup> group = Get<CanvasGroup>();
    group->SetOpacity(0);
    // OnFrame reads this flag as a sign that the message is in view, so the join key does nothing
    // until it is set.
    group->SetBlocksRaycasts(false);
    // With a base of 15 and a minimum of 5, the message gives up once 10 seconds have passed
    // without the level.
    for (float waited = 0; !scenes.Find(mainLevel); ++waited) {
        if (waited >= baseDisplayTime - minDisplayTime) co_return;
        co_await RealSeconds(1);
    }
    // He may be looking at his map, and hears of it as soon as he drives.
    for (float waited = 0; !Moment::PlayerDrives() && (waited < seatTakes || !IsOver()); waited += tick)
        co_await RealSeconds(tick);
    if (IsOver()) co_return;
    group->SetBlocksRaycasts(true);

    const float displayTime = ChooseDisplayTime();
    Effect().SetDurationTime(displayTime);
    PlayEffect();
    // Under a window he neither sees it nor can answer, so it waits for as long as the others do.
    bool isHeld = false;
    // The message goes when the last of those gathered leaves. A count that has not yet risen
    // above 0 does not end it, since the inviter may not be counted at first.
    bool isAwaited = false;
    float opacity = 1; // before that
    double last = Clock::RealTime();
    for (float left = displayTime; left > 0 && !IsOver();) {
        timerFill->SetFillAmount(left / displayTime);
        co_await RealSeconds(tick);
        const bool hasGathered = MultiplayerMissionManager::PlayersAssignedForMission(missionID) > 0;
        if (std::exchange(isAwaited, hasGathered) && !hasGathered) break;
        // A tick can last longer than asked, so the real time is measured. It is taken while the
        // message is held too, or the whole pause would be charged at once afterwards.
        const auto passed = float(Clock::RealTime() - std::exchange(last, Clock::RealTime()));
        if (!isHeld) left -= passed;
        if (std::exchange(isHeld, !Moment::PlayerDrives()) == isHeld) continue;
        isHeld ? Effect().Pause() : Effect().Play();
        // The effect may be partway through a fade, so its opacity is kept before the group goes
        // to 0, and put back later.
        if (isHeld) opacity = group->Opacity();
        group->SetOpacity(isHeld ? 0 : opacity);
        group->SetBlocksRaycasts(!isHeld);
    }
    timerFill->SetFillAmount(0);
}

bool JoinMultiplayerMissionMessage::IsOver() const {
    using Manager = MultiplayerMissionManager;
    // An empty mission ends it here only while he is not driving; while he drives,
    // DisplayingMessage watches for the last one leaving.
    return !Moment::isOpenWorld || Manager::IsMissionStarted(missionID) ||
           Manager::MissionOf(Networking::myPlayer()) == missionID ||
           (!Moment::PlayerDrives() && Manager::PlayersAssignedForMission(missionID) == 0);
}

// Under a window, the map or a rewind the same key does something else, and may be what ends them.
void JoinMultiplayerMissionMessage::OnFrame() {
    keyHint->SetActive(Moment::PlayerDrives());
    const bool isInView = Get<CanvasGroup>()->BlocksRaycasts();                  // since an earlier frame
    const bool isAsked = input.ButtonWentDown("Join") && input.Axis("Join") > 0; // the stick also goes down
    if (isAsked && isInView && Moment::PlayerDrives()) SendJoinRequest();
}

void JoinMultiplayerMissionMessage::SendJoinRequest() {
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(missionID);
    Handle<UIMissionPanel> panel = Core::UI()->GetWindow<UIMissionPanel>();
    // These checks come before StopAnimation, so a request that cannot be met leaves the
    // invitation standing.
    if (!mission || !panel || !scenes.Find(mainLevel)) return;
    StopAnimation();

    // This may run only once the panel has hidden, so it holds the panel and the mission itself
    // and uses nothing of the message.
    auto offer = [panel, mission] {
        panel->isFromJoin = true;
        MissionTrigger::Offer(mission);
    };
    if (panel->IsHidden()) return offer();
    panel->Hide(offer, nullptr);
}

void JoinMultiplayerMissionMessage::Close() {
    // The clamp keeps the seconds within the range of an int, since converting a larger double
    // would be undefined.
    Analytics::GameReporter::JoinClosed(int(std::clamp(Networking::timestamp() - appearTime, -1e9, 1e9)));
    // Invite asks about refusals before it offers a mission, so this one is recorded with its
    // inviter.
    if (auto invitation = As<JoinMessageBase>(CurrentMessage()))
        MultiplayerMissionManager::Refuse(invitation->player, missionID);
    StopAnimation();
}

} // namespace Lotmark
