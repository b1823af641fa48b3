/*
 * Lets a tester swap the running game's configuration for another one, edit its entries and pass
 * the result to PluginManager. The data exists twice: document is the XML tree, configDict the
 * flat entries that the screen edits. A download or a saved file fills both through TakeDocument.
 * Edits touch only configDict until RebuildDocument writes them back into the tree, which has to
 * happen before they are applied or saved. ShowConfigEditorGUI sets up the addresses that the
 * buttons use, and answers from the web return through the events connected in OnCreated.
 */
#include "tools/debug/tester/ConfigEditorGUI.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMPopup.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/config/XmlLoader.h"
#include "tools/debug/tester/ButtonArranger.h"
#include "tools/debug/tester/CampaignAddress.h"
#include "tools/debug/tester/ConfigDownloader.h"
#include "tools/debug/tester/TesterLook.h"
#include "tools/debug/tester/XmlDownloader.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(ConfigEditorGUI) {
    c.Base<Component, GuiHook>();
}

namespace {

constexpr const char* customField = "custConfName";
constexpr const char* customConfigUrlDefault = "Custom config url";
constexpr const char* loadedCampaign = "PMLoadedCampaign"; // a preference of the served configuration

// Shares of the screen's height, which Height turns into pixels.
constexpr float fieldHeightRatio = 0.075f;
constexpr float smallButtonHeightRatio = 0.07f;
constexpr float headerHeightRatio = 0.14f;
constexpr float listHeightRatio = 0.335f;

float Height(float ratio) {
    return float(PMUtils::GetPixelHeight(ratio));
}
float Width(float ratio) {
    return float(PMUtils::GetPixelWidth(ratio));
}

// The server behind the copies that are near the players.
std::string StripCdn(const std::string& url) {
    if (!Contains(url, "//cdn.")) return url;
    PMLogger::Info([&] { return "Strip config url of 'cdn.': " + XmlLoader::DeleteUrlParameters(url); });
    return Replace(url, "//cdn.", "//");
}

std::string FileNameOf(const std::string& url) {
    // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole text is the name.
    return url.substr(url.rfind('/') + 1);
}

// What follows the question mark may be a key.
std::string ForLog(const std::string& url) {
    return XmlLoader::DeleteUrlParameters(url);
}

void Tell(const std::string& title, const std::string& text) {
    PMPopup::ShowNativePopup(title, text, {"OK"});
}

} // namespace

void ConfigEditorGUI::OnCreated() {
    guiDepth = 1;
    // Nothing is shown until ShowConfigEditorGUI. The events below are connected first because
    // that call may start a download at once.
    showsGui = false;
    customConfigUrlText = customConfigUrlDefault;
    configDownloader = Object().Add<ConfigDownloader>();
    configDownloader->ConfigDownloadedEvent.Add(this, &ConfigEditorGUI::ConfigDownloaded);
    configDownloader->ConfigDownloadFailedEvent.Add(this, &ConfigEditorGUI::ConfigDownloadFailed);
    configDownloader->FileDownloadedEvent.Add(this, [this](const std::string& url, const std::string& text) {
        LogAddress("Cross Promo Config downloaded SUCCESSFULLY: ", url, LogPriority::Standard);
        CrossPromoConfigDownloadedEvent.Raise(url, text);
    });
    configDownloader->FileDownloadFailedEvent.Add(this, [this](const std::string& url,
                                                               const std::string& error) {
        PMLogger::Warning(*this, "Cross Promo Config download FAILED!! " + ForLog(url) + ". ERROR: " + error);
    });
    xmlDownloader = Object().Add<XmlDownloader>();
    xmlDownloader->XmlDownloadedEvent.Add(this, [this](const std::string& url, const TextMap& values) {
        LogAddress("Campaign downloaded successfully: ", url, LogPriority::Standard);
        // The downloader reports only the address, so the name is the one that ShowCampaign stored
        // before it asked.
        CampaignDownloadedEvent.Raise(downloadingCampaignName, url, values);
    });
    xmlDownloader->XmlDownloadFailedEvent.Add(this, [this](const std::string& url, const std::string& error) {
        std::string text = "Error: " + error + ". Campaign url: ";
        PMLogger::Warning(*this, "Campaign download FAILED! " + text + ForLog(url));
        // The popup shows the whole address, while the log gets it without its parameters.
        Tell("Campaign download FAILED!", text + url);
    });
}

