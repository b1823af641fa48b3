#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace soundmaker {

// The semitone of a note such as "A4" (69), "Bb3" or "C#5".
int SemitoneOf(const std::string& note);

// The tones of a chord such as "Am7" or "F/C".
class Chord {
public:
    explicit Chord(const std::string& name);

    // Semitones of its tones in the octave above the given semitone. From four tones on it leaves the root to
    // the bass, because it would rub against the seventh.
    std::vector<int> TonesAbove(int lowest) const;
    // 0 is the bass, 1 the root, 2 the next tone; they go on an octave higher.
    int ToneAbove(int lowest, int number) const;

private:
    int bass = 0;
    std::vector<int> tones; // root first, each 0 to 11
};

} // namespace soundmaker
