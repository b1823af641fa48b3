#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Files.h"

namespace engine {

// The functions of Files.h, done by a pool thread. The answers hold what the function itself would return.
Answer<std::optional<std::string>> ReadTextLater(Path file);
Answer<std::optional<Bytes>> ReadBytesLater(Path file);
Answer<FileResult> WriteTextLater(Path file, std::string text);
Answer<FileResult> WriteBytesLater(Path file, Bytes bytes);

} // namespace engine