void ConfigEditorGUI::LogAddress(std::string_view what, const std::string& url, LogPriority priority) const {
    PMLogger::Info(
        *this, [&] { return std::string(what) + ForLog(url); }, priority);
}

void ConfigEditorGUI::ShowConfigEditorGUI(const std::string& suffix) {
    PMLogger::Info(*this, "ShowConfigEditorGUI v.2.7.0");
    // Has to be set before ReadAddresses, which uses it to tell a test address from a production
    // one.
    testConfigSuffix = suffix;
    ReadAddresses();
    // Only an empty list is fetched, so closing and opening the screen keeps edits that aren't
    // applied yet. After a failed first download the list is still empty, and the next opening
    // tries again.
    if (configDict.empty()) {
        DownloadConfig(currentConfigUrl);
        customConfigUrlText = currentConfigUrl;
    }
    // Read after the download has been started, because DownloadConfig deletes this preference.
    currentCampaignUrl = preferences.GetText(loadedCampaign);
    showsGui = true;
}

// The entries keep the address that they came from.
void ConfigEditorGUI::ReadAddresses() {
    std::string loaded = StripCdn(PublisherConfig::XmlUrl());
    originalConfigUrl = StripCdn(PluginManager::GetLocalParameter("xmlUrl"));
    // With the suffix "_test", a loaded "game.xml_test" gives the production address "game.xml".
    // An address without the suffix is taken for production as it is, and an empty suffix cuts
    // nothing off.
    configUrlProduction =
        IsTestConfig(loaded) ? loaded.substr(0, loaded.size() - testConfigSuffix.size()) : loaded;
    if (configDict.empty()) currentConfigUrl = loaded;
    LogAddress("Production config: ", configUrlProduction, LogPriority::Standard);
    LogAddress("Test config: ", configUrlProduction + testConfigSuffix, LogPriority::Standard);
    LogAddress("Current config: ", currentConfigUrl);
    LogAddress("Plist config: ", PluginManager::GetLocalParameter("xmlUrl"));
}

bool ConfigEditorGUI::IsTestConfig(const std::string& url) const {
    return !url.empty() && url.ends_with(testConfigSuffix);
}

void ConfigEditorGUI::SwitchConfig(ConfigType type) {
    switch (type) {
    case ConfigType::Original:
        LogAddress("PLIST CONFIG: ", PluginManager::GetLocalParameter("xmlUrl"));
        return DownloadConfig(originalConfigUrl);
    case ConfigType::Production: return DownloadConfig(configUrlProduction);
    // Built at the time of the press, so it uses the suffix that the tester has typed into the
    // field by then.
    case ConfigType::Test: return DownloadConfig(configUrlProduction + testConfigSuffix);
    case ConfigType::Custom:
        // Written back to the field, so that the tester sees the address that is really fetched.
        customConfigUrlText = StripCdn(customConfigUrlText);
        return DownloadConfig(customConfigUrlText);
    }
}

void ConfigEditorGUI::DownloadConfig(const std::string& url) {
    LogAddress("Download config: ", url);
    // Deleted before the request, so whatever ConfigDownloaded reads from it later was stored in
    // the meantime and doesn't stem from the configuration being left.
    preferences.Delete(loadedCampaign);
    // An address that can't be fetched takes the same path as a failed download, so the tester
    // gets the same popup for both.
    if (CampaignAddress::IsWhole(url))
        configDownloader->DownloadConfig(url);
    else
        ConfigDownloadFailed(url, "Provide config url starting with http://");
}

void ConfigEditorGUI::ConfigDownloaded(const std::string& url, const XmlNode& downloaded) {
    LogAddress("Config downloaded SUCCESSFULLY: ", url);
    // TakeDocument empties configDict, so the text in the field that has the focus is set aside
    // first.
    std::string typed = keyInHand.empty() ? "" : configDict[keyInHand];
    TakeDocument(downloaded);
    // Changed only on success. After a failure the address still belongs to the entries on the
    // screen.
    currentConfigUrl = url;
    TextMap values;
    // PluginManager gets the values as they were served. The text that the tester is still typing
    // goes back into the list only after the refresh, and only if the new configuration has that
    // key too.
    for (const auto& [key, value] : configDict) values.Add(key, value);
    PluginManager::RefreshConfig(values);
    LogAddress("Applied config: ", url);
    if (configDict.contains(keyInHand)) configDict[keyInHand] = typed; // the tester goes on there
    currentCampaignUrl = preferences.GetText(loadedCampaign);
}

