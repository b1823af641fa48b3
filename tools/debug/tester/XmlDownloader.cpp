/*
 * Downloads an XML document and turns the elements below its root into a map of names and texts,
 * which goes out with XmlDownloadedEvent; problems go out with XmlDownloadFailedEvent.
 * urlToDownload marks a running download.
 */
#include "tools/debug/tester/XmlDownloader.h"

#include "engine/net/Web.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/XmlLoader.h"

namespace PM::Testing {

using namespace engine;

DESCRIBE(XmlDownloader) {
    c.Base<Component>();
}

void XmlDownloader::DownloadXml(const std::string& url) {
    if (!urlToDownload.empty()) {
        return PMLogger::Info(*this, [&] {
            return "Can't download XML: " + XmlLoader::DeleteUrlParameters(url) +
                   ". Already downloading: " + XmlLoader::DeleteUrlParameters(urlToDownload);
        });
    }
    PMLogger::Info(*this, [&] { return "Start download XML: " + XmlLoader::DeleteUrlParameters(url); });
    urlToDownload = url;
    Web::Get(url).Then(this, [this, url](const Answer<HttpAnswer>& done) {
        // Cleared before the events, so a listener can start the next download at once.
        urlToDownload.clear();
        const HttpAnswer& answer = done.Value();
        if (!answer.Ok())
            XmlDownloadFailedEvent.Raise(url, answer.error);
        else if (answer.body.empty())
            XmlDownloadFailedEvent.Raise(url, "Downloaded XML is empty!");
        else
            Read(url, answer.Text());
    });
}

void XmlDownloader::Read(const std::string& url, const std::string& text) {
    TextMap values;
    try {
        values = GetDictionaryFromXml(XmlNode::Read(text));
    } catch (const XmlError& error) {
        // Only the reading is inside the try, so an XmlError from a listener of XmlDownloadedEvent
        // is not reported as a bad document.
        return XmlDownloadFailedEvent.Raise(url, "Exception: " + std::string(error.what()));
    }
    XmlDownloadedEvent.Raise(url, values);
}

TextMap XmlDownloader::GetDictionaryFromXml(const XmlNode& document) {
    TextMap values;
    const XmlNode* root = document.Root();
    // Read catches this and reports it like any other XML error.
    if (!root) throw XmlError("the document is empty", 0);
    for (const XmlNode& node : root->children) {
        if (node.IsElement()) values.Set(node.name, node.InnerText());
    }
    return values;
}

} // namespace PM::Testing
