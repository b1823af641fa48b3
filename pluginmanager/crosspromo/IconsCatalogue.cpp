/*
 * Fetches the list of promoted games, keeps a copy of it, and turns its rows into the icon queue,
 * picture requests and entries of PMMGAppList. LoadKeptList serves the start, from the copy or the
 * delivered list; LoadRemoteList brings a newer one. Both end in Read, which replaces the entries
 * and the queue's list. Only a list that is not the delivered one opens the queue and raises
 * ListChanged.
 */
#include "pluginmanager/crosspromo/IconsCatalogue.h"

#include "engine/base/Number.h"
#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/XmlLoader.h"
#include "pluginmanager/crosspromo/IconsList.h"
#include "pluginmanager/crosspromo/PMMGAppList.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"

namespace PM {

using namespace engine;

DESCRIBE(IconsCatalogue) {
    c.Base<Component>();
}

namespace {

constexpr const char* keptList = "PM_INTERACTIVE_ICONS_FILE"; // the path of its copy

} // namespace

void IconsCatalogue::LoadKeptList() {
    std::string copy = preferences.GetText(keptList);
    if (copy.empty()) return LoadDeliveredList();
    // The copy counts as a list from the net, so a download of the same length is not read again
    // after it.
    if (std::optional<std::string> text = ReadText(copy)) Read(*text, false);
}

void IconsCatalogue::LoadRemoteList(const std::string& url) {
    // A download that still runs is given up, so that its answer can't replace that of the newer
    // request.
    loading.Stop();
    loading = Start(Download(url + "?lang=" + PluginManager::GetDeviceLocalization()));
}

// A list as long as the kept one counts as the same.
Routine IconsCatalogue::Download(std::string url) {
    Answer<HttpAnswer> download = Web::Get(url);
    HttpAnswer answer = co_await download;
    std::string text = answer.Text();
    // The text has to be a list as well: a log-in page that arrives with a good status must not
    // overwrite the copy.
    if (!answer.Ok() || !ReadIconsList(text)) {
        PMLogger::Warning("WARNING problem with connections to get interactive icons list from: " +
                          XmlLoader::DeleteUrlParameters(url));
        co_return;
    }
    // While no list from the net has been read, the download is taken whatever its length.
    bool isNew = !haveConfig;
    if (!Web::IsContent(url) && PluginManager::IsFunctionalityEnable(PMFunctionality::InteractiveIcons)) {
        Path copy = XmlLoader::CopyOf(url);
        // The length is compared before KeepCopy writes the file; afterwards both would be equal
        // and no change would be noticed. Without a copy the length counts as 0.
        isNew = isNew || Length(copy).value_or(0) != text.size();
        XmlLoader::KeepCopy(url, text);
        preferences.SetText(keptList, copy.string());
    }
    if (isNew) Read(text, false);
}

// It only names pictures. Icons wait for a list from the net.
void IconsCatalogue::LoadDeliveredList() {
    PMLogger::Info(*this, "FOR NOW LOAD ONLY ICONS FROM RESOURCES, BUT THIS NEED TO CHANGE");
    std::optional<Path> file = folders.FindContent("InteractiveIcons/InteractiveIcons.csv");
    std::optional<std::string> text = file ? ReadText(*file) : std::nullopt;
    if (text) Read(*text, true);
}

void IconsCatalogue::Read(std::string_view text, bool isDelivered) {
    // Parsed before anything is cleared, so that an unreadable text leaves the present games as
    // they are.
    std::optional<std::vector<IconsRow>> rows = ReadIconsList(text);
    if (!rows) return PMLogger::Warning(*this, "this is no list of icons");
    PMMGAppList::ClearMGAppList();
    queue.Begin();
    alternativesCount.Clear();
    for (const IconsRow& row : *rows) {
        switch (row.kind) {
        case IconsRow::Kind::Icon: AddIcon(row, isDelivered); break;
        case IconsRow::Kind::Banner: AddBanner(row); break;
        case IconsRow::Kind::Alternative:
            // Numbered per game in the order of the rows: two alternatives of a game get the
            // endings "_0" and "_1", and GetAlternativesCount then gives 2.
            AddPicture(PMMGAppList::II_PREFIX + row.appId + "_" + ToText(alternativesCount[row.appId]++),
                       row);
            break;
        }
    }
    if (isDelivered) return;
    queue.Open();
    haveConfig = true;
    ListChanged.Raise();
}

void IconsCatalogue::AddIcon(const IconsRow& row, bool isDelivered) {
    std::string tag = PMMGAppList::II_PREFIX + row.appId;
    if (!isDelivered) {
        AddPicture(tag, row);
    } else if (!PMNewResourceManager::IsResourceExist(tag)) {
        PMNewResourceManager::AddResourceFromOrvane(PMNResourceType::Texture, tag, row.picture);
        // Version 0 lets a list from the net replace the delivered picture: with version 3 there,
        // AddPicture finds 0 < 3 and fetches it.
        preferences.SetInt(tag + "_V", 0);
    }
    queue.Add(row.appId, row.priority);
    if (row.isListed) PMMGAppList::AddMGApp(row.appId, row.priority, row.title, "", row.rating, row.link);
}

void IconsCatalogue::AddBanner(const IconsRow& row) {
    std::string tag = PMMGAppList::IB_PREFIX + row.appId;
    // Banners have no version here, so a picture that exists is not fetched again.
    if (!PMNewResourceManager::IsResourceExist(tag))
        PMNewResourceManager::AddResourceFromInternet(PMNResourceType::Texture, tag, row.picture, false);
    PMMGAppList::AddMGBanner(row.appId, row.priority, row.rating, row.link);
}

// What is on screen keeps its picture; the new one then comes with the next start.
void IconsCatalogue::AddPicture(const std::string& tag, const IconsRow& row) {
    std::string known = tag + "_V";
    // Without a stored version the row's own is the default, so nothing counts as newer and only a
    // missing picture is fetched.
    bool isNewer = preferences.GetInt(known, row.version) < row.version;
    bool isTaken =
        (!isNewer && PMNewResourceManager::IsResourceExist(tag)) ||
        PMNewResourceManager::AddResourceFromInternet(PMNResourceType::Texture, tag, row.picture, isNewer);
    // Stored only when the picture is there or its request was accepted. Otherwise the old number
    // stays, and the next reading of the list tries again.
    if (isTaken) preferences.SetInt(known, row.version);
}

int IconsCatalogue::GetAlternativesCount(const std::string& appId) const {
    const int* count = alternativesCount.Find(appId);
    return count ? *count : 0;
}

// Games that can't be shown now come back with the next look through the list.
std::optional<std::string> IconsCatalogue::GetNextIconAppId() {
    PMLogger::Info([&] {
        return "GetNextIconAppId - appIds: " + ToText(queue.AppIds().size()) +
               ", used: " + ToText(queue.actualUsedAppIds.size());
    });
    // The game that is returned has left the queue too; it waits there again only after PutToQueue
    // or a rebuilt queue.
    while (std::optional<std::string> appId = queue.GetFromQueue()) {
        if (!PMNewResourceManager::IsResourceExist(PMMGAppList::II_PREFIX + *appId) ||
            PluginManager::AppIsInstalled(*appId))
            continue;
        PMLogger::Info([&] { return "GetNextIconAppId - YES APPID: " + *appId; });
        return appId;
    }
    PMLogger::Info("GetNextIconAppId - NO APPID");
    return std::nullopt;
}

} // namespace PM