void ConfigEditorGUI::ConfigDownloadFailed(const std::string& url, const std::string& message) {
    std::string text = "Download of config FAILED!!! Config: " + ForLog(url) + "\n" + message;
    LogError(text);
    // The entries and their address stay usable. Only the campaign is emptied, as its preference
    // was deleted when the download was asked for.
    currentCampaignUrl.clear();
    Tell("Config download FAIL!", text);
}

void ConfigEditorGUI::TakeDocument(const XmlNode& taken) {
    document = taken;
    configDict.clear();
    // Needs a document with a root. ConfigDownloader guarantees one, as it treats a document
    // without a root as damaged both from the web and from a file.
    for (const XmlNode& node : document.Root()->children) {
        // Comments and loose text between the elements are left out. When a name occurs twice, the
        // later element wins.
        if (node.IsElement()) configDict[node.name] = node.InnerText();
    }
}

void ConfigEditorGUI::AddToConfig(const std::string& key, const std::string& value) {
    bool isThere = configDict.contains(key);
    std::string text = isThere ? "The key '" + key + "' has new value '" + value + "'."
                               : "Added key '" + key + "' with value '" + value + "'.";
    Tell(isThere ? "Value changed" : "Added entry", text);
    PMLogger::Info(*this, (isThere ? "Value changed: " : "Added: ") + key);
    // The key isn't checked here; ValidateKeys does that when the document is rebuilt. Until then
    // the change exists only in the list.
    auto entry = configDict.insert_or_assign(key, value).first;
    float rowHeight = Height(fieldHeightRatio) + TesterLook::gap;
    // Rows are drawn in the order of configDict, so the entry's index gives its height in the
    // list: index 3 with rows of 50 pixels scrolls to 150. DrawList limits the value near the end.
    scrollPosition = {0, float(std::distance(configDict.begin(), entry)) * rowHeight};
}

void ConfigEditorGUI::EditEntry(const std::string& key, const std::string& value) {
    editedKey = key;
    editedValue = value;
}

void ConfigEditorGUI::AskToRemove(const std::string& key) {
    PMLogger::Info(*this, "ShowPopup - Remove key");
    // The key is copied, since the tester may change the edit field while the popup is open.
    PMPopup::ShowNativePopup("Remove key", "Really remove '" + key + "'?", {"REMOVE", "CANCEL"})
        .Then(this, [this, key](const Answer<AlertAnswer>& answer) {
            // Anything but a press on REMOVE, such as a popup that failed, keeps the entry.
            if (!answer.Succeeded() || answer.Value().caption != "REMOVE") return;
            PMLogger::Info(*this, "Remove: " + key);
            configDict.erase(key);
        });
}

// Each becomes the name of an element.
bool ConfigEditorGUI::ValidateKeys() const {
    int index = 0;
    for (const auto& [key, value] : configDict) {
        std::string fault;
        if (key.empty())
            fault = "The key with index " + ToText(index) + " is empty.";
        else if (IsDigit(*CodePoints(key).begin()))
            fault = "The key " + key + " starts with a number, which is not allowed.";
        else if (!IsXmlName(key))
            fault = "The key '" + key + "' holds a character that is not allowed.";
        ++index;
        if (fault.empty()) continue;
        PMLogger::Info(*this, fault);
        Tell("Key not allowed", fault);
        // Stops at the first fault, so one attempt shows one popup and not a whole row of them.
        return false;
    }
    return true;
}

bool ConfigEditorGUI::RebuildDocument(bool keepsAttributes) {
    // Checked before anything is cleared, so a bad key leaves the document as it was.
    if (!ValidateKeys()) return false;
    XmlNode* root = document.Root();
    if (!root) {
        PMLogger::Info(*this, "Download config first!");
        return false;
    }
    root->children.clear();
    if (!keepsAttributes) root->attributes.clear();
    // The tree is made anew from the flat list: comments are gone, an element that had children
    // now holds just their text, and each entry gets the same type attribute. The root's own
    // attributes survive only if the caller wants them.
    for (const auto& [key, value] : configDict) root->Add(key, value).SetAttribute("type", "Standard");
    return true;
}

