/*
 * Draws a coloured box with the derived class's Text in one of nine places, and lays a TouchArea
 * over it whose touch-up event calls Reset. OnCreated ties UpdateParameters to configuration
 * changes and runs it at once if the manager is ready. ShowOrHide turns a remote parameter into a
 * call of the virtual Show or Hide, and Show resets the figures before the box appears.
 */
#include "tools/debug/tester/Counter.h"

#include "engine/base/Text.h"
#include "engine/render/Screen.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/DeviceInfo.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "tools/debug/window/UIDebugWindow.h"

namespace PM::Testing {

using namespace engine;
using Lotmark::Performance::UIDebugWindow;

DESCRIBE(DisplayPositionEnum) {
    c.VALUE(TopLeft).VALUE(TopCenter).VALUE(TopRight);
    c.VALUE(MiddleLeft).VALUE(MiddleCenter).VALUE(MiddleRight);
    c.VALUE(BottomLeft).VALUE(BottomCenter).VALUE(BottomRight);
}
DESCRIBE(Counter) {
    c.Base<Component, GuiHook>();
}

namespace {

// Ordered as DisplayPositionEnum, because a position in this array is cast to that type.
constexpr std::array<std::string_view, 9> positionCodes = {"TLEFT",  "TCENTER", "TRIGHT",  "MLEFT", "MCENTER",
                                                           "MRIGHT", "BLEFT",   "BCENTER", "BRIGHT"};

} // namespace

void Counter::OnCreated() {
    showsGui = false;
    guiDepth = 2; // behind the testers' screens
    touchArea = Object().Add<TouchArea>();
    touchArea->SetEnabled(false);
    touchArea->AreaTouchUpEvent.Add(this, [this] { Reset(); });
    // This may call the derived UpdateParameters, so a derived class sets its fields and default
    // position before it calls Counter::OnCreated.
    if (PluginManager::IsPluginManagerReady()) UpdateParameters();
    PlatformPluginManager::ConfigurationWasChangedEvent.Add(this, [this] { UpdateParameters(); });
}

void Counter::Show() {
    Reset();
    showsGui = true;
    touchArea->SetEnabled(true);
}

void Counter::Hide() {
    showsGui = false;
    touchArea->SetEnabled(false);
}

void Counter::ShowOrHide(std::string_view name) {
    EqualsIgnoringCase(PluginManager::GetRemoteParameter(name), "TRUE") ? Show() : Hide();
}

DisplayPositionEnum Counter::GetDisplayPosition(std::string_view name) const {
    auto nameOf = [](DisplayPositionEnum place) {
        return ClassOf<DisplayPositionEnum>().FindMember(int(place))->name;
    };
    std::string code = PluginManager::GetRemoteParameter(name);
    if (code.empty()) {
        PMLogger::Warning(*this, [&] {
            return std::string(name) + " IS NULL! Setting default position: " + nameOf(defaultPosition);
        });
    }
    auto found =
        std::ranges::find_if(positionCodes, [&](auto known) { return EqualsIgnoringCase(code, known); });
    // "mright" is found at 5 and gives MiddleRight; an empty or unknown code gives
    // defaultPosition.
    DisplayPositionEnum position =
        found == positionCodes.end() ? defaultPosition : DisplayPositionEnum(found - positionCodes.begin());
    PMLogger::Info(*this, [&] {
        return std::string(name) + " - display position: " + code + " -> " + nameOf(position);
    });
    return position;
}

Rect Counter::Area() const {
    Vector2 screen = {float(Screen::Width()), float(Screen::Height())};
    float fontSize = float(DeviceInfo::GetFontSizeForGUI());
    float lines = float(displayLinesCount);
    // The second term wins above 2.4 lines: 4 lines take 5.4 font heights, 1 line takes 2.
    Vector2 size = {counterWidthRatio * screen.x, fontSize * std::max(lines + 1, lines * 1.25f + 0.4f)};
    int column = int(displayPosition) % 3;
    if (column == 2 && UIDebugWindow::IsOpen()) column = 0; // that window has the right side
    // Row and column become shares of the free space: BottomCenter is 7, so column 1 and row 2
    // give {0.5, 1}, centred at the lower edge.
    Vector2 share = {float(column) / 2, float(int(displayPosition) / 3) / 2};
    Vector2 place = Scale(screen - size, share);
    return {place.x, place.y, size.x, size.y};
}

void Counter::OnGui(Gui& gui) {
    // Area depends on the screen size and the debug window, so the touch area follows it with each
    // drawing.
    touchArea->SetAreaToMonitor(Area());
    GuiStyle style =
        PMUtils::CreateStyle({}, {0, 0.5f, 0.5f}, 0.8f, Color::White(), DeviceInfo::GetFontSizeForGUI());
    style.alignment = TextAlignment::UpperCentre;
    style.richText = true;
    gui.Button(Area(), "", style); // what lies beneath gets no press
    style.background = Color::Clear();
    gui.Label(Area(), Text(), style);
}

} // namespace PM::Testing
