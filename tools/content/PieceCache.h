#pragma once

#include <filesystem>
#include <optional>
#include <set>
#include <string>

namespace content {

// Keeps a made piece of content, for the next work tree that wants the same one. A piece is known by the
// program that made it and by all files it was made from.
class PieceCache {
public:
    using Path = std::filesystem::path;
    using Files = std::set<std::string>;

    // What is made of this source: "model" or "picture".
    PieceCache(const std::string& kind, const Path& source);

    // Copies the piece if there is one, and tells from which files it was made.
    std::optional<Files> Fetch(const Path& result) const;
    void Keep(const Path& result, const Files& files) const;

    // Deletes what was made more than 30 days ago.
    static void Tidy();

private:
    Path PieceOf(const Files& files) const;

    Path root; // the sources, in another place for each work tree
    Path cache;
    std::string name; // of the maker and the source
};

} // namespace content
