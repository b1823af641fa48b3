#pragma once

#include "engine/animation/StateMachine.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {

class ClipBinding;

struct AnimatorStateInfo {
    StateId id;
    float normalizedTime = 0; // neither wraps nor stops: past 1 after the end, below 0 when played backwards
    float length = 0;         // seconds
    bool loops = false;
};

// Moves its object and all below through the states of a machine. Switched off, the pose stays.
class Animator final : public Component {
    DESCRIBED(Animator)

public:
    Ref<StateMachine> machine;
    float speed = 1;
    bool usesRealTime = false;
    bool posesUnseen = false; // the pose is also applied when no renderer below is visible

    // An unknown parameter is one log line; reading it gives 0.
    void Set(ParameterId id, bool value);
    void Set(ParameterId id, int value);
    void Set(ParameterId id, float value);
    // Approaches the value: after the damping time (seconds) 63 % of the way is done.
    void Set(ParameterId id, float value, float dampingTime, float step);
    void SetTrigger(ParameterId id);
    void ResetTrigger(ParameterId id);
    bool GetBool(ParameterId id) const { return GetFloat(id) != 0; }
    int GetInt(ParameterId id) const { return int(GetFloat(id)); }
    float GetFloat(ParameterId id) const;

    // The parameters in the order of the machine.
    int ParameterCount() const { return machine ? int(machine->parameters.size()) : 0; }
    const AnimatorParameter& Parameter(int index) const { return machine->parameters[index]; }
    ParameterId IdOf(int index) const { return ParameterId::Of(Parameter(index).name); }

    // Jumps to a state; without a time it goes on from the start of the state.
    void Play(StateId state, int layer = 0, float normalizedTime = 0);
    AnimatorStateInfo State(int layer = 0) const;
    AnimatorStateInfo NextState(int layer = 0) const; // that a transition leads to; id 0 without one
    bool IsInTransition() const { return next >= 0; }
    bool IsInitialized() const { return isInitialized; } // was ever active

    // Advances by these seconds and applies the pose at once.
    void Advance(float seconds);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class AnimationStep;

    struct Running {
        int state = -1;
        double time = 0; // normalised
    };

    void Start();
    void Move(float seconds);
    void Pose();

    std::vector<float> values;
    Running current;
    int next = -1;
    double nextTime = 0;
    float blendTime = 0; // seconds since the transition began
    float blendLength = 0;
    bool isInitialized = false;
    std::vector<std::shared_ptr<ClipBinding>> bindings;
    std::uint32_t warned = 0;
};

} // namespace engine
