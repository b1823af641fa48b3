#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Bytes.h"

#include <initializer_list>
#include <optional>
#include <string>

namespace Nembrio::Utility {

// Where a relative path begins.
enum class TargetDirectory : std::int32_t {
    Global = 0, // nowhere: the path is used as it is
    DataPath = 1,
    PersistentDataPath = 2,
    Cache = 3,
    StreamingAssets = 4, // the read-only data of the installation
};

// Files below the folders of the application. Whoever changes something is told whether it worked; failures
// are logged.
class FileUtility {
public:
    static constexpr std::string_view FileProtocol = "file://";

    static std::string GetGlobalPathToFile(std::string_view relativePath, TargetDirectory target);

    static bool FileExists(std::string_view relativePath, TargetDirectory target);
    static bool DirectoryExists(std::string_view relativePath, TargetDirectory target);

    // The whole file, or none when it can't be read.
    static std::optional<std::string> ReadTextFile(std::string_view relativePath, TargetDirectory target);
    static std::optional<engine::Bytes> ReadBinaryFile(std::string_view relativePath, TargetDirectory target);

    // Replace the file whole or not at all. Missing folders are made.
    static bool WriteTextFile(std::string_view relativePath, std::string_view text, TargetDirectory target);
    static bool WriteBinaryFile(std::string_view relativePath, engine::ByteView data, TargetDirectory target);
    static engine::Answer<bool> WriteTextFileAsync(std::string_view relativePath, std::string text,
                                                   TargetDirectory target);
    static engine::Answer<bool> WriteBinaryFileAsync(std::string_view relativePath, engine::Bytes data,
                                                     TargetDirectory target);

    static bool CreateDirectory(std::string_view relativePath, TargetDirectory target);
    static bool DeleteFile(std::string_view relativePath, TargetDirectory target);
    static bool DeleteDirectory(std::string_view relativePath, TargetDirectory target); // with all in it
    static bool MoveFile(std::string_view oldPath, std::string_view newPath, TargetDirectory target);

    static std::string CombinePath(std::initializer_list<std::string_view> parts);
    static std::string FixPathFileProtocol(std::string_view path); // "file://" in front unless there is one
};

} // namespace Nembrio::Utility
