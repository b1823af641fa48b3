/*
 * Joins a base folder and a relative name as text, without looking whether anything lies there.
 */
#include "tools/debug/tester/CampaignAddress.h"

#include "engine/net/Web.h"

namespace PM::Testing {

using namespace engine;

bool CampaignAddress::IsWhole(const std::string& url) {
    return url.starts_with("http") || Web::IsContent(url);
}

std::string CampaignAddress::Resolve(std::string base, std::string name) {
    if (name.starts_with("http://") || name.starts_with("https://") || Web::IsContent(name)) return name;
    // Without a slash, rfind gives its largest value, and the minimum leaves the base whole.
    auto leaveFolder = [&] { base.resize(std::min(base.rfind('/'), base.size())); };
    if (base.ends_with('/')) leaveFolder();
    if (name.starts_with('/')) name.erase(0, 1);
    // The base "files/ads/" and the name "../a.xml" give "files/a.xml".
    for (; name.starts_with("../"); name.erase(0, 3)) leaveFolder();
    return base + "/" + name;
}

} // namespace PM::Testing
