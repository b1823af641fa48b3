/*
 * Turns the names of notes and chords into semitones. A note comes out with its octave, while a
 * chord keeps its tones folded into 0 to 11 and gets an octave only when it is asked for tones
 * above a lowest semitone. A name that can't be read throws a SourceError without an element,
 * which a caller further up has to add.
 */
#include "tools/content/sound/Harmony.h"

#include "tools/content/sound/Source.h"

namespace soundmaker {

namespace {

struct ChordKind {
    std::string_view name;
    std::vector<int> steps; // semitones above the root
};

const std::vector<ChordKind> ChordKinds = {
    {"", {0, 4, 7}},          {"m", {0, 3, 7}},           {"7", {0, 4, 7, 10}},     {"m7", {0, 3, 7, 10}},
    {"maj7", {0, 4, 7, 11}},  {"6", {0, 4, 7, 9}},        {"m6", {0, 3, 7, 9}},     {"sus2", {0, 2, 7}},
    {"sus4", {0, 5, 7}},      {"add9", {0, 4, 7, 2}},     {"madd9", {0, 3, 7, 2}},  {"9", {0, 4, 7, 10, 2}},
    {"m9", {0, 3, 7, 10, 2}}, {"maj9", {0, 4, 7, 11, 2}}, {"7sus4", {0, 5, 7, 10}}, {"5", {0, 7}},
    {"dim", {0, 3, 6}},       {"m7b5", {0, 3, 6, 10}},
};

// Reads the letter and its sign and moves the place behind them; 0 is C.
int ReadLetter(const std::string& text, size_t& place) {
    // The place of a letter in this string is its semitone, and the blanks fill the gaps: E is at
    // 4, F at 5. A blank as text would be found too, so it is refused below.
    constexpr std::string_view Letters = "C D EF G A B";
    size_t letter = text.empty() ? std::string_view::npos : Letters.find(text[0]);
    if (letter == std::string_view::npos || text[0] == ' ')
        throw SourceError("'" + text + "' is no note or chord");
    place = 1;
    auto semitone = static_cast<int>(letter);
    if (text.size() > 1 && text[1] == '#') ++semitone, ++place;
    if (text.size() > 1 && text[1] == 'b') --semitone, ++place;
    return (semitone + 12) % 12;
}

// A remainder keeps the sign in C++, so 12 is added before the second one: for 60 and 9, -51
// becomes -3, then 9, which gives 69.
int Above(int lowest, int tone) {
    return lowest + ((tone - lowest) % 12 + 12) % 12;
}

} // namespace

int SemitoneOf(const std::string& note) {
    size_t place = 0;
    int semitone = ReadLetter(note, place);
    return semitone + 12 * (static_cast<int>(NumberOf(note.substr(place))) + 1);
}

Chord::Chord(const std::string& name) {
    size_t place = 0;
    int root = ReadLetter(name, place);
    size_t slash = name.find('/');
    size_t unused = 0;
    bass = slash == std::string::npos ? root : ReadLetter(name.substr(slash + 1), unused);
    // "F/C" leaves an empty kind, the major chord; "Am7" leaves "m7" and gets the tones 9, 0, 4,
    // 7.
    std::string_view kindName =
        std::string_view(name).substr(place, slash == std::string::npos ? slash : slash - place);
    for (const ChordKind& kind : ChordKinds)
        if (kind.name == kindName)
            for (int step : kind.steps) tones.push_back((root + step) % 12);
    if (tones.empty()) throw SourceError("there is no chord '" + name + "'");
}

std::vector<int> Chord::TonesAbove(int lowest) const {
    std::vector<int> semitones;
    for (int tone : tones) semitones.push_back(Above(lowest, tone));
    if (tones.size() > 3) semitones.erase(semitones.begin());
    return semitones;
}

int Chord::ToneAbove(int lowest, int number) const {
    if (number == 0) return Above(lowest, bass);
    auto count = static_cast<int>(tones.size());
    // Tones count up from the root, not from `lowest`: C major above 60 gives 60, 64, 67 and then
    // 72 for the numbers 1 to 4.
    int root = Above(lowest, tones[0]);
    return Above(root, tones[(number - 1) % count]) + 12 * ((number - 1) / count);
}

} // namespace soundmaker
