/*
 * Turns a relative path and a TargetDirectory into a real path, then reads, writes, makes, moves
 * or deletes what is there. Methods that take a target go through Resolve, directly or by way of
 * another method. Those that change something first refuse StreamingAssets, then pass the engine's
 * result to Succeeded, which logs a failure and yields the bool for the caller. The class keeps no
 * state; the base folders come from the engine's shared `folders`.
 */
#include "framework/core/utilities/FileUtility.h"

#include "engine/base/Background.h"
#include "engine/base/Files.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Utility {

using namespace engine;

namespace {

// Gives a path whether or not anything exists there, so it serves for new files as well.
Path Resolve(std::string_view relativePath, TargetDirectory target) {
    switch (target) {
    case TargetDirectory::Global: return relativePath;
    case TargetDirectory::DataPath:
    case TargetDirectory::StreamingAssets: {
        // Both targets search the content folders. What isn't found is placed in the first one:
        // with folders A and B and no x.txt, the result is A/x.txt. Without content folders the
        // path stays as it is.
        if (auto found = folders.FindContent(relativePath)) return *found;
        return folders.content.empty() ? Path(relativePath) : folders.content.front() / relativePath;
    }
    case TargetDirectory::PersistentDataPath: return folders.data / relativePath;
    case TargetDirectory::Cache: return folders.cache / relativePath;
    }
    // Every enumerator returns above, so only a number cast to the enum gets here.
    throw std::out_of_range("targetDirectory");
}

bool Succeeded(const FileResult& result, std::string_view action, const Path& path) {
    if (!result) Log::ErrorFormat("Cannot {0} {1}: {2}", action, path.string(), result.Why());
    return bool(result);
}

// Returns false so that a caller can log and refuse in one statement.
bool Fail(std::string_view reason) {
    Log::Error(reason);
    return false;
}

constexpr std::string_view readOnly = "You can't modify Streaming Assets in runtime!";
constexpr std::string_view notWritable = "You can't write to Streaming assets in runtime!";

} // namespace

std::string FileUtility::GetGlobalPathToFile(std::string_view relativePath, TargetDirectory target) {
    return Resolve(relativePath, target).string();
}

bool FileUtility::FileExists(std::string_view relativePath, TargetDirectory target) {
    // The overload with an error code doesn't throw; a path that can't be examined counts as no
    // file. A folder gives false as well.
    std::error_code unreadable;
    return std::filesystem::is_regular_file(Resolve(relativePath, target), unreadable);
}

bool FileUtility::DirectoryExists(std::string_view relativePath, TargetDirectory target) {
    std::error_code unreadable;
    return std::filesystem::is_directory(Resolve(relativePath, target), unreadable);
}

std::optional<std::string> FileUtility::ReadTextFile(std::string_view relativePath, TargetDirectory target) {
    return engine::ReadText(Resolve(relativePath, target));
}

std::optional<Bytes> FileUtility::ReadBinaryFile(std::string_view relativePath, TargetDirectory target) {
    return ReadBytes(Resolve(relativePath, target));
}

bool FileUtility::WriteTextFile(std::string_view relativePath, std::string_view text,
                                TargetDirectory target) {
    // Shares the refusal and the logging with the binary version.
    return WriteBinaryFile(relativePath, AsBytes(text), target);
}

bool FileUtility::WriteBinaryFile(std::string_view relativePath, ByteView data, TargetDirectory target) {
    if (target == TargetDirectory::StreamingAssets) return Fail(notWritable);
    Path path = Resolve(relativePath, target);
    return Succeeded(WriteBytes(path, data), "write", path);
}

engine::Answer<bool> FileUtility::WriteTextFileAsync(std::string_view relativePath, std::string text,
                                                     TargetDirectory target) {
    // The work may run after this call has returned, so the path is copied out of its view and the
    // text is moved into the task. Capturing the view itself could leave it dangling.
    return InBackground([path = std::string(relativePath), text = std::move(text), target] {
        return WriteTextFile(path, text, target);
    });
}

engine::Answer<bool> FileUtility::WriteBinaryFileAsync(std::string_view relativePath, Bytes data,
                                                       TargetDirectory target) {
    // Owns path and data for the same reason as the text version.
    return InBackground([path = std::string(relativePath), data = std::move(data), target] {
        return WriteBinaryFile(path, data, target);
    });
}

bool FileUtility::CreateDirectory(std::string_view relativePath, TargetDirectory target) {
    if (target == TargetDirectory::StreamingAssets) return Fail(readOnly);
    Path path = Resolve(relativePath, target);
    return Succeeded(MakeFolder(path), "make the folder", path);
}

bool FileUtility::DeleteFile(std::string_view relativePath, TargetDirectory target) {
    if (target == TargetDirectory::StreamingAssets) return Fail(readOnly);
    Path path = Resolve(relativePath, target);
    // Delete takes folders too, as DeleteDirectory uses it with all their contents. This check
    // keeps a wrong path from removing a whole tree.
    if (DirectoryExists(relativePath, target)) return Fail("Not a file: " + path.string());
    return Succeeded(Delete(path), "delete", path);
}

bool FileUtility::DeleteDirectory(std::string_view relativePath, TargetDirectory target) {
    if (target == TargetDirectory::StreamingAssets) return Fail(readOnly);
    Path path = Resolve(relativePath, target);
    // The reverse check. A path where nothing exists passes it, and the result of Delete decides.
    if (FileExists(relativePath, target)) return Fail("Not a folder: " + path.string());
    return Succeeded(Delete(path), "delete", path);
}

bool FileUtility::MoveFile(std::string_view oldPath, std::string_view newPath, TargetDirectory target) {
    if (target == TargetDirectory::StreamingAssets) return Fail(readOnly);
    Path from = Resolve(oldPath, target), to = Resolve(newPath, target);
    // Nothing is overwritten: a file or folder at the new path stops the move. Both paths lie
    // under the same target.
    if (Exists(to)) return Fail("Cannot move file to the occupied path.");
    // The new parent folder has to exist before the move. If the move then fails, a folder made
    // here stays.
    if (!Succeeded(MakeFolder(to.parent_path()), "make the folder", to.parent_path())) return false;
    return Succeeded(engine::Move(from, to), "move", from);
}

std::string FileUtility::CombinePath(std::initializer_list<std::string_view> parts) {
    std::string path;
    for (std::string_view part : parts) {
        // Adds a slash only where one is missing at the end: "a/", "b", "c" give "a/b/c", and
        // empty parts in front add nothing. A slash at the start of a part isn't removed, so "a",
        // "/b" give "a//b".
        if (!path.empty() && !path.ends_with('/')) path += '/';
        path += part;
    }
    return path;
}

std::string FileUtility::FixPathFileProtocol(std::string_view path) {
    return std::string(path.find("://") == path.npos ? FileProtocol : "").append(path);
}

} // namespace Nembrio::Utility
