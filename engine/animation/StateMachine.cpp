/*
 * Describes the parts of a state machine by field names and looks up its states and parameters.
 * Ids are hashes of names: a state's includes the layer, a parameter's is made from the name
 * alone. Lookups give an index into the machine's lists, or -1.
 */
#include "engine/animation/StateMachine.h"

namespace engine {

DESCRIBE(ParameterKind) {
    c.VALUE(Float).VALUE(Int).VALUE(Bool).VALUE(Trigger);
}
DESCRIBE(AnimatorParameter) {
    c.Name("AnimatorParameter").FIELD(name).FIELD(kind).FIELD(value);
}
DESCRIBE(BlendedClip) {
    c.Name("BlendedClip").FIELD(clip).FIELD(at).FIELD(speed);
}
DESCRIBE(AnimatorState) {
    c.Name("AnimatorState").FIELD(name).FIELD(clip).FIELD(blend).FIELD(blendX).FIELD(blendY);
    c.FIELD(speed).FIELD(speedParameter).FIELD(length);
}
DESCRIBE(Comparison) {
    c.VALUE(True).VALUE(False).VALUE(Greater).VALUE(Less).VALUE(Equal).VALUE(NotEqual);
}
DESCRIBE(TransitionCondition) {
    c.Name("TransitionCondition").FIELD(parameter).FIELD(is).FIELD(than);
}
DESCRIBE(AnimatorTransition) {
    c.Name("AnimatorTransition").FIELD(from).FIELD(to).FIELD(conditions).FIELD(atTime).FIELD(seconds);
    c.FIELD(toItself);
}
DESCRIBE(StateMachine) {
    c.Name("StateMachine").Base<Resource>();
    c.FIELD(layer).FIELD(parameters).FIELD(states).FIELD(transitions);
}

// Hashes the full name of each state in turn until one fits, so the cost grows with the number of
// states.
int StateMachine::FindState(StateId id) const {
    for (std::size_t i = 0; i < states.size(); i++) {
        if (IdOf(int(i)) == id) return int(i);
    }
    return -1;
}

// Takes the short name, "Idle" and not "Base.Idle".
int StateMachine::FindState(std::string_view name) const {
    for (std::size_t i = 0; i < states.size(); i++) {
        if (states[i].name == name) return int(i);
    }
    return -1;
}

// The index must be a valid one; -1 from a failed search may not be passed on. Each thread has its
// own buffer, so calls from several threads don't mix their names.
StateId StateMachine::IdOf(int state) const {
    static thread_local std::string fullName; // kept for its memory: states are asked for in every frame
    return StateId::Of(fullName.assign(layer).append(".").append(states[state].name));
}

int StateMachine::FindParameter(ParameterId id) const {
    for (std::size_t i = 0; i < parameters.size(); i++) {
        if (ParameterId::Of(parameters[i].name) == id) return int(i);
    }
    return -1;
}

} // namespace engine
