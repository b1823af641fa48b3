/*
 * Offers the files of a folder or zip archive as audio clips by name. Open unpacks an archive into
 * the cache if needed and lists the files; Load reads one only when it is asked for.
 */
#include "engine/audio/AudioBundle.h"

#include "engine/audio/ZipArchive.h"
#include "engine/base/Background.h"
#include "engine/base/Culture.h"
#include "engine/base/Hash.h"

namespace engine {

namespace {

Path Unpacked(const Path& archive) {
    std::optional<Bytes> bytes = ReadBytes(archive);
    if (!bytes) throw std::runtime_error("There is no bundle " + archive.string());
    // The folder is named after the content, so a changed archive gets a folder of its own.
    Path folder = folders.cache / "bundles" / Sha256(*bytes);
    UnpackZip(*bytes, folder);
    return folder;
}

} // namespace

DESCRIBE(AudioBundle) {
    c.Name("AudioBundle");
}

Ref<AudioBundle> AudioBundle::Open(const Path& folderOrArchive) {
    Path folder = is_directory(folderOrArchive) ? folderOrArchive : Unpacked(folderOrArchive);
    Ref<AudioBundle> bundle = Make<AudioBundle>();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        std::string name = entry.path().lexically_relative(folder).string();
        // Names are relative paths in lower case, and Load lowers its argument the same way, so
        // case doesn't matter.
        bundle->files[Culture::Invariant().Lower(name)] = entry.path();
    }
    return bundle;
}

std::vector<std::string> AudioBundle::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, file] : files) names.push_back(name);
    return names;
}

Ref<AudioClip> AudioBundle::Load(std::string_view name) const {
    auto found = files.find(Culture::Invariant().Lower(name));
    if (found == files.end()) return nullptr;
    try {
        return AudioClip::FromFile(found->second);
    } catch (const std::runtime_error&) {
        // A file that can't be read as audio gives null, just like an unknown name.
        return nullptr;
    }
}

Answer<Ref<AudioClip>> AudioBundle::LoadLater(std::string name) {
    // The task holds a reference, so the bundle lives until the load is done.
    return InBackground([self = Ref<AudioBundle>(this), name = std::move(name)] { return self->Load(name); });
}

} // namespace engine
