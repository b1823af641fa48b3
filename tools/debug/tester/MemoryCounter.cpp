/*
 * Shows one line with the machine's memory, read by a routine that Show starts. Configuration
 * changes reach UpdateParameters, which leads to Show or Hide. Show clears the figure and starts
 * the routine anew, and Hide switches the whole object off.
 */
#include "tools/debug/tester/MemoryCounter.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(MemoryCounter) {
    c.Base<Counter>();
}

void MemoryCounter::Create(Handle<SceneObject> parent) {
    if (EqualsIgnoringCase(PluginManager::GetLocalParameter("MEM_COUNTER_OFF"), "TRUE")) return;
    parent->CreateChild("MemCounter")->Add<MemoryCounter>();
}

void MemoryCounter::OnCreated() {
    displayLinesCount = 1;
    displayPosition = defaultPosition = DisplayPositionEnum::BottomCenter;
    Counter::OnCreated();
}

void MemoryCounter::UpdateParameters() {
    displayPosition = GetDisplayPosition("PM_MEM_COUNTER_POS");
    ShowOrHide("PM_MEM_COUNTER_SHOW");
}

void MemoryCounter::Show() {
    Object().SetActive(true);
    Counter::Show();
    // Show can come twice without a Hide between, so the old routine stops first and one loop
    // remains.
    refreshing.Stop();
    refreshing = Start(RefreshCounter());
}

void MemoryCounter::Hide() {
    Counter::Hide();
    Object().SetActive(false);
}

// Each second of game time; while the game stands, each frame.
Routine MemoryCounter::RefreshCounter() {
    while (true) {
        physicalMemory = Device::Get<Machine>().MemoryMB();
        // At a scale of 0.1 a second of game time already lasts ten real ones, hence the wait by
        // frames.
        if (Clock::TimeScale() > 0.1f)
            co_await Seconds(1);
        else
            co_await EndOfFrame();
    }
}

std::string MemoryCounter::Text() const {
    return "RAM: " + ToText(physicalMemory) + " MB";
}

} // namespace PM::Testing
