#pragma once

#include "engine/animation/Clip.h"
#include "engine/base/Random.h"

namespace engine {

// Names of states and parameters as numbers, the same on every machine.
struct StateId {
    std::uint32_t hash = 0;
    static constexpr StateId Of(std::string_view fullName) { return {StableHash(fullName)}; }
    constexpr bool operator==(const StateId&) const = default;
};
struct ParameterId {
    std::uint32_t hash = 0;
    static constexpr ParameterId Of(std::string_view name) { return {StableHash(name)}; }
    constexpr bool operator==(const ParameterId&) const = default;
};

enum class ParameterKind { Float, Int, Bool, Trigger };

struct AnimatorParameter {
    std::string name;
    ParameterKind kind = ParameterKind::Float;
    float value = 0; // at the start
};

// One clip of a blend, with the parameter values at which it shows alone.
struct BlendedClip {
    Ref<Clip> clip;
    Vector2 at;
    float speed = 1;
};

struct AnimatorState {
    std::string name; // "Idle"; its full name is "Base.Idle"
    Ref<Clip> clip;
    std::vector<BlendedClip> blend; // instead of the clip
    std::string blendX;             // float parameters that steer the blend
    std::string blendY;
    float speed = 1;
    std::string speedParameter; // a float that multiplies the speed
    float length = 0;           // seconds, for a state without a clip
};

enum class Comparison { True, False, Greater, Less, Equal, NotEqual };

struct TransitionCondition {
    std::string parameter;
    Comparison is = Comparison::True;
    float than = 0;
};

struct AnimatorTransition {
    std::string from; // empty: from any state
    std::string to;
    std::vector<TransitionCondition> conditions; // all must hold
    float atTime = -1;                           // normalised; below 0: at any time
    float seconds = 0.2f;                        // of blending
    bool toItself = false;                       // one from any state may start its own state again
};

// States with their clips and the ways between them. Read from *.asset.xml.
class StateMachine final : public Resource {
    DESCRIBED(StateMachine)

public:
    std::string layer = "Base"; // first part of the states' full names
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorState> states; // the first one is the start
    std::vector<AnimatorTransition> transitions;

    int FindState(StateId id) const; // -1 when unknown
    int FindState(std::string_view name) const;
    StateId IdOf(int state) const;
    int FindParameter(ParameterId id) const;
};

} // namespace engine
