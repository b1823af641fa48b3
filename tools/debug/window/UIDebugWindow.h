/*
 * Declares the debug window, which owns the choice of panel and the guard that keeps cheats out of
 * rooms on a server. GetInput drives it from outside; the panels and the head call back into it
 * through OpenTab and OnRequestBack.
 */
#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/OnlyOne.h"
#include "framework/ui/kit/ScrollList.h"
#include "framework/ui/windows/StandardWindow.h"
#include "tools/debug/window/DebugPanel.h"
#include "tools/debug/window/PhysicsValues.h"

namespace Lotmark::Performance {

// The tester's window: one panel at a time beside the running game. It outlives the states.
class UIDebugWindow final : public UI::StandardWindow,
                            public UI::IBackRequestHandler,
                            public engine::OnlyOne<UIDebugWindow> {
    DESCRIBED(UIDebugWindow)

public:
    engine::Handle<engine::SceneObject> head;
    engine::Handle<UI::ScrollList> panels;
    engine::Handle<UI::Label> notice; // in place of a panel

    static void GetInput(); // each frame of a tester's run
    static bool IsOpen() { return instance && !instance->IsHidden(); }

    engine::Handle<DebugPanel> ActivePanel() const { return activePanel; }
    void OpenTab(const std::string& panelName);
    void CloseAllTabs();
    void OnRequestBack();
    void StartTimer();

    void ProcessBackRequest() override;
    using StandardWindow::Enable;
    void Enable(UI::EnableCallArgs args) override;
    void OnCreated() override;
    void OnDestroyed() override;

protected:
    void OnWillShow() override;

private:
    static bool IsInRoomOnServer();
    static void ShowFrameRate(bool isShown);
    void BuildHead();
    void Say(const std::string& text);
    void FollowRoom();
    engine::Routine UpdateVals();

    // Filled once in OnCreated with the panels on offer; the buttons of the head follow its order.
    std::vector<engine::Handle<DebugPanel>> debugPanels;
    // Null while no panel is open.
    engine::Handle<DebugPanel> activePanel;
    engine::Handle<UI::InputField> inputField;
    engine::Handle<UI::Label> timeSinceLabel;
    engine::DateTime startTime;
    engine::RunningRoutine stopwatch;
    // Taken when the window object is made, before its panels can change anything, and restored on
    // entering a room.
    PhysicsValues untouchedPhysics;
    // The answer of the last FollowRoom, by which it notices an entry.
    bool wasInRoom = false;
};

} // namespace Lotmark::Performance
