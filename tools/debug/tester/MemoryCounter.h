#pragma once

#include "tools/debug/tester/Counter.h"

namespace PM::Testing {

// Shows the memory that the machine has.
class MemoryCounter final : public Counter {
    DESCRIBED(MemoryCounter)

public:
    // Below this object, unless the local parameters are against it.
    static void Create(engine::Handle<engine::SceneObject> parent);

    void Reset() override { physicalMemory = 0; }
    void UpdateParameters() override;
    void Show() override;
    void Hide() override;

    void OnCreated() override;

private:
    std::string Text() const override;
    engine::Routine RefreshCounter();

    int physicalMemory = 0; // MB
    engine::RunningRoutine refreshing;
};

} // namespace PM::Testing
