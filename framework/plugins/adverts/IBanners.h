#pragma once

#include "framework/core/worker/Semaphore.h"

namespace Nembrio::Advertisements {

// Banners come and go by themselves, with the states and windows that the configuration names for them.
class IBanners {
public:
    virtual ~IBanners() = default;
    virtual Semaphore& DisplayRestrictions() = 0; // no banner comes up while it is locked
};

} // namespace Nembrio::Advertisements
