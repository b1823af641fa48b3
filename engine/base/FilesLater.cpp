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

Answer<FileResult> AppendLater(Path file, std::string text) {
    return InBackground([file = std::move(file), text = std::move(text)] { return Append(file, text); });
}

Answer<std::vector<std::string>> ListLater(Path folder) {
    return InBackground([folder = std::move(folder)] { return List(folder); });
}

Answer<FileResult> MoveLater(Path from, Path to) {
    return InBackground([from = std::move(from), to = std::move(to)] { return Move(from, to); });
}

Answer<FileResult> DeleteLater(Path path) {
    return InBackground([path = std::move(path)] { return Delete(path); });
}

} // namespace engine
