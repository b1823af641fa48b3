#include "game/screens/settings/SettingsSaver.h"

#include "engine/device/Preferences.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SettingsSaver) {
    c.Base<Component>();
}

namespace {

void SaveSettings() {
    if (!Core::IsInitialized()) return; // the services save all when they end
    Core::Data()->Save(Core::Data()->DefaultLocalContainerKey());
    preferences.Flush(); // the picture's quality belongs to the machine and not to the player's values
}

} // namespace

void SettingsSaver::OnEnabled() {
    Start(SaveEachSecond());
}

void SettingsSaver::OnDisabled() {
    SaveSettings();
}

Routine SettingsSaver::SaveEachSecond() {
    for (;;) {
        co_await RealSeconds(1);
        SaveSettings();
    }
}

} // namespace Lotmark
