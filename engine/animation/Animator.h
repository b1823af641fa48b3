#pragma once

#include "engine/animation/StateMachine.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {

class Pose;
class Renderer;
struct BoundClip;

struct AnimatorStateInfo {
    StateId id;
    float normalizedTime = 0; // neither wraps nor stops: past 1 after the end, below 0 when played backwards
    float length = 0;         // seconds
    bool loops = false;
};

// Moves its object and all below through the states of a machine. Switched off, the pose stays. When its
// object is activated again it starts in the first state, with its bools and numbers kept.
class Animator final : public Component {
    DESCRIBED(Animator)

public:
    Ref<StateMachine> machine;
    float speed = 1;
    bool usesRealTime = false;
    bool posesUnseen = false; // also moves a character that no camera sees; the time goes on in any case

    // An unknown parameter is one log line; reading it gives 0.
    void Set(ParameterId id, bool value) { Set(id, value ? 1.0f : 0.0f); }
    void Set(ParameterId id, int value) { Set(id, float(value)); }
    void Set(ParameterId id, float value);
    // Approaches the value: after the damping time (seconds) 63 % of the way is done.
    void Set(ParameterId id, float value, float dampingTime, float step);
    void SetTrigger(ParameterId id) { Set(id, 1.0f); }
    void ResetTrigger(ParameterId id) { Set(id, 0.0f); }
    bool GetBool(ParameterId id) const { return GetFloat(id) != 0; }
    int GetInt(ParameterId id) const { return int(GetFloat(id)); }
    float GetFloat(ParameterId id) const;

    // The parameters in the order of the machine.
    int ParameterCount() const { return machine ? int(machine->parameters.size()) : 0; }
    const AnimatorParameter& Parameter(int index) const { return machine->parameters.at(index); }
    ParameterId IdOf(int index) const { return ParameterId::Of(Parameter(index).name); }

    // Jumps to a state, without blending.
    void Play(StateId state, int layer = 0, float normalizedTime = 0);
    AnimatorStateInfo State(int layer = 0) const;
    AnimatorStateInfo NextState(int layer = 0) const; // that a transition leads to; id 0 without one
    bool IsInTransition() const { return next.state >= 0; }
    bool IsInitialized() const { return isInitialized; } // was ever active

    // Goes on by these seconds and applies the pose at once.
    void Advance(float seconds);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class AnimationStep;

    // A state that plays.
    struct Running {
        int state = -1;
        double time = 0; // normalised
    };
    // A clip's part in what shows.
    struct Share {
        const Clip* clip;
        int binding;
        float weight;
        float speed;
    };

    void Prepare();
    void Restart();
    int IndexOf(ParameterId id) const;
    float Value(const std::string& parameter) const;
    bool Holds(const TransitionCondition& condition) const;
    const AnimatorTransition* FindTransition(double before) const;
    void StartTransition(const AnimatorTransition& transition);
    void Move(float seconds);
    void MoveState(Running& running, float seconds);
    float LengthOf(int state) const;
    float LengthOf(int state, std::span<const Share> shares) const;
    bool Loops(int state) const;
    void Shares(int state, std::vector<Share>& shares) const;
    void MixState(const Running& running, float weight);
    void ApplyPose();
    bool IsSeen() const;
    AnimatorStateInfo InfoOf(const Running& running) const;

    Ref<StateMachine> prepared; // the machine that the rest belongs to
    std::vector<float> values;  // of the parameters
    Running current;
    Running next;        // that a transition leads to
    float blendTime = 0; // seconds since the transition began
    float blendLength = 0;
    bool isInitialized = false;
    bool isPoseDue = true;
    float secondsToMove = 0; // saved up while nobody looked
    bool hasWarned = false;
    std::shared_ptr<Pose> pose;
    std::vector<BoundClip> bindings;         // of all clips, state by state
    std::vector<int> firstBinding;           // of each state
    std::vector<Handle<Renderer>> renderers; // skinned ones; other things may move into view by their clip
};

} // namespace engine
