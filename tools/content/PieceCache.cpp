/*
 * Names each finished piece by what went into it, in two steps. The constructor hashes the running
 * program, the kind, the source's relative path and its text into a name. Under that name lies a
 * list of the files the piece was made from, and the name hashed together with the contents of
 * those files leads to the piece itself. Fetch reads the list and then looks for the piece, while
 * Keep writes both. A changed file thus leads to another piece, and the old one lies there until
 * Tidy.
 */
#include "tools/content/PieceCache.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "tools/content/Picture.h"

#include <cstdlib>
#include <sstream>
#include <unistd.h>

namespace content {

namespace fs = std::filesystem;

namespace {

fs::path CacheFolder() {
    const char* home = std::getenv("HOME");
    const char* caches = std::getenv("XDG_CACHE_HOME");
    return (caches && *caches ? fs::path(caches) : fs::path(home ? home : "/tmp") / ".cache") /
           "drive-content";
}

std::string TextOf(const fs::path& file) {
    return engine::ReadText(file).value_or("");
}

// Several builds may write the same file at once; each sees it whole.
void Publish(const fs::path& file, const auto& write) {
    fs::path draft = file;
    draft += "." + std::to_string(getpid());
    write(draft);
    // Draft and file share a folder, so the rename swaps the whole file in at once.
    fs::rename(draft, file);
}

} // namespace

PieceCache::PieceCache(const std::string& kind, const Path& source) : cache(CacheFolder()) {
    root = source.parent_path();
    while (root.has_relative_path() && root.filename() != "sources") root = root.parent_path();
    static const std::string maker =
        engine::Sha256(engine::ReadBytes("/proc/self/exe").value_or(engine::Bytes()));
    name = engine::Sha256(maker + kind + source.lexically_relative(root).string() + TextOf(source));
}

std::optional<PieceCache::Files> PieceCache::Fetch(const Path& result) const {
    Files files;
    std::istringstream list(TextOf(cache / (name + ".sources")));
    // The list holds paths relative to the root, so another work tree hashes its own copies.
    for (std::string file; std::getline(list, file);) files.insert((root / file).lexically_normal());
    // A list that can't be read counts as empty text and ends here.
    if (files.empty()) return std::nullopt;
    std::error_code missing;
    if (result.has_parent_path()) fs::create_directories(result.parent_path());
    fs::copy_file(PieceOf(files), result, fs::copy_options::overwrite_existing, missing);
    return missing ? std::nullopt : std::optional(files);
}

void PieceCache::Keep(const Path& result, const Files& files) const {
    std::string list;
    for (const std::string& file : files) list += Path(file).lexically_relative(root).string() + "\n";
    fs::create_directories(cache);
    Publish(cache / (name + ".sources"), [&](const fs::path& draft) { WriteFile(draft, list); });
    Publish(PieceOf(files), [&](const fs::path& draft) { fs::copy_file(result, draft); });
}

void PieceCache::Tidy() {
    std::error_code ignored; // others write and delete here at the same time
    auto oldest = fs::file_time_type::clock::now() - std::chrono::hours(24 * 30);
    for (const auto& entry : fs::directory_iterator(CacheFolder(), ignored)) {
        if (entry.last_write_time(ignored) < oldest) fs::remove(entry, ignored);
    }
}

PieceCache::Path PieceCache::PieceOf(const Files& files) const {
    std::string all = name;
    for (const std::string& file : files) all += engine::Sha256(TextOf(file));
    return cache / engine::Sha256(all);
}

} // namespace content
