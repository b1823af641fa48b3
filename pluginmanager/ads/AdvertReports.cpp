/*
 * Turns each report of an adapter into a log line and then an event for the listeners. Everything
 * passes through one helper, so the lines share one form; the two request reports carry the
 * variant besides the tag.
 */
#include "pluginmanager/ads/AdvertReports.h"

#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

namespace {

// The name is given by hand and is what the log shows; it can differ from the member, as
// "OnVideoDisplayEvent" does from VideoDisplayEvent. The line is logged before the event is
// raised, so it stands ahead of whatever the listeners log.
template <class... More>
void Report(const char* name, const Event<const std::string&, More...>& event, const std::string& tag,
            More... more) {
    PMLogger::Info([&] { return "-----> Reporting " + std::string(name) + " for: " + tag; });
    event.Raise(tag, more...);
}

} // namespace

void InterstitialReports::ReportRequest(const std::string& tag, const std::string& variant) const {
    // The type is spelled out because the event would give a reference and the by-value parameter
    // a plain string, and the two deductions would clash.
    Report<const std::string&>("GetInterstitialRequestEvent", GetInterstitialRequestEvent, tag, variant);
}

void InterstitialReports::ReportCached(const std::string& tag) const {
    Report("OnInterstitialCachedSuccessfulEvent", InterstitialCachedSuccessfulEvent, tag);
}

void InterstitialReports::ReportNotCached(const std::string& tag) const {
    Report("OnInterstitialCachedFailEvent", InterstitialCachedFailEvent, tag);
}

void InterstitialReports::ReportDisplay(const std::string& tag) const {
    Report("OnInterstitialDisplayEvent", InterstitialDisplayEvent, tag);
}

void InterstitialReports::ReportClick(const std::string& tag) const {
    Report("OnInterstitialClickedEvent", InterstitialClickedEvent, tag);
}

void VideoReports::ReportVideoRequest(const std::string& tag, const std::string& variant) const {
    Report<const std::string&>("OnGetVideoRequestEvent", GetVideoRequestEvent, tag, variant);
}

void VideoReports::ReportVideoCached(const std::string& tag) const {
    Report("OnVideoCachedSuccessfulEvent", VideoCachedSuccessfulEvent, tag);
}

void VideoReports::ReportVideoNotCached(const std::string& tag) const {
    Report("OnVideoCachedFailEvent", VideoCachedFailEvent, tag);
}

void VideoReports::ReportVideoDisplay(const std::string& tag) const {
    Report("OnVideoDisplayEvent", VideoDisplayEvent, tag);
}

} // namespace PM
