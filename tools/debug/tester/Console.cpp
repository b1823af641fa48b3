#include "tools/debug/tester/Console.h"

#include "engine/base/Number.h"
#include "engine/render/Screen.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMPopup.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/common/Version.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/TouchOwners.h"
#include "tools/debug/tester/LogMail.h"
#include "tools/debug/tester/TesterLook.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(Console) {
    c.Base<Component, GuiHook>();
}

namespace {

constexpr float windowMargin = 20; // pixels
constexpr int msgDisplayLimit = 400;
constexpr int weakDisplayLimit = 200;
constexpr float farBelow = 1e9f; // a scroll position that means the end

Handle<Console> runningConsole;
bool isTesterScreenOpen = false;

float ButtonHeight() {
    return float(PMUtils::GetPixelHeight(0.065f));
}

GuiStyle LabelStyle() {
    GuiStyle style = PMUtils::CreateStyle(Gui::Skin().label);
    style.richText = true;
    return style;
}

const char* NameOf(ShowLogs level) {
    return std::array{"NONE", "WARNINGS", "IMPORTANT", "STANDARD", "ALL"}[std::size_t(level)];
}

} // namespace

Handle<Console> Console::Instance() {
    return runningConsole;
}

void Console::ChangeDebugButtonPosition(bool isTesterGUIShown) {
    isTesterScreenOpen = isTesterGUIShown;
}

void Console::OnCreated() {
    runningConsole = this;
    guiDepth = -1; // in front of the tester screen
    AdjustNumberOfMessagesToDisplay();
    ScrollToEnd(); // it opens on the newest lines
    PMLogger::Switched.Add(this, [this](bool isOn) { Object().SetActive(isOn); });
}

void Console::OnEnabled() {
    StartLog();
}

// Without its window nobody could give the game back its touches and its time.
void Console::OnDisabled() {
    StopLog();
    if (show) HideConsole();
    if (hasPaused) SetPaused(false);
}

void Console::StartLog() {
    continueLogging = true;
    capturing = LineLogged.Add([this](const LogLine& line) {
        storage.Add(line);
        newMessageReceived = true;
    });
}

void Console::StopLog() {
    continueLogging = false;
    capturing.End();
}

void Console::OnFrame() {
    if (!haveLimit && PluginManager::IsPluginManagerReady()) ReadLimit();
}

void Console::ReadLimit() {
    haveLimit = true;
    std::optional<int> limit = ParseInt(PluginManager::GetParameter("PM_DEBUG_LIMIT"));
    if (!limit) return;
    labels.messagesToDisplay = std::clamp(*limit, 0, int(ConsoleStorage::msgStorageLimit));
    newMessageReceived = true;
}

void Console::ChangeNumberOfLoggedMessages() {
    labels.messagesToDisplay += 100;
    if (labels.messagesToDisplay > msgDisplayLimit) labels.messagesToDisplay = 100;
    AdjustNumberOfMessagesToDisplay();
}

void Console::AdjustNumberOfMessagesToDisplay() {
    int most = PluginManager::IsGoodDevice(false) ? msgDisplayLimit : weakDisplayLimit;
    if (labels.messagesToDisplay > most) {
        PMLogger::Info(*this, "Decrease messages displayed to " + engine::ToText(most) +
                                  " to increase performance.");
    }
    labels.messagesToDisplay = std::clamp(labels.messagesToDisplay, 100, most);
    PMLogger::Info(*this, "Messages displayed set: " + engine::ToText(labels.messagesToDisplay));
    newMessageReceived = true;
}

void Console::ShowConsole() {
    windowRect = {windowMargin, windowMargin, float(Screen::Width()) - 2 * windowMargin,
                  float(Screen::Height()) - 2 * windowMargin};
    show = true;
    DisableTouch();
}

void Console::HideConsole() {
    show = false;
    if (hasTouches) EnableTouch();
}

void Console::DisableTouch() {
    PMLogger::Info(*this, "Disabling touch");
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->touchOwners->Take(this);
    hasTouches = true;
}

void Console::EnableTouch() {
    PMLogger::Info(*this, "Enabling touch");
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->touchOwners->GiveBack(this);
    hasTouches = false;
}

void Console::SetPaused(bool isPaused) {
    hasPaused = isPaused;
    Clock::SetTimeScale(isPaused ? 0 : 1);
}

void Console::ClearConsole() {
    storage.Clear();
    labels.Clear();
}

void Console::ToggleLogLevel() {
    ShowLogs level = PMLogger::LogsToShow();
    PMLogger::SetLogsToShow(level == ShowLogs::All ? ShowLogs::None : ShowLogs(int(level) + 1));
    PMLogger::Info(std::string("ShowLogs set to: ") + NameOf(PMLogger::LogsToShow()), LogPriority::High);
}

void Console::SendLogToMail() {
    HideConsole();
    PMPopup::ShowNativePopup("Send Logs", "Do you want to send the debug logs?", {"Cancel", "Send"})
        .Then(this, [this](const Answer<AlertAnswer>& answer) {
            if (answer.Succeeded()) PMLogger::Info("SendDebugButtonClicked: " + answer.Value().caption);
            if (answer.Succeeded() && answer.Value().caption == "Send") LogMail::Open(storage.Messages());
            if (IsActive()) ShowConsole();
        });
}

void Console::ScrollToEnd() {
    scrollPos.y = farBelow;
}

bool Console::IsNearEnd() const {
    float lastTop = labels.LastTop();
    return lastTop > 0 && scrollPos.y > lastTop - (windowRect.height - 2 * ButtonHeight());
}

