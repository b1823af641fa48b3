/*
 * Fetches one document at a time from the network and falls back on a stored copy when no
 * configuration arrives. LoadXml starts the routine Load, which sends the request, reads the
 * answer and then either stores it or reads the copy before it raises the events. Init has to run
 * first, as Instance gives out the loader set there.
 */
#include "pluginmanager/config/XmlLoader.h"

#include "engine/base/FilesLater.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/net/Web.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(XmlLoader) {
    c.Base<Component>();
}

namespace {

constexpr float usualTimeLimit = 10; // seconds

Handle<XmlLoader> runningLoader;

// Kept apart because a network's own page may be well-formed XML and still hold no configuration.
// Only a real configuration may replace the stored copy.
struct Document {
    Document() = default;

    bool isXml = false;
    bool isConfiguration = false;
    TextMap parameters;
};

Document ReadDocument(std::string_view text) {
    Document document;
    try {
        for (const XmlNode& top : XmlNode::Read(text).children) {
            if (top.name != "config") continue;
            document.isConfiguration = true;
            // If there are several config elements, only the last one counts.
            document.parameters.Clear();
            for (const XmlNode& entry : top.children) {
                if (entry.IsElement())
                    document.parameters.Add(entry.name, std::string(Trim(entry.InnerText())));
            }
        }
        document.isXml = true;
    } catch (const XmlError& error) {
        PMLogger::Info(
            [&] { return "XmlLoader :: Exception during Read XML From file: " + std::string(error.what()); });
    }
    return document;
}

void NoteDownload(const std::string& url, const HttpAnswer& answer) {
    if (!PMLogger::Debug()) return;
    const std::string address = XmlLoader::DeleteUrlParameters(url);
    PMLogger::Info("Xml file retrieved: " + address, LogPriority::Low);
    if (answer.Ok()) return PMLogger::Info("Xml file downloaded SUCCESSFULLY! " + address);
    PMLogger::Warning("XmlLoader :: ERROR XML!!! -> done? True, ERROR: " + answer.error +
                      ", url: " + address);
    PMLogger::Warning("XmlLoader :: Connection problems? Make sure that your Internet connection is working. "
                      "Disable the antivirus software.");
}

HttpRequest RequestFor(const std::string& url) {
    HttpRequest request = Web::Request(url);
    float limit = NumberIn(PluginManager::GetLocalParameter("timeout")).value_or(usualTimeLimit);
    // A missing or unreadable timeout gives the usual 10 seconds, and a negative one is raised to
    // 0.
    request.timeLimit = std::max(0.f, limit);
    return request;
}

} // namespace

Handle<XmlLoader> XmlLoader::Instance() {
    return runningLoader;
}

void XmlLoader::Init() {
    runningLoader = this;
}

void XmlLoader::LoadXml(const std::string& url) {
    PMLogger::Info([&] { return "Start loading XML from url: " + DeleteUrlParameters(url); });
    // The older load is given up first, so its answer can't arrive after that of the new one.
    loading.Stop();
    loading = Start(Load(url));
}

// Takes the address by value, because the routine goes on after the caller's string may be gone.
Routine XmlLoader::Load(std::string url) {
    Answer<HttpAnswer> download = Web::Send(RequestFor(url));
    HttpAnswer answer = co_await download;
    NoteDownload(url, answer);
    // A timeout is left out on purpose: it raises neither of the download events, though the copy
    // is still used.
    bool hasFailed = !answer.Ok() && answer.fault != HttpFault::TimedOut;
    Document document;
    if (answer.Ok()) {
        XmlDownloadSuccessEvent.Raise();
        document = ReadDocument(answer.Text());
    }
    // A server may be out of reach, and a network may answer with a page of its own.
    if (document.isConfiguration) {
        KeepCopy(url, answer.Text());
    } else if (Exists(CopyOf(url))) {
        // With a copy at hand the failed download is reported before the document, and the
        // exchange keeps the last line from reporting it again. Without a copy it comes after
        // XmlLoadFailEvent.
        if (std::exchange(hasFailed, false)) XmlDownloadFailEvent.Raise();
        Answer<std::optional<std::string>> reading = ReadTextLater(CopyOf(url));
        std::optional<std::string> copy = co_await reading;
        document = ReadDocument(copy.value_or(""));
    }
    document.isXml ? XmlLoadEvent.Raise(document.parameters) : XmlLoadFailEvent.Raise(url);
    if (hasFailed) XmlDownloadFailEvent.Raise();
}

Path XmlLoader::CopyOf(const std::string& url) {
    // The hash makes a valid file name of the address. Parameters are cut off first, so
    // main.xml?t=1 and main.xml?t=2 share one copy.
    return GetXmlDirectoryPath() / Md5(DeleteUrlParameters(url));
}

void XmlLoader::KeepCopy(const std::string& url, std::string text) {
    if (Web::IsContent(url)) return;
    // Written in the background; a failure only warns, as the document itself is already in
    // memory.
    WriteTextLater(CopyOf(url), std::move(text)).Then([](const Answer<FileResult>& written) {
        if (!written.Value()) LogWarning("A document is not kept: " + written.Value().Why());
    });
}

std::string XmlLoader::DeleteUrlParameters(const std::string& url) {
    // For "a.xml?x=1" the mark is at 5 and "a.xml" is left. Without a mark, find gives npos and
    // substr keeps the whole text. An address that begins with the mark stays whole, or nothing
    // would be left.
    std::size_t end = url.find('?');
    return end == 0 ? url : url.substr(0, end);
}

Path XmlLoader::GetXmlDirectoryPath() {
    Path folder = folders.cache / "PMXmls";
    MakeFolder(folder);
    return folder;
}

} // namespace PM
