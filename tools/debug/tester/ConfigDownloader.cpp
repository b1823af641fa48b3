/*
 * Fetches texts from the web and reports finished downloads through events, parsed as XML for a
 * configuration and raw for a file. Both kinds share one slot, downloadingUrl, so a second request
 * is turned away until the first has its answer. The static methods keep configurations by name in
 * a local folder, apart from the downloads.
 */
#include "tools/debug/tester/ConfigDownloader.h"

#include "engine/net/Web.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/XmlLoader.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(ConfigDownloader) {
    c.Base<Component>();
}

void ConfigDownloader::DownloadConfig(const std::string& url) {
    Download(
        "config", url, [this, url](const std::string& text) { ReadConfig(url, text); },
        ConfigDownloadFailedEvent);
}

void ConfigDownloader::DownloadFile(const std::string& url) {
    Download(
        "file/config", url, [this, url](const std::string& text) { FileDownloadedEvent.Raise(url, text); },
        FileDownloadFailedEvent);
}

// The answer also comes when the screen that has asked is closed by then.
void ConfigDownloader::Download(const std::string& what, const std::string& url,
                                const std::function<void(const std::string&)>& succeeded,
                                const Failure& failed) {
    if (!downloadingUrl.empty()) {
        // No event is raised for a refused request; the log entry is its only trace.
        return PMLogger::Info(*this, [&] {
            return "Can't download " + what + ": " + XmlLoader::DeleteUrlParameters(url) +
                   ". Already downloading: " + XmlLoader::DeleteUrlParameters(downloadingUrl) +
                   ". Please wait.";
        });
    }
    downloadingUrl = url;
    // The address is copied, as the caller's string may be gone when the answer comes. The event
    // is taken by reference because it is a member of this component.
    Web::Get(url).Then(this, [this, url, succeeded, &failed](const Answer<HttpAnswer>& done) {
        // Freed before the events are raised, so that a handler can start the next download.
        downloadingUrl.clear();
        const HttpAnswer& answer = done.Value();
        if (!answer.Ok())
            failed.Raise(url, "Error: " + answer.error);
        else if (answer.body.empty())
            failed.Raise(url, "Downloaded config is empty!");
        else
            succeeded(answer.Text());
    });
}

void ConfigDownloader::ReadConfig(const std::string& url, const std::string& text) {
    XmlNode document;
    try {
        document = XmlNode::Read(text);
        // Text without a root element goes the same way as broken XML, so receivers of the event
        // can rely on a root.
        if (!document.Root()) throw XmlError("the document is empty", 0);
    } catch (const XmlError& error) {
        return ConfigDownloadFailedEvent.Raise(url, "Exception: " + std::string(error.what()));
    }
    // Outside the try block, so an XmlError from a handler is not taken for a bad document.
    ConfigDownloadedEvent.Raise(url, document);
}

Path ConfigDownloader::GetLocalConfigFullPath(const std::string& fileName) {
    // Both users test for the empty path before they touch the disk.
    return Inside(folders.data / "PMLocalConfigs", fileName).value_or(Path());
}

std::optional<XmlNode> ConfigDownloader::LoadConfigFromFile(const std::string& fileName) {
    Path file = GetLocalConfigFullPath(fileName);
    if (file.empty() || !Exists(file)) {
        PMLogger::Info(
            [&] { return "Config file NOT FOUND! Download the config and save first. " + file.string(); },
            LogPriority::High);
        return {};
    }
    try {
        // A file that can't be read counts as empty text and so as a damaged one.
        XmlNode document = XmlNode::Read(ReadText(file).value_or(""));
        if (document.Root()) return document;
        throw XmlError("the document is empty", 0);
    } catch (const XmlError& error) {
        LogWarning("CAN'T read config file: " + file.string() + "! Exception: " + error.what());
        return {};
    }
}

void ConfigDownloader::SaveConfigToFile(const std::string& fileName, const std::string& xml) {
    Path file = GetLocalConfigFullPath(fileName);
    if (file.empty()) return LogWarning("CAN'T save file: '" + fileName + "' is no name for one");
    if (FileResult written = WriteText(file, xml); !written)
        return LogWarning("CAN'T save file: " + file.string() + "! Exception: " + written.Why());
    PMLogger::Info([&] { return "Config saved to file SUCCESSFULLY: " + file.string(); });
}

} // namespace PM::Testing
