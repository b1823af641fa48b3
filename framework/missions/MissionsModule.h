#pragma once

#include "framework/core/services/ICoreService.h"
#include "framework/missions/IMission.h"

namespace Nembrio::Missions {

// All missions of the configuration: `Core::GetService<MissionsModule>()`. None tracks until somebody says
// so.
class MissionsModule : public virtual ICoreService {
public:
    using Register = engine::OrderedMap<std::string, engine::Ref<IMission>>;

    virtual const Register& RegisteredMissions() const = 0;
    virtual engine::Ref<IMission> GetMission(std::string_view identifier) const = 0; // logs an unknown one
    template <class T>
    engine::Ref<T> GetMission(std::string_view identifier) const {
        return engine::As<T>(GetMission(identifier));
    }

    virtual void StartTrackingMissions() = 0;
    virtual void StopTrackingMissions() = 0;
};

} // namespace Nembrio::Missions
