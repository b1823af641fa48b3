#pragma once

#include <string>
#include <vector>

namespace PM {

// A promoted game as the window "More games" offers it.
struct PMMGAppInfo {
    std::string appId;
    std::string iconInResources; // the tag of its picture
    int priority = 0;            // smaller ones come first
    std::string title;           // none for a strip
    std::string text;
    float rating = 0; // stars, of 5
    std::string appsflyerLink;
};

// The games of the last list that was read, in its order.
class PMMGAppList {
public:
    static constexpr const char* II_PREFIX = "PMII_";  // begins the tags of icons
    static constexpr const char* IB_PREFIX = "PMMGB_"; // and those of strips

    inline static std::vector<PMMGAppInfo> mgAppList;
    inline static std::vector<PMMGAppInfo> mgBannerList;

    static bool IsEmpty() { return mgAppList.empty() && mgBannerList.empty(); }
    static void ClearMGAppList();
    static void AddMGApp(const std::string& appId, int priority, const std::string& title,
                         const std::string& text, float rating, const std::string& link);
    static void AddMGBanner(const std::string& appId, int priority, float rating, const std::string& link);
};

} // namespace PM
