#pragma once

#include "framework/missions/IMission.h"

namespace Nembrio::Missions {

// A part of a mission that follows its events. The mission owns it; it only looks back.
class IMissionComponent : public Identified, public IExternalUpdateNotifier {
    DESCRIBED(IMissionComponent)

public:
    using Identified::Identified;

    // Both do nothing a second time.
    virtual void Initialize(IMission& mission) = 0;
    virtual void Deinitialize() = 0;
    bool IsInitialized() const { return bool(parentMission); }

    const engine::Handle<IMission>& ParentMission() const { return parentMission; }
    std::string GetPropertyKey() const;

    void OnUpdatedExternally() final {
        if (IsInitialized()) TakeNewParts();
    }

protected:
    virtual void TakeNewParts() {} // which a patch has put into its list; the others are left alone
    std::string Title(const char* kind) const; // how errors name it
    void LogCount(const char* verb, std::size_t count, const char* noun) const;

    engine::Handle<IMission> parentMission;
};

// For a component that can keep its mission from starting.
class IMissionStartRestriction {
public:
    virtual ~IMissionStartRestriction() = default;
    virtual bool ForbidMissionStart() = 0;
};

// For a component that can keep its mission from completing.
class IMissionCompletionRestriction {
public:
    virtual ~IMissionCompletionRestriction() = default;
    virtual bool ForbidMissionCompletion() = 0;
};

} // namespace Nembrio::Missions
