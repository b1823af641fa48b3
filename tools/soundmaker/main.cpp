#include "engine/base/Files.h"
#include "tools/content/sound/SoundMaker.h"

#include <cstdio>
#include <malloc.h>

// soundmaker SOURCE.xml TARGET.wav
int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: soundmaker SOURCE.xml TARGET.wav\n");
        return 2;
    }
    // A song holds thousands of short tracks. Freed memory is kept, or the system would clear it for each.
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    mallopt(M_TOP_PAD, 64 << 20);
    try {
        std::optional<std::string> source = engine::ReadText(arguments[1]);
        if (!source) throw std::runtime_error("can't be read");
        engine::FileResult written = engine::WriteBytes(arguments[2], soundmaker::MakeWaveFile(*source));
        if (!written) throw std::runtime_error(std::string(arguments[2]) + ": " + written.Why());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s: %s\n", arguments[1], error.what());
        return 1;
    }
}
