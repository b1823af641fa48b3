#pragma once

#include <string>

namespace PM {

// Asks the system's web view for playable adverts. A desktop has none, so nothing is ever ready here.
class PMWKTagsBinding {
public:
    static void LoadTag(const std::string& url, const std::string& type);
    static bool ShowTag(const std::string& type); // false: nothing shows
    static bool IsTagReady(const std::string& placement);
    static void LoadWebView(const std::string& url); // old systems open it in the browser
};

} // namespace PM