bool ConfigEditorGUI::ApplyChanges() {
    if (!RebuildDocument(false)) return false;
    // GetConfigDictionary reads the document and not configDict, so without the rebuild above the
    // edits would not reach PluginManager.
    PluginManager::RefreshConfig(GetConfigDictionary());
    return true;
}

void ConfigEditorGUI::SaveConfigToFile() {
    if (RebuildDocument(true))
        ConfigDownloader::SaveConfigToFile(FileNameOf(currentConfigUrl), GetConfigXML());
}

void ConfigEditorGUI::LoadConfigFromFile() {
    std::string fileName = FileNameOf(currentConfigUrl);
    std::optional<XmlNode> loaded = ConfigDownloader::LoadConfigFromFile(fileName);
    // ConfigDownloader has logged the reason already. The entries on the screen stay.
    if (!loaded) return;
    TakeDocument(*loaded);
    PMLogger::Info(*this, "Config loaded from file SUCCESSFULLY: " + fileName);
    PluginManager::RefreshConfig(GetConfigDictionary());
}

std::string ConfigEditorGUI::GetConfigXML() const {
    return document.Root() ? document.Root()->Write() : "";
}

TextMap ConfigEditorGUI::GetConfigDictionary() const {
    TextMap values;
    if (!document.Root()) return values;
    for (const XmlNode& node : document.Root()->children) {
        // Add returns false for a name that is already there, which is only logged.
        if (node.IsElement() && !values.Add(node.name, node.InnerText()))
            PMLogger::Info("PMConfigEditorGUI : The key " + node.name + " already exists.");
    }
    PMLogger::Info([&] {
        return "PMConfigEditorGUI : Config dictionary LOADED. Entries: " + ToText(int(values.Size()));
    });
    return values;
}

void ConfigEditorGUI::ShowCampaign(const std::string& name, const std::string& url) {
    if (url.empty()) return PMLogger::Info(*this, "Can't show campaign. Campaign url is null!");
    downloadingCampaignName = name;
    std::string base = PluginManager::GetLocalParameter("ftp_url");
    PMLogger::Info(*this,
                   [&] { return "ShowCampaign: " + name + " - " + ForLog(url) + ", ftpUrl: " + base; });
    // A campaign may be named relative to the ftp_url parameter. Resolve returns a whole address
    // unchanged.
    xmlDownloader->DownloadXml(CampaignAddress::Resolve(base, url));
}

void ConfigEditorGUI::ShowCrossPromoConfig(const std::string& url) {
    if (url.empty()) return PMLogger::Info(*this, "Can't show cross promo config. Url is null!");
    PMLogger::Info(*this, [&] { return "ShowCrossPromoConfig: " + ForLog(url); });
    // Unlike a campaign, this address is not joined to a base, so a relative one is refused.
    if (CampaignAddress::IsWhole(url))
        configDownloader->DownloadFile(url);
    else
        PMLogger::Warning(*this, "Cross Promo Config url not starting with http! Can't download!");
}

void ConfigEditorGUI::AskWhenToLoad() {
    PMLogger::Info(*this, "ShowPopup - Load url on next launch");
    PMPopup::ShowNativePopup("Load url on next launch", "Load config from current url on next launch",
                             {"ONCE", "ALWAYS"})
        .Then(this, [this, url = currentConfigUrl](const Answer<AlertAnswer>& answer) {
            // An index below zero saves nothing. Otherwise only ALWAYS makes the choice permanent,
            // and everything else counts as once.
            if (answer.Succeeded() && answer.Value().index >= 0)
                SaveConfigUrlToLoadOnNextLaunch(url, answer.Value().caption == "ALWAYS");
        });
}

void ConfigEditorGUI::SaveConfigUrlToLoadOnNextLaunch(const std::string& url, bool always) {
    PMLogger::Info(*this, [&] {
        return "SaveConfigUrlToLoadOnNextLaunch: " + ForLog(url) + ", ALWAYS: " + (always ? "True" : "False");
    });
    if (url.empty()) return PMLogger::Warning(*this, "Config url is null!");
    PlistLocalConfig::SetNewStartConfigForTest(!always, url);
    Tell("Config url saved",
         "You can now quit the game and start again. The game will be loaded with config: " + url +
             (always ? " - ALWAYS" : " - ONCE"));
}

