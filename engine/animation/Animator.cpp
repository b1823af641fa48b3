/*
 * Runs a state machine over animation clips. Move advances the current state, sends the events
 * passed and starts or finishes transitions; ApplyPose then mixes the clips of the current and the
 * next state into the pose. The two are separate so that an unseen animator can move without
 * posing. The time of a state is counted in rounds, so 1.5 is the middle of the second one.
 * Prepare has to run before values or bindings are used, as both belong to one machine.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/AnimationStep.h"
#include "engine/animation/Pose.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/EnabledList.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace engine {

DESCRIBE(Animator) {
    c.Name("Animator").Base<Component>();
    c.FIELD(machine).FIELD(speed).FIELD(usesRealTime).FIELD(posesUnseen);
}

void Animator::OnEnabled() {
    EnabledList<Animator>::Add(this);
    isInitialized = true;
    // The first pose is applied even if no renderer is visible yet.
    isPoseDue = true;
    std::vector<Handle<SkinnedMeshRenderer>> skinned = Object().GetAllBelow<SkinnedMeshRenderer>(true);
    renderers.assign(skinned.begin(), skinned.end());
    Prepare();
}

// Switching off only the component keeps state and time; when the whole object goes inactive, the
// machine starts over.
void Animator::OnDisabled() {
    EnabledList<Animator>::Remove(this);
    if (Object().IsActive()) return;
    Prepare(); // it may have been given another machine since
    Restart();
}

// Takes over a new machine.
void Animator::Prepare() {
    // Returns at once for an unchanged machine, so setters and getters can call it each time.
    if (prepared == machine && (prepared || !machine)) return;
    prepared = machine;
    values.clear();
    bindings.clear();
    firstBinding.clear();
    pose = std::make_shared<Pose>(Object());
    if (!machine) return;
    for (const AnimatorParameter& parameter : machine->parameters) values.push_back(parameter.value);
    for (const AnimatorState& state : machine->states) {
        // Bindings lie in one flat list. A state with one clip, a blend of three and another
        // single clip begin at 0, 1 and 4. Shares relies on this order, so a state without a clip
        // takes a place too.
        firstBinding.push_back(int(bindings.size()));
        if (state.blend.empty()) bindings.push_back(pose->Bind(state.clip));
        for (const BlendedClip& blended : state.blend) bindings.push_back(pose->Bind(blended.clip));
    }
    Restart();
}

// State 0 is the start, and -1 means there is nothing to play. Only triggers are cleared; other
// parameters keep their values.
void Animator::Restart() {
    current = {machine && !machine->states.empty() ? 0 : -1, 0};
    next = {};
    if (!machine || prepared != machine) return; // a new one gets its own values before it moves anything
    for (std::size_t i = 0; i < values.size(); i++) {
        if (machine->parameters[i].kind == ParameterKind::Trigger) values[i] = 0;
    }
}

// Const callers may be the first to meet a new machine, so it is prepared here. The answer is -1
// for an unknown parameter.
int Animator::IndexOf(ParameterId id) const {
    const_cast<Animator*>(this)->Prepare();
    return machine ? machine->FindParameter(id) : -1;
}

void Animator::Set(ParameterId id, float value) {
    int index = IndexOf(id);
    if (index >= 0) {
        values[index] = value;
    } else if (!hasWarned) {
        // Warns once per animator, as setters are often called every frame.
        hasWarned = true;
        LogWarning("the animator of " + Object().Path() + " was given an unknown parameter");
    }
}

void Animator::Set(ParameterId id, float value, float dampingTime, float step) {
    float old = GetFloat(id);
    // The exponential makes the result independent of the step length. With a damping time of 0.1,
    // one step of 0.1 covers 63% of the way, and so do two steps of 0.05. Without damping the
    // value is set at once.
    float share = dampingTime > 0 ? 1 - std::exp(-step / dampingTime) : 1;
    Set(id, old + (value - old) * share);
}

float Animator::GetFloat(ParameterId id) const {
    int index = IndexOf(id);
    return index < 0 ? 0 : values[index];
}

float Animator::Value(const std::string& parameter) const {
    return parameter.empty() ? 0 : GetFloat(ParameterId::Of(parameter));
}

// Only layer 0 exists here. An unknown state leaves everything as it was, while a found one cuts
// off a running transition.
void Animator::Play(StateId state, int layer, float normalizedTime) {
    Prepare();
    int found = machine && layer == 0 ? machine->FindState(state) : -1;
    if (found < 0) {
        LogWarning("the animator of " + Object().Path() + " has no such state to play");
        return;
    }
    current = {found, normalizedTime};
    next = {};
    isPoseDue = true;
}

AnimatorStateInfo Animator::InfoOf(const Running& running) const {
    if (running.state < 0) return {};
    return {machine->IdOf(running.state), float(running.time), LengthOf(running.state), Loops(running.state)};
}
AnimatorStateInfo Animator::State(int) const {
    const_cast<Animator*>(this)->Prepare();
    return InfoOf(current);
}
AnimatorStateInfo Animator::NextState(int) const {
    return InfoOf(next);
}

bool Animator::Holds(const TransitionCondition& condition) const {
    float value = Value(condition.parameter);
    switch (condition.is) {
    case Comparison::True: return value != 0;
    case Comparison::False: return value == 0;
    case Comparison::Greater: return value > condition.than;
    case Comparison::Less: return value < condition.than;
    case Comparison::Equal: return value == condition.than;
    default: return value != condition.than;
    }
}

// The first fitting transition in the machine's order wins. One without a `from` applies to every
// state, but leads back to the current one only with `toItself`.
const AnimatorTransition* Animator::FindTransition(double before) const {
    const std::string& name = machine->states[current.state].name;
    for (const AnimatorTransition& transition : machine->transitions) {
        bool isFromHere = transition.from == name;
        bool isFromAny = transition.from.empty() && (transition.toItself || transition.to != name);
        if (!isFromHere && !isFromAny) continue;
        if (transition.atTime >= 0) {
            // In a loop the time comes round again.
            double at = transition.atTime;
            // In a loop the time counts only in the step that passes it. At 0.75, a step from 1.7
            // to 1.8 passes, since the floor goes from 0 to 1. If the conditions fail then, the
            // transition waits for the next round. Without a loop, the time stays reached.
            bool hasCome = Loops(current.state) && at <= 1
                               ? std::floor(current.time - at) > std::floor(before - at)
                               : current.time >= at;
            if (!hasCome) continue;
        }
        if (std::all_of(transition.conditions.begin(), transition.conditions.end(),
                        [this](const TransitionCondition& condition) { return Holds(condition); }))
            return &transition;
    }
    return nullptr;
}

void Animator::StartTransition(const AnimatorTransition& transition) {
    int target = machine->FindState(transition.to);
    if (target < 0) return;
    // Triggers are used up here, when the transition really starts, so one that fits no transition
    // stays set.
    for (const TransitionCondition& condition : transition.conditions) {
        int index = IndexOf(ParameterId::Of(condition.parameter));
        if (index >= 0 && machine->parameters[index].kind == ParameterKind::Trigger) values[index] = 0;
    }
    if (transition.seconds <= 0) {
        current = {target, 0};
        return;
    }
    // The old state stays current and runs on until Move finds the blend complete.
    next = {target, 0};
    blendTime = 0;
    blendLength = transition.seconds;
}

// The clips of a state by their share. Those of a blend fade towards their neighbours: each loses what lies
// on the far side of another one.
void Animator::Shares(int index, std::vector<Share>& shares) const {
    shares.clear();
    const AnimatorState& state = machine->states[index];
    if (state.blend.empty()) {
        if (state.clip) shares.push_back({state.clip.Get(), firstBinding[index], 1, 1});
        return;
    }
    // For clips at 0, 1 and 2 on one axis and a value of 0.5, the first two get 0.5 each and the
    // third 0, because the second lies between. Clips at the same point skip each other, which
    // also avoids a division by zero.
    Vector2 at = {Value(state.blendX), Value(state.blendY)};
    float sum = 0;
    for (std::size_t i = 0; i < state.blend.size(); i++) {
        const BlendedClip& one = state.blend[i];
        float weight = 1;
        for (const BlendedClip& other : state.blend) {
            Vector2 way = other.at - one.at;
            if (way.LengthSquared() > 0)
                weight = std::min(weight, Clamp01(1 - Dot(at - one.at, way) / way.LengthSquared()));
        }
        if (weight > 0 && one.clip)
            shares.push_back({one.clip.Get(), firstBinding[index] + int(i), weight, one.speed});
        // An entry without a clip still counts in the sum, so the others do not take over its
        // part.
        sum += weight;
    }
    for (Share& share : shares) share.weight /= sum;
}

float Animator::LengthOf(int state) const {
    static std::vector<Share> shares;
    Shares(state, shares);
    return LengthOf(state, shares);
}

// Averages the playing times by share: half of a 1 s clip and half of a 2 s clip at speed 2 give 1
// s. A length set on the state goes first. The result is always above zero, as MoveState divides
// by it.
float Animator::LengthOf(int state, std::span<const Share> shares) const {
    float length = 0;
    for (const Share& share : shares)
        length += share.clip->length / std::max(share.speed, 0.01f) * share.weight;
    if (machine->states[state].length > 0) length = machine->states[state].length;
    return length > 0 ? length : 1;
}

// The first clip of a blend decides for the whole state.
bool Animator::Loops(int index) const {
    const AnimatorState& state = machine->states[index];
    const Ref<Clip>& clip = state.blend.empty() ? state.clip : state.blend.front().clip;
    return clip && clip->wrap == ClipWrap::Loop;
}

void Animator::MoveState(Running& running, float seconds) {
    const AnimatorState& state = machine->states[running.state];
    float factor = state.speed * (state.speedParameter.empty() ? 1 : Value(state.speedParameter));
    static std::vector<Share> shares;
    Shares(running.state, shares);
    double before = running.time;
    // Seconds become rounds: 0.1 s of a 2 s state adds 0.05.
    running.time += double(seconds) * factor / LengthOf(running.state, shares);

    // Of a blend, only the strongest clip tells its events.
    if (shares.empty()) return;
    const Clip& clip = *std::ranges::max(shares, {}, &Share::weight).clip;
    SendEvents(clip, float(before) * clip.length, float(running.time) * clip.length, clip.wrap, Object());
}

void Animator::Move(float seconds) {
    Prepare();
    if (current.state < 0) return;
    seconds *= speed;
    // FindTransition needs the time before the step to see what the step has passed.
    double before = current.time;
    MoveState(current, seconds);
    // Transitions are looked for only while none is running.
    if (next.state < 0) {
        if (const AnimatorTransition* transition = FindTransition(before)) StartTransition(*transition);
        return;
    }
    MoveState(next, seconds);
    // The absolute value lets a blend finish when the speed is negative.
    blendTime += std::abs(seconds);
    if (next.state < 0 || blendTime < blendLength) return; // an event may have played another state
    current = next;
    next = {};
}

// All clips of a state share its time in rounds, so clips of 1 s and 2 s stay in step within a
// blend.
void Animator::MixState(const Running& running, float weight) {
    static std::vector<Share> shares;
    Shares(running.state, shares);
    for (const Share& share : shares) {
        float length = share.clip->length;
        pose->Mix(bindings[share.binding], TimeInClip(float(running.time) * length, length, share.clip->wrap),
                  share.weight * weight);
    }
}

void Animator::ApplyPose() {
    isPoseDue = false;
    if (current.state < 0) return;
    // After 0.1 s of a 0.4 s transition the next state has a weight of 0.25 and the current one
    // 0.75.
    float blend = next.state < 0 || blendLength <= 0 ? 0 : Clamp01(blendTime / blendLength);
    MixState(current, 1 - blend);
    if (next.state >= 0) MixState(next, blend);
    pose->Apply();
}

// Renderers may have been destroyed since they were collected, so each handle is checked first.
bool Animator::IsSeen() const {
    return std::any_of(renderers.begin(), renderers.end(),
                       [](const Handle<Renderer>& renderer) { return renderer && renderer->IsVisible(); });
}

// Moves and poses at once, whether or not anyone looks.
void Animator::Advance(float seconds) {
    Move(seconds);
    ApplyPose();
}

} // namespace engine
