#pragma once

#include "pluginmanager/common/Contracts.h"

namespace PM {

// The reports of an adapter about its full-screen adverts, each of which testers find in the log.
class InterstitialReports : public IInterstitialTracking {
protected:
    void ReportRequest(const std::string& tag, const std::string& variant) const;
    void ReportCached(const std::string& tag) const;
    void ReportNotCached(const std::string& tag) const;
    void ReportDisplay(const std::string& tag) const;
    void ReportClick(const std::string& tag) const;
};

// The same about its videos.
class VideoReports : public IVideoTracking {
protected:
    void ReportVideoRequest(const std::string& tag, const std::string& variant) const;
    void ReportVideoCached(const std::string& tag) const;
    void ReportVideoNotCached(const std::string& tag) const;
    void ReportVideoDisplay(const std::string& tag) const;
};

} // namespace PM
