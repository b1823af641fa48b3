#include "framework/core/diagnostics/Exceptions.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Nembrio {

using namespace engine;

namespace {

Subscription settingChanged;

} // namespace

void Exceptions::Initialize(Ref<SmartProperty<std::string>> setting) {
    auto apply = [](const std::string& value) { throwExceptions = EqualsIgnoringCase(value, "true"); };
    Deinitialize();
    apply(setting ? setting->Value() : "true");
    if (setting) settingChanged = setting->ValueChanged.Add(apply);
}

void Exceptions::Deinitialize() {
    settingChanged.End();
}

void Exceptions::Report(const std::exception& exception, const std::source_location& place) {
    WouldThrow.Raise(exception);
    LogError("Exception has not been thrown! " + std::string(exception.what()), place);
}

} // namespace Nembrio
