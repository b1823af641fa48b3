#pragma once

#include "engine/base/Bytes.h"

#include <filesystem>
#include <optional>
#include <system_error>

namespace engine {

using Path = std::filesystem::path;

// Whether something was done with a file, and if not, why.
struct FileResult {
    std::error_code error;

    explicit operator bool() const { return !error; }
    bool DiskFull() const;
    std::string Why() const { return error.message(); }
};

// The whole file, or none when it cannot be read. Text is UTF-8; a byte-order mark is dropped.
std::optional<std::string> ReadText(const Path& file);
std::optional<Bytes> ReadBytes(const Path& file);

// Replaces the file whole or not at all, also when the power fails. Missing folders are made.
FileResult WriteText(const Path& file, std::string_view text);
FileResult WriteBytes(const Path& file, ByteView bytes);
FileResult Append(const Path& file, std::string_view text);

bool Exists(const Path& path);
// In bytes; none when there is no such file.
std::optional<std::uint64_t> Length(const Path& file);
// Names of the files and folders in a folder, sorted by bytes; empty when there is no such folder.
std::vector<std::string> List(const Path& folder);
FileResult MakeFolder(const Path& folder);
// Moves a file or folder, replacing a file of the new name.
FileResult Move(const Path& from, const Path& to);
// Deletes a file, or a folder with all in it. What is missing already counts as deleted.
FileResult Delete(const Path& path);

// The path of a name that came from outside; none when it would leave the folder or name the folder itself.
std::optional<Path> Inside(const Path& folder, std::string_view name);

// The folders the program works in. `main` or a test sets them before anything else runs.
struct Folders {
    std::vector<Path> content; // read only; an earlier one hides files of the same name in a later one
    Path data;                 // what must last: saves, preferences
    Path cache;                // what can be fetched or made again

    // A file or folder by its path below the content folders, or none.
    std::optional<Path> FindContent(std::string_view name) const;
    // The names in a folder, from all content folders together, sorted, each once.
    std::vector<std::string> ListContent(std::string_view folder) const;
};
inline Folders folders;

} // namespace engine
