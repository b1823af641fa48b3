/*
 * Decides on each frame whether the emoticon panel shows and where it stands, and turns the
 * player's keys and stick into emoticons to send. A loaded level runs SetActive, which collects
 * the buttons on offer; OnFrame works on that list and hands over to HearKeys while the player is
 * at the wheel. HearKeys clicks a button, moves the mark or calls Toggle, and the list answers
 * through its two events, which switch the row of buttons.
 */
#include "game/multiplayer/emoticons/EmoticonWindow.h"

#include "engine/input/Input.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/controls/SteeringModule.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/emoticons/EmoticonButtons.h"
#include "game/multiplayer/emoticons/EmoticonService.h"
#include "game/multiplayer/emoticons/SlideList.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Emoticons {

using namespace engine;
using Multiplayer::MultiplayerModule;

DESCRIBE(EmoticonWindow) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(panel).FIELD(list).FIELD(row).METHOD(SendEmoticon).METHOD(Toggle);
    c.FIELD(place).FIELD(placeBesidePedals);
}

void EmoticonWindow::Initialize() {
    HudWindow::Initialize();
    levels = GameplayEvents::LevelLoaded.Add({this, &EmoticonWindow::OnLevelLoaded});
    // The row goes on before the list grows and off after it has shrunk, so the buttons stay in
    // sight through both movements.
    list->ExpandStateChanged.Add(this, [this](bool isExpanded) {
        if (isExpanded) row->SetActive(true);
    });
    list->ExpandAnimationFinished.Add(this, [this](bool isExpanded) { row->SetActive(isExpanded); });
}

void EmoticonWindow::OnLevelLoaded() {
    SetActive(!Moment::IsLesson());
    if (IsHidden() && MultiplayerModule::HasAddress()) Show();
}

void EmoticonWindow::SetActive(bool active) {
    isWanted = active;
    if (!active) return panel->SetActive(false);
    for (const auto& check : Object().GetAllBelow<EmoticonVisibilityCheck>(true)) check->RunCheck();
    offered = Object().GetAllBelow<EmoticonButtonBinding>(true);
    // The row above may be inactive while the list is folded, so a button is judged by its own
    // switch.
    std::erase_if(offered, [](const auto& button) { return !button->Object().IsActiveSelf(); });
    marked = int(offered.size()) - 1; // the one beside the round button
}

void EmoticonWindow::SendEmoticon(const std::string& id) {
    if (auto service = Core::GetService<EmoticonService>()) service->SendMessage(id);
}

void EmoticonWindow::Toggle() {
    list->Toggle();
    list->FoldAutomatically();
}

void EmoticonWindow::OnFrame() {
    panel->SetActive(isWanted && !Moment::PlaysOffline() && Multiplayer::RoomCars::GetLocalCar());
    // HearKeys indexes the buttons with marked, which is -1 when none are on offer, so an empty
    // list must end here.
    if (!panel->IsActive() || offered.empty()) return;
    Handle<Steering::SteeringModule> steering = Steering::SteeringModule::Instance();
    Vector2 wanted = steering && steering->UsesScreenControls->Value() ? placeBesidePedals : place;
    if (auto rect = panel->Get<RectTransform>(); rect->AnchoredPosition() != wanted)
        rect->SetAnchoredPosition(wanted);
    if (Moment::IsAtWheel()) HearKeys();
    for (int i = 0; i < std::ssize(offered); ++i)
        offered[i]->glow->SetActive(i == marked && input.LastDevice() == InputDevice::Gamepad);
}

void EmoticonWindow::HearKeys() {
    constexpr float pushed = 0.5f;
    if (input.ButtonWentDown("Emoticons")) {
        float sideways = input.Axis("EmoticonPick");
        // With the list open, a stick leaning past half makes the press move the mark: 0.7 goes
        // one to the right, while 0.3 folds the list.
        if (std::abs(sideways) > pushed && list->IsExpanded())
            MoveMark(sideways > 0 ? 1 : -1);
        else
            Toggle();
    }
    bool isStickDown = input.Axis("EmoticonSend") > pushed;
    // The exchange stands first so that the stick's state is stored with the list folded too. One
    // push sends once, and a stick already held when the list unfolds sends nothing.
    if (!std::exchange(wasStickDown, isStickDown) && isStickDown && list->IsExpanded())
        offered[marked]->OnClick();
    for (const Handle<EmoticonButtonBinding>& button : offered) {
        if (input.ButtonWentDown(button->binding)) button->OnClick();
    }
}

void EmoticonWindow::MoveMark(int step) {
    int count = int(offered.size());
    // Adding count keeps the sum from going negative: of 4 buttons, a step left from 0 gives (0 -
    // 1 + 4) % 4 = 3, the last.
    marked = (marked + step + count) % count;
    list->FoldAutomatically();
}

} // namespace Lotmark::Emoticons
