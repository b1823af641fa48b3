/*
 * Runs the tester's window: a head with buttons and an id field, and below it one debug panel at a
 * time. GetInput is the way in; it loads the window at the first F12 and afterwards shows or hides
 * it. OpenTab closes what is open, finds the panel by its id and opens it, while the notice fills
 * the place of a missing panel. Entering a room on a server undoes changes to the physics and the
 * mission switch, and shuts a cheat panel.
 */
#include "tools/debug/window/UIDebugWindow.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/core/time/ServerDateTimeService.h"
#include "game/common/Moment.h"
#include "game/common/util/DebugSwitches.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Performance {

using namespace engine;

namespace {

constexpr const char* chooseNotice = "Choose a panel, or type its id. F12 closes this window.";
constexpr const char* roomNotice =
    "This panel stays shut in a room on a server: it would change the game for others.";

engine::DateTime ServerTime() {
    return Core::GetService<Nembrio::ServerDateTimeService>()->Current();
}

} // namespace

DESCRIBE(UIDebugWindow) {
    c.Base<UI::StandardWindow, UI::IBackRequestHandler>().FIELD(head).FIELD(panels).FIELD(notice);
}

// The room is followed even while the window is hidden, since changes made earlier are still in
// force then.
void UIDebugWindow::GetInput() {
    if (instance) instance->FollowRoom();
    if (!input.WentDown(Key::F12)) return;
    if (!instance) instance = As<UIDebugWindow>(Core::UI()->LoadAndRegisterWindow("Debug/UIDebugWindow"));
    if (instance->IsHidden())
        instance->Show();
    else
        instance->OnRequestBack();
}

void UIDebugWindow::OnCreated() {
    StandardWindow::OnCreated();
    instance = this;
    // Panels that this run does not offer are destroyed here, before BuildHead makes a button for
    // each one that is left.
    for (const Handle<DebugPanel>& panel : Object().GetAllBelow<DebugPanel>(true)) {
        if (panel->IsOffered())
            debugPanels.push_back(panel);
        else
            panel->Object().DestroyNow();
    }
    BuildHead();
}

void UIDebugWindow::OnDestroyed() {
    if (Core::TarselHost()) Core::TarselHost()->StopRoutine(stopwatch);
    DebugSwitches::ignoreMissionsRequirements = false;
    StandardWindow::OnDestroyed();
}

// A panel that a change of state has left open would show what is gone.
void UIDebugWindow::OnWillShow() {
    StandardWindow::OnWillShow();
    CloseAllTabs();
}

// A rewind locks all windows but its own.
void UIDebugWindow::Enable(UI::EnableCallArgs args) {
    // The lock stays overridden if the caller has asked for it already.
    args.OverrideHierarchyLock |= Moment::isRewinding;
    StandardWindow::Enable(args);
}

void UIDebugWindow::BuildHead() {
    constexpr int idColumns = 5;
    Form form(head);
    Form top = form.Row();
    inputField = top.Field("Panel id");
    inputField->ValueChanged.Add(this, [this](const std::string& id) {
        if (!inputField->WasCanceled() && !id.empty()) OpenTab(id);
    });
    top.Button("Close", [this] { OnRequestBack(); });
    form.Grid(int(debugPanels.size()), idColumns, [this](const Form& row, int i) {
        // The id is copied into the handler, as the local string is gone by the time of a click.
        std::string id = debugPanels[std::size_t(i)]->id;
        row.Button(id, [this, id] { OpenTab(id); });
    });
    Form tools = form.Row();
    tools.Switch("Frame rate", false, &ShowFrameRate);
    tools.Button("Stopwatch", [this] { StartTimer(); });
    timeSinceLabel = tools.Pair("Seconds", "-")->valueLabel;
}

// The id is compared without regard to case, and the first match wins. If none matches, the panels
// stay closed with the notice that CloseAllTabs has set.
void UIDebugWindow::OpenTab(const std::string& panelName) {
    if (!panelName.empty()) CloseAllTabs();
    auto found = std::ranges::find_if(debugPanels, [&](const Handle<DebugPanel>& panel) {
        return EqualsIgnoringCase(panel->id, panelName);
    });
    if (found == debugPanels.end())
        return Nembrio::Log::Info("No debug panel with id:'" + panelName + "' was found.");
    // This test comes after CloseAllTabs, so a refused panel leaves its reason on show instead of
    // the usual notice.
    if ((*found)->isCheat && IsInRoomOnServer()) return Say(roomNotice);
    Say("");
    panels->Rows().Get<RectTransform>()->SetAnchoredPosition({0, 0});
    activePanel = *found;
    activePanel->Open();
}

void UIDebugWindow::CloseAllTabs() {
    for (const Handle<DebugPanel>& panel : debugPanels) panel->Close();
    activePanel = nullptr;
    Say(chooseNotice);
}

void UIDebugWindow::OnRequestBack() {
    CloseAllTabs();
    HideWithoutTransition();
}

// A list that is open closes first, as if what is chosen had been chosen again.
void UIDebugWindow::ProcessBackRequest() {
    // One list is closed for each request; the window itself hides only when no list is open.
    for (const Handle<Dropdown>& list : Object().GetAllBelow<Dropdown>()) {
        if (!list->IsOpen()) continue;
        list->Select();
        return list->Close();
    }
    OnRequestBack();
}

void UIDebugWindow::Say(const std::string& text) {
    notice->Object().SetActive(!text.empty());
    notice->SetTextDirectly(text);
}

bool UIDebugWindow::IsInRoomOnServer() {
    using Multiplayer::MultiplayerModule;
    return !Moment::PlaysOffline() && MultiplayerModule::IsConnected();
}

// Acts once, on the change from outside a room to inside. The exchange stores the new state before
// the early return, so leaving a room is noted too and the next entry counts again.
void UIDebugWindow::FollowRoom() {
    bool isInRoom = IsInRoomOnServer();
    if (std::exchange(wasInRoom, isInRoom) || !isInRoom) return;
    untouchedPhysics.Restore();
    DebugSwitches::ignoreMissionsRequirements = false;
    if (!activePanel || !activePanel->isCheat) return;
    CloseAllTabs();
    Say(roomNotice);
}

void UIDebugWindow::StartTimer() {
    startTime = ServerTime();
    // The old routine is stopped first, or two of them would write to the same label after a
    // second press.
    Core::TarselHost()->StopRoutine(stopwatch);
    stopwatch = Core::TarselHost()->StartRoutine(UpdateVals());
}

// Runs until it is stopped, by StartTimer or OnDestroyed, and writes the seconds since startTime
// at once and then every two real seconds.
Routine UIDebugWindow::UpdateVals() {
    while (true) {
        timeSinceLabel->SetTextDirectly(
            Format("{0:0.##}", (ServerTime() - startTime).Absolute().TotalSeconds()));
        co_await RealSeconds(2);
    }
}

void UIDebugWindow::ShowFrameRate(bool isShown) {
    constexpr const char* key = "DebugFrameRate";
    // The window is loaded at the first use and found by its key from then on.
    if (!Core::UI()->GetWindow(key)) Core::UI()->LoadAndRegisterWindow("Debug/FrameRate");
    if (isShown)
        Core::UI()->ShowWindow(key);
    else
        Core::UI()->HideWindow(key);
}

} // namespace Lotmark::Performance