void ConfigEditorGUI::ResetSavedUrl() {
    PlistLocalConfig::CancelNewStartConfigForTest();
    Tell("Config url restored",
         "You can now quit the game and start again. The game will be loaded with config: " +
             originalConfigUrl);
}

void ConfigEditorGUI::OnGui(Gui& gui) {
    gui.Box(Rect{0, 0, Width(1), Height(0.95f)}, "", TesterLook::Background());
    Rect area = {0, Height(TesterLook::stripHeightRatio), Width(1), Height(headerHeightRatio)};
    // Each area begins where the one before it ends, so a new height moves all that follows.
    auto moveDown = [&](float height) { area = {0, area.Max().y, Width(1), height}; };
    DrawHeader(gui, area);
    moveDown(Height(listHeightRatio));
    DrawList(gui, area);
    // Room for the row of fields and the row of buttons in DrawEditArea, each with a gap above it.
    // A change there has to be matched here.
    moveDown(Height(smallButtonHeightRatio) + Height(fieldHeightRatio) + 2 * TesterLook::gap);
    DrawEditArea(gui, area);
    // ButtonArranger counts in shares of the screen, so the pixels are turned back into one.
    float start = (area.Max().y + TesterLook::gap) / Height(1);
    // A new arranger in each pass, so that a grid narrowed by an overflow isn't carried into the
    // next.
    DrawLowerButtons(gui, ButtonArranger(6, fieldHeightRatio, TesterLook::Button(), start));
}

void ConfigEditorGUI::DrawHeader(Gui& gui, const Rect& area) {
    float cell = Width(0.15f);
    float half = Height(fieldHeightRatio) / 2;
    GuiStyle text = TesterLook::Text(), button = TesterLook::Button();
    text.alignment = TextAlignment::UpperLeft;
    gui.Label(Rect{0, area.y, cell, half}, "Config:", text);
    gui.Label(Rect{0, area.y + half, cell, half}, "Country " + PluginManager::GetDeviceLocalization(), text);
    std::string addresses = currentConfigUrl + " & CAMP: " + currentCampaignUrl;
    // The result is dropped, so typing here changes nothing. The width is what the label on the
    // left and the two buttons on the right leave: on a screen of 1000 pixels, 1000 - 3 * 150 =
    // 550, less two gaps.
    gui.TextField(
        Rect{cell, area.y, area.width - 3 * cell - 2 * TesterLook::gap, area.height - TesterLook::gap},
        addresses, text);
    Rect place = {area.width - 2 * cell - TesterLook::gap, area.y, cell, Height(fieldHeightRatio)};
    if (gui.Button(place, "Load this url on next launch", button)) AskWhenToLoad();
    place.x += cell + TesterLook::gap;
    if (gui.Button(place, "Reset saved url", button)) ResetSavedUrl();
}

// Rows out of sight are left out.
void ConfigEditorGUI::DrawList(Gui& gui, const Rect& area) {
    float rowHeight = Height(fieldHeightRatio) + TesterLook::gap;
    float total = float(configDict.size()) * rowHeight;
    // DrawRow sets it again if the field of a drawn row has the focus. A row that has been
    // scrolled out of sight therefore no longer counts as being in hand.
    keyInHand.clear();
    TesterLook::WideScrollbars wide(0.06f);
    scrollPosition = gui.Scroll(area, scrollPosition, [&] {
        // An empty label as high as all rows together gives the scroll view its full length,
        // although only a few rows are drawn.
        gui.Label(GuiPlace::Size(1, std::max(total, 1.f)), "");
        // AddToConfig may have scrolled too far. Ten rows of 50 pixels in an area of 200 allow at
        // most 300, so a position of 450 is treated as 300. The inner maximum keeps the upper
        // limit from falling below zero when the list is shorter than the area.
        float top = std::clamp(scrollPosition.y, 0.f, std::max(total - area.height, 0.f));
        Rect row = {0, 0, Width(0.94f), rowHeight - TesterLook::gap};
        for (auto& [key, value] : configDict) {
            // Rows that are cut off at an edge count as visible.
            if (row.Max().y > top && row.y < top + area.height) DrawRow(gui, row, key, value);
            row.y += rowHeight;
        }
    });
}

