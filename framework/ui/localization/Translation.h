#pragma once

#include <string>
#include <vector>

namespace Nembrio::Localization {

// Puts the values into the places {0}, {1} ... in one pass. Throws engine::FormatError.
std::string FillIn(std::string_view pattern, const std::vector<std::string>& values);

// The text of a key in the active language, or a raw text; filled in when there are parameters. Without the
// service a key stands for its text. Throws engine::FormatError.
std::string Translate(std::string_view text, bool isKey, const std::vector<std::string>& parameters = {});

// "Time: 3:20" and "Speed limit, red light", as the active language writes them.
std::string Labelled(const std::string& label, const std::string& value);
std::string Listed(const std::vector<std::string>& texts);

} // namespace Nembrio::Localization