// Whoever reads the newest lines keeps doing so, and others keep theirs before them.
void Console::RebuildLabels(const GuiStyle& style, float width) {
    bool followsEnd = IsNearEnd();
    float gone = labels.Rebuild(storage, style, width);
    labelsWidth = width;
    newMessageReceived = false;
    scrollPos.y = std::max(scrollPos.y - gone, 0.f);
    if (followsEnd) ScrollToEnd();
}

void Console::ScrollTo(std::optional<float> top) {
    if (top) scrollPos.y = *top;
}

void Console::OnGui(Gui& gui) {
    if (!show) {
        Rect place = isTesterScreenOpen ? PMUtils::MakeRect(0.83f, 0, 0.17f, 0.075f)
                                        : PMUtils::MakeRect(3 / 7.f, 0, 1 / 7.f, 0.075f);
        if (gui.Button(place, "DEBUG", TesterLook::Button())) ShowConsole();
        return;
    }
    GuiStyle style = PMUtils::CreateStyle(Gui::Skin().window, Color::White());
    style.background = {16 / 255.f, 50 / 255.f, 54 / 255.f,
                        isTesterScreenOpen ? 1 : 0.85f}; // the game may shine through, other captions not
    std::string title = std::string("Console v. ") + scriptVersion + " & PM v. " + std::string(sdkVersion);
    windowRect = gui.Window(12345, windowRect, title, style, [&] { DrawWindow(gui); });
}

void Console::DrawWindow(Gui& gui) {
    float title = float(PMUtils::CreateStyle({}).fontSize) * 1.25f + 2 * TesterLook::gap;
    float rowHeight = ButtonHeight();
    Rect area = {TesterLook::gap, title, windowRect.width - 2 * TesterLook::gap,
                 windowRect.height - title - 2 * rowHeight - 3 * TesterLook::gap};
    DrawLog(gui, area);
    Rect row = {TesterLook::gap, area.Max().y + TesterLook::gap, area.width, rowHeight};
    DrawUpperButtons(gui, row);
    row.y += rowHeight + TesterLook::gap;
    DrawLowerButtons(gui, row);
}

void Console::DrawLog(Gui& gui, const Rect& area) {
    bool isUpright = Screen::Height() > Screen::Width();
    float barRatio = isUpright ? 0.072f : 0.036f;
    TesterLook::WideScrollbars wide(barRatio);
    float width = area.width - float(PMUtils::GetPixelWidth(barRatio));
    GuiStyle style = LabelStyle();
    if (newMessageReceived || width != labelsWidth) RebuildLabels(style, width);
    scrollPos = gui.Scroll(area, scrollPos, [&] {
        gui.Label(GuiPlace::Size(1, std::max(labels.Height(), 1.f)), "");
        float top = std::clamp(scrollPos.y, 0.f, std::max(labels.Height() - area.height, 0.f));
        labels.Draw(gui, style, width, top, top + area.height);
    });
}

void Console::DrawUpperButtons(Gui& gui, Rect place) {
    GuiStyle style = TesterLook::Button();
    float scrollWidth = float(PMUtils::GetPixelWidth(0.1f));
    float cell = (place.width - scrollWidth) / 6;
    place.width = cell - TesterLook::gap;
    auto next = [&] {
        return std::exchange(place, Rect{place.x + cell, place.y, place.width, place.height});
    };
    if (gui.Button(next(), {"Clear", "Clear the contents of the console."}, style)) ClearConsole();
    if (gui.Button(next(), "Find Prev", style)) ScrollTo(labels.FindPrevious(findText));
    gui.NameNext("findText");
    findText = gui.TextField(next(), findText, PMUtils::CreateStyle(Gui::Skin().textField));
    if (gui.Button(next(), "Find Next", style)) ScrollTo(labels.FindNext(findText));
    if (gui.Button(next(), std::string("Log ") + NameOf(PMLogger::LogsToShow()), style)) ToggleLogLevel();
    if (gui.Button(next(), "Log " + engine::ToText(labels.messagesToDisplay), style))
        ChangeNumberOfLoggedMessages();
    place.width = scrollWidth;
    if (gui.RepeatButton(place, "Up", style)) scrollPos.y = std::max(scrollPos.y - 2 * ButtonHeight(), 0.f);
}

void Console::DrawLowerButtons(Gui& gui, Rect place) {
    GuiStyle style = TesterLook::Button();
    float scrollWidth = float(PMUtils::GetPixelWidth(0.1f));
    float timeScale = Clock::TimeScale();
    bool isSlowed = timeScale > 0 && timeScale < 1; // it can be stopped or set right
    float cell = (place.width - scrollWidth) / (isSlowed ? 7 : 6);
    place.width = cell - TesterLook::gap;
    auto next = [&] {
        return std::exchange(place, Rect{place.x + cell, place.y, place.width, place.height});
    };
    if (gui.Button(next(), "Hide", style)) HideConsole();
    bool collapses = gui.Toggle(next(), labels.collapse, {"Collapse", "Hide repeated messages."},
                                PMUtils::CreateStyle(Gui::Skin().toggle));
    if (std::exchange(labels.collapse, collapses) != collapses) newMessageReceived = true;
    if (timeScale > 0 && gui.Button(next(), "Pause", style)) SetPaused(true);
    if (timeScale < 1 && gui.Button(next(), "Unpause", style)) SetPaused(false);
    if (gui.Button(next(), hasTouches ? "Enable Touch" : "Disable Touch", style))
        hasTouches ? EnableTouch() : DisableTouch();
    if (gui.Button(next(), continueLogging ? "Stop Log" : "Start Log", style))
        continueLogging ? StopLog() : StartLog();
    if (gui.Button(next(), "Send Log", style)) SendLogToMail();
    place.width = scrollWidth;
    if (gui.RepeatButton(place, "Down", style)) scrollPos.y += 2 * ButtonHeight();
}

} // namespace PM::Testing
