#pragma once

#include "framework/missions/Identified.h"
#include "framework/missions/MissionData.h"
#include "framework/missions/Presentations.h"
#include "framework/missions/Records.h"

namespace Nembrio::Missions {

// Something that a mission gives. Derive from Reward<T> and write Acquire.
class RewardBase : public Identified {
    DESCRIBED(RewardBase)

public:
    using Record = RewardData;
    static constexpr const char* RecordKind = "reward";
    using Identified::Identified;

    bool acquiresPermanently = false; // it is given once, ever
    engine::Ref<IRewardPresentation> presentation;

    virtual RewardData& GetData() const = 0;
    virtual void SetData(engine::Ref<RewardData> record) = 0; // none gives a new one

    bool TryAcquire(); // false for one that is given once and has been
    virtual void Reset() { GetData().Reset(); }

    template <class T>
    engine::Ref<T> GetPresentation() const {
        return engine::As<T>(presentation);
    }

protected:
    virtual void Acquire() = 0; // when it throws, the reward is still owed
};

template <class T>
using Reward = WithRecord<RewardBase, T>;

} // namespace Nembrio::Missions
