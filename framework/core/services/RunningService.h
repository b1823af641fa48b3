#pragma once

#include "framework/core/services/CoreService.h"

namespace Nembrio {

// Base of services that others ask by static functions. What such a service keeps are its members: each start
// makes a new object, so nothing of the run before is left.
//
//     class Radio : public RunningService<Radio> {
//         DESCRIBED(Radio)
//     public:
//         static int StationCount() { return int(Current().stations.size()); }
//     private:
//         std::vector<Station> stations;
//     };
template <class Service>
class RunningService : public CoreService {
public:
    // There at any time: while Core has none, it knows nothing.
    static Service& Current() {
        if (!newest) idle = engine::Make<Service>();
        return *newest;
    }
    // The same, or none.
    static engine::Handle<Service> Instance() {
        return newest.Get() == idle.Get() ? engine::Handle<Service>() : newest;
    }

protected:
    RunningService() { newest = static_cast<Service*>(this); }

private:
    inline static engine::Handle<Service> newest;
    inline static engine::Ref<Service> idle;
};

} // namespace Nembrio
