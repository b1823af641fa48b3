#pragma once

#include "framework/core/events/EventParameterComponent.h"

namespace Lotmark {

// What the commands below take from a template.
class SetStringPropertyParam final : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(SetStringPropertyParam)

public:
    std::string propertyKey, propertyValue;
};
class SetBoolPropertyParam final : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(SetBoolPropertyParam)

public:
    std::string propertyKey;
    bool propertyValue = false;
};
class BuyItemParam final : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(BuyItemParam)

public:
    std::string itemID;
};

// What buttons ask of the application. Each does nothing where its target is missing.
//
//     <call class="Lotmark.BrimHoltCommands" method="OpenPlayerProfile"/>
class BrimHoltCommands {
public:
    static void OpenPlayerProfile();
    static void ToggleWindow(const std::string& windowKey);
    static void ShowWindowFromGameplayMenu(const std::string& windowKey); // in that menu's place
    static void OpenNoInternetPopup();

    static void SetSpeedUnit(int unit); // 0 km/h, 1 mph
    static void SetKMH() { SetSpeedUnit(0); }
    static void SetMPH() { SetSpeedUnit(1); }
    static void SetStringTempProperty(engine::Handle<SetStringPropertyParam> param);
    static void SetBoolTempProperty(engine::Handle<SetBoolPropertyParam> param);

    static void BuyItemClosingStore(engine::Handle<BuyItemParam> param); // for real money
    static void ExitApp();
};

} // namespace Lotmark
