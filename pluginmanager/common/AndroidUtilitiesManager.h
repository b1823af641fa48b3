#pragma once

#include "engine/device/Dialogs.h"
#include "pluginmanager/common/AbstractManager.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// What the system of the machine answers and shows: facts about game and machine, other apps, popups and
// prompts.
class AndroidUtilitiesManager : public AbstractManager {
    DESCRIBED(AndroidUtilitiesManager)

public:
    // Made on first use.
    static engine::Handle<AndroidUtilitiesManager> Instance() { return Shared<AndroidUtilitiesManager>(); }

    engine::Event<> FalseBackFromBackgroundEvent; // raised just before a popup or prompt is shown

    std::string GetBundleIdentifier() const;
    std::string GetAppVersion() const;
    std::string GetBuildVersion() const;
    std::string GetDeviceLanguage() const;
    std::string GetDeviceLanguageISO2() const;
    std::string GetISOCountry() const; // three letters
    std::string GetISOLanguage() const;

    bool IsKindleFire() const;
    bool IsAndroidTV() const;
    bool IsFromAmazonStore() const;
    int GetSDKVersion() const;
    float GetOSVersion() const;
    std::string GetOSVersionString() const;
    std::string GetProp(const std::string& key) const;

    bool HasApp(const std::string& appId) const;
    void OpenApp(const std::string& appId);

    // The answer also comes by the events of PMPopupManager, which tell everybody. Who must know his own uses
    // what these return.
    engine::Answer<engine::AlertAnswer> ShowPopUp(const std::string& title, const std::string& message,
                                                  const Texts& buttons);
    engine::Answer<std::optional<std::string>> ShowPrompt(const std::string& title,
                                                          const std::string& message,
                                                          const std::string& placeholder,
                                                          const Texts& buttons = {});

    // The system reports these by their names.
    void onPopupButtonPressed(const std::string& caption);
    void onPopupCanceled(const std::string& text) { onPopupButtonPressed(text); }
    void onPromptPositiveButtonPressed(const std::string& typed);
    void onPromptNegativeButtonPressed() { onPromptCanceled(); }
    void onPromptBackButtonPressed() { onPromptCanceled(); }
    void onPromptCanceled();
    void OnFalseBackFromBackground() { FalseBackFromBackgroundEvent.Raise(); }

private:
    void TellPopupAnswer(const engine::Answer<engine::AlertAnswer>& answer);
    void TellPromptAnswer(const engine::Answer<std::optional<std::string>>& answer);
};

} // namespace PM
