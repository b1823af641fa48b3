#pragma once

#include "engine/ui/Gui.h"
#include "pluginmanager/common/Types.h"
#include "tools/debug/tester/CornerStroke.h"

namespace PM::Testing {

class ButtonArranger;
class ConfigEditorGUI;
class ProvidersGUI;
class TextDisplayGUI;
class XmlDisplayGUI;

// The tester screen: a strip of buttons over the running game, and one of several screens below it. It is
// drawn over everything and has the game's touches while it is open.
class TesterGUI : public engine::Component, public engine::GuiHook {
    DESCRIBED(TesterGUI)

public:
    enum class DisplayScreen {
        ConfigEditor = 0,
        ProvidersList = 1,
        Plist = 2,
        Campaign = 3,
        CrossPromoConfig = 4
    };

    bool EnableGUI = false;                  // the stroke is followed; the configuration has the last word
    std::string sequence = "BL;TL;TR;BR;TR"; // of corners, which one stroke opens it with
    std::string testConfigSuffix = "_TEST";  // of the address of the testers' configuration
    float cornerSize = 0.2f;                 // of the screen's width and height

    inline static engine::Event<> WasShownEvent;
    inline static engine::Event<> WasHiddenEvent;
    inline static engine::Event<> ResetInappsEvent;

    static engine::Handle<TesterGUI> Instance(); // only in a game for testers with partners
    static bool IsShown();
    static bool WasShown() { return wasShown; } // since the start
    static void GetInput();                     // each frame of a tester's run: F11, and F10 for the console

    // The configuration decides whether the stroke works.
    void Enable();
    void Disable();
    void ShowTesterGUI(bool keepEnabled); // kept, no configuration takes it away
    void HideTesterGUI();
    void ShowScreen(DisplayScreen nextScreenToShow);
    static void ToggleConsole();

    void OnCreated() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnGui(engine::Gui& gui) override;

private:
    void UpdateParameters();
    void CreateCounters() const;
    void HideAllScreens();
    void ShowText(const std::string& title, const std::string& url, const std::string& text);

    void OpenHelp();
    void AskToClearAllPrefs();
    void ClearAllPrefs();
    static void ToggleFps();
    static void ForceDebugLog();
    void ResetInapps() const;
    static void ConsumePurchases();
    static void LogLastAds();
    void DrawSwitches(engine::Gui& gui, ButtonArranger& buttons);

    inline static bool wasShown = false;
    bool keepEnabled = false;
    DisplayScreen displayScreen = DisplayScreen::ConfigEditor;
    CornerStroke stroke;
    engine::Handle<ProvidersGUI> providersGUI;
    engine::Handle<ConfigEditorGUI> configEditorGUI;
    engine::Handle<XmlDisplayGUI> xmlDisplayGUI;
    engine::Handle<TextDisplayGUI> textDisplayGUI;
};

} // namespace PM::Testing
