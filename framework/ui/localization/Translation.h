#pragma once

#include <string>
#include <vector>

namespace Nembrio::Localization {

// Puts the values into the places {0}, {1} ... in one pass. Throws engine::FormatError.
std::string FillIn(std::string_view pattern, const std::vector<std::string>& values);

// The text of a key in the active language, or a raw text; filled in when there are parameters. Without the
// service a key stands for its text. Throws engine::FormatError.
std::string Translate(std::string_view text, bool isKey, const std::vector<std::string>& parameters = {});

} // namespace Nembrio::Localization
