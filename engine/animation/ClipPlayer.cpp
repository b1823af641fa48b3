/*
 * Keeps a list of named clips with a time and speed each, and plays one of them at a time by its
 * index in that list. Advance moves the time, shows the pose through Sample, then ends the clip or
 * goes on to the queue, and sends the clip's events last. The list is filled from the fields at
 * first need, and poses are bound to clips only when these are first shown. While nothing plays,
 * the time and speed methods act on the default clip.
 */
#include "engine/animation/ClipPlayer.h"

#include "engine/animation/AnimationStep.h"
#include "engine/animation/Pose.h"
#include "engine/base/Clock.h"
#include "engine/render/EnabledList.h"

namespace engine {

DESCRIBE(ClipPlayer) {
    c.Name("ClipPlayer").Base<Component>();
    c.FIELD(clips).FIELD(defaultClip).FIELD(playsWhenActivated).FIELD(usesRealTime);
}

// Works only while the list is empty, so each caller may ask for it again. A default clip that is
// also among the clips leads to the same entry, not to a second one.
void ClipPlayer::Collect() {
    if (!played.empty()) return;
    for (const Ref<Clip>& clip : clips) Add(clip);
    if (defaultClip) Add(defaultClip);
}

// A known name keeps its entry with its time and speed and only gets the new clip, so the index of
// the playing one stays right. The bindings are dropped because they belong to the old clip.
void ClipPlayer::Add(Ref<Clip> clip, std::string_view name) {
    if (!clip) return;
    std::string key(name.empty() ? std::string_view(clip->name) : name);
    if (PlayedClip* known = Find(key)) {
        known->clip = clip;
        bound.clear();
        return;
    }
    played.push_back({key, clip});
}

PlayedClip* ClipPlayer::Find(std::string_view name) {
    for (PlayedClip& clip : played) {
        if (clip.name == name) return &clip;
    }
    return nullptr;
}

// The clip that plays, or else the default one.
const PlayedClip* ClipPlayer::Current() const {
    // Without a default clip the first entry counts. An empty list never enters the loop, so
    // front() isn't reached then.
    if (playing >= 0) return &played[playing];
    for (const PlayedClip& clip : played) {
        if (clip.clip == (defaultClip ? defaultClip : played.front().clip)) return &clip;
    }
    return nullptr;
}
PlayedClip* ClipPlayer::Current() {
    Collect();
    return const_cast<PlayedClip*>(std::as_const(*this).Current());
}

bool ClipPlayer::Play(std::string_view name) {
    Collect();
    PlayedClip* clip = name.empty() ? Current() : Find(name);
    if (!clip) return false;
    queue.clear();
    int wanted = int(clip - played.data());
    // The clip that plays already goes on from where it is; only the queue is lost.
    if (playing == wanted) return true;
    playing = wanted;
    clip->time = clip->speed < 0 ? clip->clip->length : 0;
    return true;
}

void ClipPlayer::Queue(std::string_view name) {
    if (!IsPlaying())
        Play(name);
    else
        queue.emplace_back(name);
}

void ClipPlayer::Stop() {
    queue.clear();
    // Must come before the index is cleared, or else it would rewind the default clip instead of
    // the playing one.
    Rewind();
    playing = -1;
}

void ClipPlayer::Stop(std::string_view name) {
    if (IsPlaying(name)) Stop();
}

void ClipPlayer::Rewind() {
    if (PlayedClip* clip = Current()) clip->time = 0;
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
    return playing >= 0 && played[playing].name == name;
}

float ClipPlayer::Time() const {
    const PlayedClip* clip = Current();
    return clip ? clip->time : 0;
}
void ClipPlayer::SetTime(float seconds) {
    if (PlayedClip* clip = Current()) clip->time = seconds;
}
void ClipPlayer::SetNormalizedTime(float share) {
    if (PlayedClip* clip = Current()) clip->time = share * clip->clip->length;
}
void ClipPlayer::SetSpeed(float speed) {
    if (PlayedClip* clip = Current()) clip->speed = speed;
}
void ClipPlayer::SetWrap(ClipWrap wrap) {
    if (PlayedClip* clip = Current()) clip->wrap = wrap;
}

void ClipPlayer::Sample() {
    PlayedClip* clip = Current();
    if (!clip) return;
    if (!pose) pose = std::make_shared<Pose>(Object());
    bound.resize(played.size());
    BoundClip& binding = bound[std::size_t(clip - played.data())];
    if (!(binding.clip == clip->clip)) binding = pose->Bind(clip->clip);
    pose->Mix(binding, TimeInClip(clip->time, clip->clip->length, clip->wrap.value_or(clip->clip->wrap)), 1);
    pose->Apply();
}

void ClipPlayer::Advance(float seconds) {
    if (playing < 0) return;
    PlayedClip& clip = played[playing];
    float before = clip.time;
    clip.time += seconds * clip.speed;
    float length = clip.clip->length;
    ClipWrap wrap = clip.wrap.value_or(clip.clip->wrap);
    // Played backwards, a clip ends at 0 instead of at its length. The pose is sampled before the
    // time goes back to 0, so the last thing shown is the end that was reached.
    bool hasEnded = wrap == ClipWrap::Once && (clip.speed < 0 ? clip.time <= 0 : clip.time >= length);
    Sample();
    float after = clip.time;
    Ref<Clip> source = clip.clip; // an event may change what plays
    // With a length of 2, going from 1.9 to 2.1 raises the whole rounds from 0 to 1, which lets
    // the queue go on.
    bool endsRound = wrap != ClipWrap::Once && std::floor(after / length) > std::floor(before / length);
    if (hasEnded) {
        clip.time = 0;
        playing = -1;
    }
    if (!queue.empty() && (hasEnded || endsRound)) {
        // Play empties the queue, so the remaining names are put aside and set again afterwards.
        std::vector<std::string> rest(queue.begin() + 1, queue.end());
        Play(std::string(queue.front()));
        queue = std::move(rest);
    }
    SendEvents(*source, before, after, wrap, Object());
}

void ClipPlayer::OnCreated() {
    Collect();
}

void ClipPlayer::OnEnabled() {
    EnabledList<ClipPlayer>::Add(this);
    if (playsWhenActivated && playing < 0) Play();
}

void ClipPlayer::OnDisabled() {
    EnabledList<ClipPlayer>::Remove(this);
    // If just the component is switched off, the clip and its time are kept and go on later.
    if (!Object().IsActive()) Stop();
}

} // namespace engine
