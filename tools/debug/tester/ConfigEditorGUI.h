#pragma once

#include "engine/base/Xml.h"
#include "engine/ui/Gui.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Types.h"

#include <map>

namespace PM::Testing {

class ButtonArranger;
class ConfigDownloader;
class XmlDownloader;

// Shows the served configuration as a list, in which a tester changes values and applies them to the running
// game, keeps them as a file, or takes another document.
class ConfigEditorGUI : public engine::Component, public engine::GuiHook {
    DESCRIBED(ConfigEditorGUI)

public:
    enum class ConfigType { Original = 0, Production = 1, Test = 2, Custom = 3 };

    // The key of the campaign, its address and its values
    engine::Event<const std::string&, const std::string&, const TextMap&> CampaignDownloadedEvent;
    engine::Event<const std::string&, const std::string&> CrossPromoConfigDownloadedEvent; // address and text

    // What was edited is still there at the next opening.
    void ShowConfigEditorGUI(const std::string& testConfigSuffix);
    void HideConfigEditorGUI() { showsGui = false; }

    const std::string& CurrentConfigUrl() const { return currentConfigUrl; }
    bool IsTestConfig(const std::string& url) const;
    std::string GetConfigXML() const;
    TextMap GetConfigDictionary() const; // of several entries with one name the first counts

    void SwitchConfig(ConfigType type);
    void AddToConfig(const std::string& key, const std::string& value);
    void EditEntry(const std::string& key, const std::string& value);
    bool ApplyChanges(); // false when a key is refused or there is no document
    void SaveConfigToFile();
    void LoadConfigFromFile();

    void OnCreated() override;
    void OnGui(engine::Gui& gui) override;

private:
    void LogAddress(std::string_view what, const std::string& url,
                    LogPriority priority = LogPriority::High) const;
    void ReadAddresses();
    void DownloadConfig(const std::string& url);
    void ConfigDownloaded(const std::string& url, const engine::XmlNode& document);
    void ConfigDownloadFailed(const std::string& url, const std::string& message);
    void TakeDocument(const engine::XmlNode& document);
    bool ValidateKeys() const;
    bool RebuildDocument(bool keepsAttributes);
    void AskToRemove(const std::string& key);
    void AskWhenToLoad();
    void SaveConfigUrlToLoadOnNextLaunch(const std::string& url, bool always);
    void ResetSavedUrl();

    void ShowCampaign(const std::string& name, const std::string& url);
    void ShowCrossPromoConfig(const std::string& url);

    void DrawHeader(engine::Gui& gui, const engine::Rect& area);
    void DrawList(engine::Gui& gui, const engine::Rect& area);
    void DrawRow(engine::Gui& gui, const engine::Rect& row, const std::string& key, std::string& value);
    void DrawEditArea(engine::Gui& gui, const engine::Rect& area);
    void DrawLowerButtons(engine::Gui& gui, ButtonArranger buttons);

    engine::XmlNode document;
    std::map<std::string, std::string> configDict; // what is edited
    std::string keyInHand;                         // into whose value the tester types now
    std::string originalConfigUrl;
    std::string configUrlProduction;
    std::string currentConfigUrl; // where the entries come from
    std::string currentCampaignUrl;
    std::string testConfigSuffix = "_TEST";
    std::string customConfigUrlText;
    std::string downloadingCampaignName;
    std::string editedKey = "new_key";
    std::string editedValue = "new_value";
    engine::Vector2 scrollPosition;
    engine::Handle<ConfigDownloader> configDownloader;
    engine::Handle<XmlDownloader> xmlDownloader;
};

} // namespace PM::Testing
