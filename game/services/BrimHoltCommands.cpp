/*
 * Offers templates a set of named commands that pass a request on to a window, the player's
 * profile, temporary data, the store or the application. The commands are static and keep no state
 * between calls; DESCRIBE lists them by name, along with the fields of their parameter components.
 * A command that takes such a component returns without effect when it is given none.
 */
#include "game/services/BrimHoltCommands.h"

#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/ui/windows/UIPopup.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SetStringPropertyParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(propertyKey).FIELD(propertyValue);
}
DESCRIBE(SetBoolPropertyParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(propertyKey).FIELD(propertyValue);
}
DESCRIBE(BuyItemParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(itemID);
}
DESCRIBE(BrimHoltCommands) {
    c.METHOD(OpenPlayerProfile).METHOD(ToggleWindow).METHOD(ShowWindowFromGameplayMenu);
    c.METHOD(OpenNoInternetPopup).METHOD(SetSpeedUnit).METHOD(SetKMH).METHOD(SetMPH);
    c.METHOD(SetStringTempProperty).METHOD(SetBoolTempProperty).METHOD(BuyItemClosingStore);
    c.METHOD(ExitApp);
}

void BrimHoltCommands::OpenPlayerProfile() {
    UIWindowsManager::ShowWindow<UIPlayerProfileWindow>();
}

void BrimHoltCommands::ToggleWindow(const std::string& windowKey) {
    if (auto window = Core::UI()->GetWindow(windowKey)) window->IsHidden() ? window->Show() : window->Hide();
}

void BrimHoltCommands::ShowWindowFromGameplayMenu(const std::string& windowKey) {
    // The menu may be missing, and the wanted window is shown all the same.
    if (auto menu = Core::UI()->GetWindow(MiscConfigNode::Config()->GameplayMenuKey)) menu->Hide();
    auto window = Core::UI()->GetWindow(windowKey);
    if (!window) return Nembrio::Log::ErrorFormat("Window with key '{0}' not found", windowKey);
    window->Show();
}

void BrimHoltCommands::OpenNoInternetPopup() {
    Nembrio::Log::Info("NoInternetConnection");
    // Nothing is disconnected at this point: leaving the multiplayer session and going back are
    // two separate callbacks handed to the popup.
    UIPopup::Show(
        "NoInternetConnection", true, [] { Multiplayer::MultiplayerModule::Disconnect(); },
        [] { Core::RequestBack(); });
}

void BrimHoltCommands::SetSpeedUnit(int unit) {
    // Values other than 0 and 1 leave the unit as it is.
    if (unit == 0) PlayerProfileManager::SetKMH();
    if (unit == 1) PlayerProfileManager::SetMPH();
}

void BrimHoltCommands::SetStringTempProperty(Handle<SetStringPropertyParam> param) {
    // The template supplies the key, and the type argument asks for a string property;
    // SetBoolTempProperty does the same for a bool.
    if (param)
        Core::Data()->GetTemporaryProperty<std::string>(param->propertyKey)->SetValue(param->propertyValue);
}

void BrimHoltCommands::SetBoolTempProperty(Handle<SetBoolPropertyParam> param) {
    if (param) Core::Data()->GetTemporaryProperty<bool>(param->propertyKey)->SetValue(param->propertyValue);
}

void BrimHoltCommands::BuyItemClosingStore(Handle<BuyItemParam> param) {
    if (!param) return;
    // The window is looked up once, so the one that was hidden is the one shown again. It comes
    // back as soon as the purchase call returns, whatever that call's result, and without a store
    // window the purchase is still tried.
    auto store = Core::UI()->GetWindow("UIStoreWindow");
    if (store) store->Hide();
    Core::Store()->TryItemPurchaseForRealMoney(param->itemID);
    if (store) store->Show();
}

void BrimHoltCommands::ExitApp() {
    application.Quit();
}

} // namespace Lotmark
