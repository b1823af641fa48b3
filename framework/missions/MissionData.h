/*
 * Holds the state that goes into a save, as plain records with hardly any behaviour. StatusData
 * keeps where an attempt stands, AttemptsData adds how attempts ended, and the mission and
 * challenge records build on that. MissionData also has maps of its parts' records by identifier;
 * BindEntry can fill such an entry with the very record that the part uses, so that both share one
 * object.
 */
#pragma once

#include "engine/reflect/Describe.h"

namespace Nembrio::Missions {

// The records that missions and their parts save. A kind that has more to save derives from its record.

enum class MissionStatus { NotStarted = 0, Started = 1, Completed = 2, Failed = 3 };

template <class T>
using RecordsById = engine::OrderedMap<std::string, engine::Ref<T>>;

class ObjectiveData : public engine::Described {
    DESCRIBED(ObjectiveData)

public:
    bool hasFailed = false;
    bool completedPermanently = false;

    // Virtual so that a record with more fields can clear them too; an override has to call this
    // one, or both flags keep their values.
    virtual void Reset() { hasFailed = completedPermanently = false; }
};

class RequirementData : public engine::Described {
    DESCRIBED(RequirementData)

public:
    bool metPermanently = false;

    virtual void Reset() { metPermanently = false; }
};

class RewardData : public engine::Described {
    DESCRIBED(RewardData)

public:
    bool acquiredPermanently = false;

    virtual void Reset() { acquiredPermanently = false; }
};

class MissionPresentationData : public engine::Described {
    DESCRIBED(MissionPresentationData)

public:
    // Stands while unlocked disagrees with the requirements; MissionPresentation refuses a change
    // without it and clears it with the change.
    bool isReadyToChange = false;
    bool unlocked = false;
};

class StatusData : public engine::Described {
    DESCRIBED(StatusData)

public:
    MissionStatus status = MissionStatus::NotStarted;
};

class AttemptsData : public StatusData {
    DESCRIBED(AttemptsData)

public:
    // WasCompleted asks this count and not the status, so a new attempt's status doesn't hide an
    // earlier completion.
    int completionCount = 0;
    int failsCount = 0;
};

class ChallengeData : public AttemptsData {
    DESCRIBED(ChallengeData)
};

class MissionData : public AttemptsData {
    DESCRIBED(MissionData)

public:
    // Only carried along: the presentation and the components save under keys of their own.
    bool permanentlyUnlocked = false;
    int rewardsAwaiting = 0;
    engine::Ref<MissionPresentationData> presentationData;
    RecordsById<RequirementData> requirementsData;
    RecordsById<ObjectiveData> objectivesData;
    RecordsById<ChallengeData> challengesData;
    RecordsById<RewardData> rewardsData;
};

} // namespace Nembrio::Missions
