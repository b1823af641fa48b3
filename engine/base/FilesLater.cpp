#include "engine/base/FilesLater.h"

#include "engine/base/Background.h"

namespace engine {

Answer<std::optional<std::string>> ReadTextLater(Path file) {
    return InBackground([file = std::move(file)] { return ReadText(file); });
}

Answer<std::optional<Bytes>> ReadBytesLater(Path file) {
    return InBackground([file = std::move(file)] { return ReadBytes(file); });
}

Answer<FileResult> WriteTextLater(Path file, std::string text) {
    return InBackground([file = std::move(file), text = std::move(text)] { return WriteText(file, text); });
}

Answer<FileResult> WriteBytesLater(Path file, Bytes bytes) {
    return InBackground(
        [file = std::move(file), bytes = std::move(bytes)] { return WriteBytes(file, bytes); });
}

} // namespace engine