void ConfigEditorGUI::DrawRow(Gui& gui, const Rect& row, const std::string& key, std::string& value) {
    bool isCampaign = Contains(key, "ADS_CAMPAIGN") || Contains(key, "LOCATION_CAMPAIGN");
    bool isCrossPromo = key.starts_with("PM_CROSS_PROMO_CONFIG");
    GuiStyle style = isCampaign || isCrossPromo ? TesterLook::Button() : TesterLook::Text();
    // DrawList is walking through configDict at this moment, so nothing that a press calls
    // directly may remove an entry.
    if (gui.Button(Rect{row.x, row.y, Width(0.49f), row.height}, key, style)) {
        if (isCampaign)
            ShowCampaign(key, value);
        else if (isCrossPromo)
            ShowCrossPromoConfig(value);
        else
            EditEntry(key, value);
    }
    GuiStyle field = PMUtils::CreateStyle(Gui::Skin().textField, Color::White(), TextAlignment::MiddleLeft);
    std::string name = "value of " + key;
    // The name comes from the key and not from the position, so the focus can be matched to the
    // same entry after the rows have moved.
    gui.NameNext(name);
    // The value is a reference into configDict, so typed text lands there at once. The document
    // gets it only with the next rebuild.
    value =
        gui.TextField(Rect{Width(0.49f) + TesterLook::gap, row.y, Width(0.44f), row.height}, value, field);
    if (gui.FocusedName() == name) keyInHand = key;
}

void ConfigEditorGUI::DrawEditArea(Gui& gui, const Rect& area) {
    GuiStyle field = PMUtils::CreateStyle(Gui::Skin().textField, Color::White(), TextAlignment::MiddleLeft);
    GuiStyle button = TesterLook::Button();
    float half = area.width / 2;
    Rect place = {0, area.y + TesterLook::gap, half - TesterLook::gap, Height(fieldHeightRatio)};
    gui.NameNext("editedKey");
    editedKey = gui.TextField(place, editedKey, field);
    place.x += half;
    gui.NameNext("editedValue");
    editedValue = gui.TextField(place, editedValue, field);

    float third = area.width / 3;
    place = {0, place.Max().y + TesterLook::gap, third - TesterLook::gap, Height(smallButtonHeightRatio)};
    // Drawn after the two fields, so a press works with the text as it stands in this pass.
    if (gui.Button(place, "EDIT/ADD", button)) AddToConfig(editedKey, editedValue);
    place.x += third;
    if (gui.Button(place, "REMOVE", button)) AskToRemove(editedKey);
    place.x += third;
    if (gui.Button(place, "Apply changes", button)) ApplyChanges();
}

void ConfigEditorGUI::DrawLowerButtons(Gui& gui, ButtonArranger buttons) {
    GuiStyle field = PMUtils::CreateStyle(Gui::Skin().textField, Color::White(), TextAlignment::MiddleLeft);
    // The calls below fill the grid in their order. With six in a row, the button for the custom
    // configuration is the seventh control and begins the second row.
    if (buttons.FirstGUIButton(gui, "Load Test config")) SwitchConfig(ConfigType::Test);
    gui.NameNext("testConfigSuffix");
    testConfigSuffix = gui.TextField(buttons.GetNextButtonRect(), testConfigSuffix, field);
    if (buttons.NextGUIButton(gui, "Load Original config")) SwitchConfig(ConfigType::Original);
    if (buttons.NextGUIButton(gui, "Load Production config")) SwitchConfig(ConfigType::Production);
    if (buttons.NextGUIButton(gui, "Save to file")) SaveConfigToFile();
    if (buttons.NextGUIButton(gui, "Load from file")) LoadConfigFromFile();
    if (buttons.NextGUIButton(gui, "Load custom config")) SwitchConfig(ConfigType::Custom);

    // Only looks ahead without moving, as this field isn't one cell wide: it takes the rest of the
    // row, from the next place to the right edge.
    Vector2 next = buttons.GetNextPosRatio();
    gui.NameNext(customField);
    customConfigUrlText = gui.TextField(PMUtils::MakeRect(next.x, next.y, 1 - next.x, fieldHeightRatio),
                                        customConfigUrlText, field);
    // Only the untouched prompt disappears when the field gets the focus. An address that was
    // typed or filled in stays.
    if (gui.FocusedName() == customField && customConfigUrlText == customConfigUrlDefault)
        customConfigUrlText.clear();
}

} // namespace PM::Testing
