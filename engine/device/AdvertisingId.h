#pragma once

#include "engine/base/Answer.h"

namespace engine {

// The id by which adverts know the player, and whether they may.
struct AdvertisingIdInfo {
    AdvertisingIdInfo() = default;

    bool isTrackingLimited = false;
    std::string id;
    std::string error;
};

// Gives the machine's advertising id. The stand-in's is random and kept in the preferences.
class AdvertisingId {
public:
    virtual ~AdvertisingId() = default;
    static AdvertisingId& StandIn();

    virtual Answer<AdvertisingIdInfo> Fetch() = 0; // answers exactly once, with an error text at worst
    virtual AdvertisingIdInfo Current() = 0;       // as last fetched
};

} // namespace engine
