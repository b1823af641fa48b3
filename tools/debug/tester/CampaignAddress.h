#pragma once

#include <string>

namespace PM::Testing {

// Where a document lies that a configuration names.
class CampaignAddress {
public:
    static bool IsWhole(const std::string& url); // on the web, or a file of the game
    // A name without a server counts from the base; each "../" of it leaves a folder of that.
    static std::string Resolve(std::string base, std::string name);
};

} // namespace PM::Testing
