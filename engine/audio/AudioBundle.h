#pragma once

#include "engine/audio/AudioClip.h"

namespace engine {

// Sounds that come apart from the content: a folder or a zip archive.
class AudioBundle final : public Described {
    DESCRIBED(AudioBundle)

public:
    // An archive is unpacked into the cache folder first. Throws when it is neither. For any thread.
    static Ref<AudioBundle> Open(const Path& folderOrArchive);

    // Of all files in it, in lower case and with their endings: "assets/sfx/horn.ogg".
    std::vector<std::string> Names() const;
    // None when there is no such sound. The letter case of the name does not matter.
    Ref<AudioClip> Load(std::string_view name) const;
    Answer<Ref<AudioClip>> LoadLater(std::string name);

private:
    std::map<std::string, Path> files;
};

} // namespace engine
