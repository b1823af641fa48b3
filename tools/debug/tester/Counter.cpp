#include "tools/debug/tester/Counter.h"

#include "engine/base/Text.h"
#include "engine/render/Screen.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/DeviceInfo.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(Counter) {
    c.Base<Component, GuiHook>();
}

namespace {

constexpr std::array<std::string_view, 9> positionCodes = {"TLEFT",  "TCENTER", "TRIGHT",  "MLEFT", "MCENTER",
                                                           "MRIGHT", "BLEFT",   "BCENTER", "BRIGHT"};

} // namespace

void Counter::OnCreated() {
    showsGui = false;
    touchArea = Object().Add<TouchArea>();
    touchArea->SetEnabled(false);
    touchArea->AreaTouchUpEvent.Add(this, [this] { Reset(); });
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
    std::string code = PluginManager::GetRemoteParameter(name);
    if (code.empty())
        PMLogger::Warning(*this, [&] { return std::string(name) + " IS NULL! Setting default position"; });
    for (std::size_t i = 0; i < positionCodes.size(); ++i) {
        if (EqualsIgnoringCase(code, positionCodes[i])) return DisplayPositionEnum(i);
    }
    return defaultPosition;
}

Rect Counter::Area() const {
    Vector2 screen = {float(Screen::Width()), float(Screen::Height())};
    float fontSize = float(DeviceInfo::GetFontSizeForGUI());
    float lines = float(displayLinesCount);
    Vector2 size = {counterWidthRatio * screen.x, fontSize * std::max(lines + 1, lines * 1.25f + 0.2f)};
    Vector2 share = {float(int(displayPosition) % 3) / 2, float(int(displayPosition) / 3) / 2};
    Vector2 place = Scale(screen - size, share);
    return {place.x, place.y, size.x, size.y};
}

void Counter::OnGui(Gui& gui) {
    touchArea->SetAreaToMonitor(Area());
    GuiStyle style =
        PMUtils::CreateStyle({}, {0, 0.5f, 0.5f}, 0.8f, Color::White(), DeviceInfo::GetFontSizeForGUI());
    style.alignment = TextAlignment::UpperCentre;
    style.richText = true;
    gui.Label(Area(), Text(), style);
}

} // namespace PM::Testing
