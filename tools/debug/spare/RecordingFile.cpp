/*
 * Reads and writes the text of recordings for the templates in the header, both in the same data
 * folder, so that Load finds what Save wrote.
 */
#include "tools/debug/spare/RecordingFile.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utilities/FileUtility.h"

namespace Lotmark::Multiplayer {

using namespace engine;
using Nembrio::Utility::FileUtility;
using Nembrio::Utility::TargetDirectory;

void RecordingFile::Write(std::string_view path, std::string_view text) {
    FileUtility::WriteTextFile(path, text, TargetDirectory::PersistentDataPath);
}

Ref<Nembrio::PropertyTree> RecordingFile::ReadList(std::string_view path) {
    std::optional<std::string> text;
    if (FileUtility::FileExists(path, TargetDirectory::PersistentDataPath))
        text = FileUtility::ReadTextFile(path, TargetDirectory::PersistentDataPath);
    std::string reason = text ? "it holds no list" : "it is missing";
    try {
        // The bracket has to be the very first character, so a JSON object, or a list after a
        // space, is turned away before the parser sees it.
        if (text && text->starts_with('['))
            return Nembrio::Serialization::Json::GetPropertyTreeFromJson(*text);
    } catch (const Nembrio::Serialization::InvalidJsonFormatException& failure) {
        reason = failure.what();
    }
    // Reached for a missing file, a text that is no list and broken JSON alike. Null tells Load to
    // leave the records alone.
    Nembrio::Log::ErrorFormat("The recording '{0}' can't be read: {1}", path, reason);
    return nullptr;
}

} // namespace Lotmark::Multiplayer
