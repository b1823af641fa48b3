#pragma once

namespace partners {
struct Impression;
}

namespace PM {

// Tells statistics, the attribution and, where a remote value asks for it, the social network what an advert
// has earned.
class RevenueReports {
public:
    static void Send(const partners::Impression& impression); // nothing when a part of it is missing
};

} // namespace PM
