#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Something that is given its frames by the UpdateManager.
class IManagedUpdate {
public:
    virtual ~IManagedUpdate() = default;
    virtual void ManagedUpdate() = 0;
};

// Calls many scripts from one hook, to measure what a hook of their own would cost.
class UpdateManager final : public engine::Component, public engine::OnlyOne<UpdateManager> {
    DESCRIBED(UpdateManager)

public:
    void Register(engine::Handle<IManagedUpdate> script) { managed.push_back(script); }
    void Unregister(engine::Handle<IManagedUpdate> script) { std::erase(managed, script); }

    void OnCreated() override { instance = this; }
    void OnFrame() override;

private:
    std::vector<engine::Handle<IManagedUpdate>> managed;
};

} // namespace Lotmark
