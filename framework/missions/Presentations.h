#pragma once

namespace Nembrio::Missions {

// Marks for classes that say how a thing is shown. The framework only carries them.

class IMissionPresentation {
public:
    virtual ~IMissionPresentation() = 0;
};
class IObjectivePresentation {
public:
    virtual ~IObjectivePresentation() = 0;
};
class IRequirementPresentation {
public:
    virtual ~IRequirementPresentation() = 0;
};
class IRewardPresentation {
public:
    virtual ~IRewardPresentation() = 0;
};
class IChallengePresentation {
public:
    virtual ~IChallengePresentation() = 0;
};
class IAchievementTierPresentation {
public:
    virtual ~IAchievementTierPresentation() = 0;
};

} // namespace Nembrio::Missions
