#pragma once

#include "engine/ui/Gui.h"
#include "tools/debug/tester/ConsoleLabels.h"

namespace PM::Testing {

// A window with the log, over everything else. It exists while the plug-in manager logs; closed, only its
// button "DEBUG" shows. Open, it has the game's touches unless the tester lets the game have them.
class Console : public engine::Component, public engine::GuiHook {
    DESCRIBED(Console)

public:
    static constexpr const char* scriptVersion = "3.2.0";

    static engine::Handle<Console> Instance();
    static bool IsThere() { return Instance() && Instance()->IsActive(); } // with its button at least
    // Out of the way of the tester screen's strip.
    static void ChangeDebugButtonPosition(bool isTesterGUIShown);

    bool IsShown() const { return show; }
    void ShowConsole();
    void HideConsole();
    void ClearConsole();
    void StopLog();
    void StartLog();
    void SendLogToMail();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnGui(engine::Gui& gui) override;

private:
    void SetPaused(bool isPaused);
    void DisableTouch();
    void EnableTouch();
    static void ToggleLogLevel();
    void ChangeNumberOfLoggedMessages();
    void AdjustNumberOfMessagesToDisplay();
    void ReadLimit();
    void ScrollToEnd();
    bool IsNearEnd() const;
    void RebuildLabels(const engine::GuiStyle& style, float width);
    void ScrollTo(std::optional<float> top);

    void DrawWindow(engine::Gui& gui);
    void DrawLog(engine::Gui& gui, const engine::Rect& area);
    void DrawUpperButtons(engine::Gui& gui, engine::Rect place);
    void DrawLowerButtons(engine::Gui& gui, engine::Rect place);

    ConsoleStorage storage;
    ConsoleLabels labels;
    engine::Subscription capturing; // none while the log is stopped
    bool continueLogging = false;
    bool newMessageReceived = false;
    bool show = false;
    bool hasTouches = false;
    bool hasPaused = false; // time stands because of the tester
    bool haveLimit = false;
    engine::Rect windowRect;
    float labelsWidth = 0; // for which the labels were made
    engine::Vector2 scrollPos;
    std::string findText = "Plugin";
};

} // namespace PM::Testing
