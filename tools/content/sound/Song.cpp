/*
 * Plays a song voice by voice. For each voice the sections are walked in their order, and the
 * steps of its parts become notes counted in beats; each note is then rendered as a small sound of
 * its own and added to the voice's track at its time. The tracks go into the sum and, by their own
 * shares, into two more sums for echo and room, which are worked out once for all voices. Length
 * and notes both come from the same bars, so a change to how bars are counted affects both.
 */
#include "tools/content/sound/Song.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "tools/content/sound/Effects.h"
#include "tools/content/sound/Harmony.h"
#include "tools/content/sound/Render.h"
#include "tools/content/sound/Source.h"
#include "tools/content/sound/Waves.h"

#include <cmath>
#include <map>

namespace soundmaker {

namespace {

// Times stay in beats here; PlayVoice turns them into seconds by the tempo.
struct Note {
    double beat;  // from the start of the song
    double beats; // how long it is held
    int semitone;
    double level;
};

const engine::XmlNode& ChildNamed(const engine::XmlNode& parent, std::string_view kind,
                                  const std::string& name) {
    for (const engine::XmlNode& child : parent.children)
        if (child.name == kind && Text(child, "name", "") == name) return child;
    throw SourceError(parent, "there is no " + std::string(kind) + " '" + name + "'");
}

// The chords of a section by bar; several in one bar share it evenly.
class Bars {
public:
    Bars(const engine::XmlNode& section, double beatsPerBar) : beatsPerBar(beatsPerBar) {
        for (const std::string& text : engine::Split(Text(section, "chords", "C"), "|")) {
            std::vector<Chord>& bar = bars.emplace_back();
            for (const std::string& name : Words(text)) bar.emplace_back(name);
            // At relies on this, as it picks a chord by the size of the bar.
            if (bar.empty()) throw SourceError(section, "a bar has no chord");
        }
    }
    double Beats() const { return beatsPerBar * static_cast<double>(bars.size()); }
    const Chord& At(double beat) const {
        // The tiny addition keeps a beat that rounding left just below a bar or chord from getting
        // the one before. With 4 beats to the bar, beat 6 is at 1.5: the second bar, and of two
        // chords the second.
        double place = beat / beatsPerBar + 1e-9;
        const std::vector<Chord>& bar = bars[static_cast<size_t>(place) % bars.size()];
        return bar[static_cast<size_t>((place - std::floor(place)) * static_cast<double>(bar.size()))];
    }

private:
    double beatsPerBar;
    std::vector<std::vector<Chord>> bars;
};

// The order of the checks matters little, but a word that matches none of them is read as a note,
// so a mistyped word ends in an error there. Written notes and hits ignore the chord.
std::vector<int> SemitonesOf(const std::string& word, const Chord& chord, int lowest) {
    if (word == "x") return {lowest};
    if (word == "*") return chord.TonesAbove(lowest);
    if (word[0] >= '0' && word[0] <= '9') return {chord.ToneAbove(lowest, static_cast<int>(NumberOf(word)))};
    return {SemitoneOf(word)};
}

void ReadPart(const engine::XmlNode& part, const Bars& bars, double beatsPerBar, double start,
              std::vector<Note>& notes) {
    CheckAttributes(part, "voice steps from level swing");
    // `steps` counts the steps of one bar: 16 in 4 beats make each a quarter of a beat.
    double beatsPerStep = beatsPerBar / Number(part, "steps", 16);
    double swing = Number(part, "swing", 0) * beatsPerStep; // every other step comes late
    int lowest = SemitoneOf(Text(part, "from", "C4"));
    double partLevel = Number(part, "level", 1);
    std::vector<std::string> words = Words(engine::Replace(part.InnerText(), "|", " "));
    if (words.empty()) throw SourceError(part, "it plays nothing");

    // They are the last ones in `notes`, so a dash after a chord lengthens all its tones. A rest
    // sets this to 0, and so does the start of a section: a dash there lengthens nothing.
    size_t held = 0; // notes that a dash makes longer
    // Rounded, because a step such as a third of a beat isn't exact and the last step could get
    // lost.
    auto steps = static_cast<size_t>(bars.Beats() / beatsPerStep + 0.5);
    for (size_t step = 0; step < steps; ++step) {
        std::string word = words[step % words.size()];
        double beat = static_cast<double>(step) * beatsPerStep;
        if (word == "-") {
            for (size_t i = notes.size() - held; i < notes.size(); ++i) notes[i].beats += beatsPerStep;
            continue;
        }
        held = 0;
        if (word == ".") continue;
        double level = partLevel;
        if (word.ends_with('!')) level *= 1.3;
        if (word.ends_with('?')) level *= 0.55;
        if (word.ends_with('!') || word.ends_with('?')) word.pop_back();
        for (int semitone : SemitonesOf(word, bars.At(beat), lowest)) {
            // The swing moves only the start; the note keeps its length, and the chord is the one
            // at the unmoved beat.
            notes.push_back({start + beat + (step % 2 == 1 ? swing : 0), beatsPerStep, semitone, level});
            ++held;
        }
    }
}

std::vector<Note> NotesOf(const engine::XmlNode& song, const std::string& voice, double beatsPerBar) {
    std::vector<Note> notes;
    double start = 0;
    for (const std::string& name : Words(Text(song, "order", ""))) {
        const engine::XmlNode& section = ChildNamed(song, "Section", name);
        CheckAttributes(section, "name chords");
        Bars bars(section, beatsPerBar);
        for (const engine::XmlNode& part : section.children)
            if (part.IsElement() && Text(part, "voice", "") == voice)
                ReadPart(part, bars, beatsPerBar, start, notes);
        // Counts on even when the voice has no part in this section, so that its later notes stay
        // in time with the other voices.
        start += bars.Beats();
    }
    return notes;
}

// One note of an instrument; it fades within `release` seconds after its end.
Samples Play(const engine::XmlNode& voice, const Stage& stage, double seconds, int semitone) {
    double release = Number(voice, "release", 0.1);
    Stage own = stage;
    // A note has an end even within a looping song; PlayVoice wraps what hangs over. This also
    // lets elements of a voice use `at`.
    own.loop = false;
    own.note = FrequencyOfSemitone(semitone);
    own.length = static_cast<size_t>((seconds + release) * stage.rate);
    Samples samples = RenderChildren(voice, own);
    // The fade covers just the release added to the length. It is worked out from the last sample
    // backwards and falls as a square: a quarter is left halfway, nothing at the end.
    size_t fading = std::min(static_cast<size_t>(release * stage.rate), samples.size());
    for (size_t i = 0; i < fading; ++i) {
        double left = static_cast<double>(i) / static_cast<double>(fading);
        samples[samples.size() - 1 - i] *= static_cast<float>(left * left);
    }
    return samples;
}

Samples PlayVoice(const engine::XmlNode& song, const engine::XmlNode& voice, const Stage& stage) {
    double beatSeconds = 60 / Number(song, "tempo", 100);
    double loose = Number(voice, "loose", 0); // seconds by which its notes may come late
    constexpr size_t Takes = 3;               // of each note take turns, or drums would sound like a machine
    std::map<std::tuple<int, double, size_t>, Samples> played;
    size_t count = 0;
    Samples track(stage.length);
    engine::Random random(stage.seed);
    for (const Note& note : NotesOf(song, Text(voice, "name", ""), Number(song, "beats", 4))) {
        Stage take = stage;
        // The seeds go up by 0, 2, 4 and then 0 again.
        take.seed += count++ % Takes * 2; // a seed and the next one are the two channels
        // Notes of the same pitch, length and take are rendered once and reused, so at most three
        // versions of each are made.
        Samples& samples = played[{note.semitone, note.beats, take.seed}];
        if (samples.empty()) samples = Play(voice, take, note.beats * beatSeconds, note.semitone);
        // Both random values are drawn for each note even if `loose` is 0, so changing it moves
        // the notes but leaves their levels. The seed doesn't depend on the channel, which keeps a
        // note at the same time in both.
        auto start = static_cast<size_t>((note.beat * beatSeconds + loose * random.Value()) * stage.rate);
        auto level = static_cast<float>(note.level * (1 - 0.12 * random.Value()));
        for (size_t place = start; float sample : samples) {
            if (place >= track.size() && !stage.loop) break;
            // In a loop the tail of a late note runs on into the start of the track.
            if (place >= track.size()) place %= track.size();
            track[place++] += level * sample;
        }
    }
    return track;
}

// Repeats of a sound, each at half the level of the one before.
Samples Echo(Samples track, const Stage& stage, double seconds) {
    // Only the repeats are returned, not the sound itself, which is already in the sum. After ten
    // delays, the time given to Process, a repeat has sunk to 1/1024.
    DelayLine line(static_cast<size_t>(seconds * stage.rate));
    auto step = [&](double sample, size_t) {
        double now = line.Read();
        line.Write(sample + 0.5 * now);
        return now;
    };
    Process(track, stage, step, 10 * seconds);
    return track;
}

void Add(Samples& sum, const Samples& samples, double gain) {
    for (size_t i = 0; i < sum.size(); ++i) sum[i] += static_cast<float>(gain) * samples[i];
}

} // namespace

// Walks `order` as NotesOf does, so a section named twice counts twice: 64 beats at a tempo of 120
// last 32 s. Without an order the result is 0.
double SongSeconds(const engine::XmlNode& song) {
    double beatsPerBar = Number(song, "beats", 4);
    double beats = 0;
    for (const std::string& name : Words(Text(song, "order", "")))
        beats += Bars(ChildNamed(song, "Section", name), beatsPerBar).Beats();
    return beats * 60 / Number(song, "tempo", 100);
}

Samples RenderSong(const engine::XmlNode& song, const Stage& stage) {
    // A part whose voice doesn't exist would match no voice below and stay silent without a word,
    // so it is refused first.
    for (const engine::XmlNode& section : song.children)
        for (const engine::XmlNode& part : section.children)
            if (part.name == "Part") ChildNamed(song, "Voice", Text(part, "voice", ""));

    Samples sum(stage.length), toRoom(stage.length), toEcho(stage.length);
    engine::Random seeds(stage.seed);
    for (const engine::XmlNode& voice : song.children) {
        if (voice.name != "Voice") continue;
        CheckAttributes(voice, "name release loose level pan room echo");
        Stage own = stage;
        own.seed = seeds.Next();
        Samples track = PlayVoice(song, voice, own);
        double side = stage.channel == 0 ? -1 : 1;
        double gain = Number(voice, "level", 1) * std::sqrt(1 + side * Number(voice, "pan", 0));
        Add(sum, track, gain);
        Add(toRoom, track, gain * Number(voice, "room", 0));
        Add(toEcho, track, gain * Number(voice, "echo", 0));
    }
    // The echo's time is given in beats: 0.75 at a tempo of 100 is 0.45 s. The echoes must be in
    // `toRoom` before the reverberation is made, or they would sound dry.
    Samples echoes = Echo(toEcho, stage, Number(song, "echo", 0.75) * 60 / Number(song, "tempo", 100));
    Add(sum, echoes, 1);
    Add(toRoom, echoes, 0.5);
    Add(sum, Reverberation(toRoom, stage, Number(song, "room", 2)), 1);
    return sum;
}

} // namespace soundmaker
