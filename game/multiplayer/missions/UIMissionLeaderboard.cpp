/*
 * Shows a mission's contestants as rows in order of place, and redraws them when one finishes or
 * leaves. UpdateLeaderboard subscribes to both events and draws at once. FillRows moves the local
 * player's row to his place and hands the ordered contestants to Show, which lets each taken row
 * fill itself through UpdatePosition. ShowNobody ends the subscriptions and blanks the rows.
 */
#include "game/multiplayer/missions/UIMissionLeaderboard.h"

#include "engine/base/Format.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/ui/CarPaint.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "game/multiplayer/missions/OwnRow.h"
#include "game/player/profile/PlayerProperties.h"

#include <cmath>

namespace Lotmark {

using namespace engine;

DESCRIBE(UILeaderbordPosition) {
    c.Base<Component>();
    c.FIELD(canvasGroup).FIELD(pointsLabel).FIELD(playerNameLabel).FIELD(playerProfileImage);
    c.FIELD(placeLabel).FIELD(playerCarImage).FIELD(playerCarPaint).FIELD(winner);
}

DESCRIBE(UIMissionLeaderboard) {
    c.Base<Component>().FIELD(leaderboardPositions).FIELD(specialIndex);
}

void UILeaderbordPosition::UpdatePosition(const Contestant& contestant, int pos) {
    playerNameLabel->SetRich(false);
    playerNameLabel->SetTextDirectly(contestant.name);
    // Rows pass from one contestant to another, so the former picture is dropped before the new
    // one is set.
    playerProfileImage->SetOverrideSprite(nullptr);
    PlayerProperties::SetAvatar(contestant.player, playerProfileImage);
    float time = contestant.timeOnLastPoint;
    // Fractions are cut off: 125.7 gives "2:05". The limit keeps the conversion to int in range,
    // and a time beyond it shows as dashes.
    pointsLabel->SetTextDirectly(
        std::abs(time) < 1e9f ? Format("{0}:{1:00}", int(time) / 60 % 60, int(time) % 60) : "-:--");
    // The place counts from zero, and whoever leads is marked as winner only once he has finished.
    if (winner) winner->SetActive(pos == 0 && contestant.state == Contestant::State::FINISHED);
    if (placeLabel)
        placeLabel->SetTextDirectly(
            contestant.state == Contestant::State::DISCONNECTED ? "" : Format("{0}.", pos + 1));
    if (!playerCarImage) return;
    std::string car = PlayerProperties::GetPlayerMissionVehicleType(contestant.player);
    playerCarImage->SetEnabled(VehiclesInfo::ContainsItem(car));
    // A picture is asked for only when the catalogue contains the car.
    if (playerCarImage->IsEnabled()) playerCarImage->SetSprite(VehiclesInfoConfigNode::GetVehicleRender(car));
    if (playerCarPaint) Garage::CarPaint::Show(*playerCarPaint, car, contestant.player);
}

void UIMissionLeaderboard::UpdateLeaderboard() {
    // Dropping the old subscriptions first keeps a second call from drawing everything twice for
    // each event.
    following.clear();
    for (Event<>* news : {&MissionLeaderboard::ContestantFinished, &MissionLeaderboard::ContestantLeft})
        following.push_back(news->Add({this, &UIMissionLeaderboard::FillRows}));
    FillRows();
}

void UIMissionLeaderboard::ShowNobody() {
    following.clear();
    Show({});
}

void UIMissionLeaderboard::FillRows() {
    // Must come before Show, which pairs rows with contestants by index; moved afterwards, the own
    // row would carry another's data.
    MoveOwnRow(leaderboardPositions, specialIndex, MissionLeaderboard::PlaceOfLocalPlayer());
    Show(MissionLeaderboard::OrderContestantsByPlace(MissionLeaderboard::Contestants()));
}

void UIMissionLeaderboard::Show(const std::vector<Ref<Contestant>>& contestants) {
    int rank = 0; // who has left takes none
    for (std::size_t place = 0; place < leaderboardPositions.size(); ++place) {
        UILeaderbordPosition& row = *leaderboardPositions[place];
        const bool isTaken = place < contestants.size();
        row.canvasGroup->SetOpacity(isTaken ? 1 : 0);
        // A free row stays active but is transparent, and the layout leaves no room for it.
        row.Get<LayoutElement>()->SetIgnored(!isTaken);
        if (!isTaken) continue;
        row.UpdatePosition(*contestants[place], rank);
        // If the second of three has left, the ranks passed are 0, 1 and 1: the rows read "1.",
        // nothing and "2.".
        if (contestants[place]->state != Contestant::State::DISCONNECTED) ++rank;
    }
}

} // namespace Lotmark
