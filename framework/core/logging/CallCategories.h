#pragma once

#include <source_location>
#include <string>
#include <string_view>
#include <vector>

namespace Nembrio::FilteredLogger {

// The names under which filters may catch a message from this place, the widest first: "Nembrio",
// "Nembrio.Data", "Nembrio.Data.DataService", "Nembrio.Data.DataService.Initialize". Lambdas and routines
// count as the method that holds them. A class without a namespace has only its own name.
const std::vector<std::string>& CategoriesOf(const std::source_location& place);

// The same from a signature as the compiler writes it.
std::vector<std::string> CategoriesOfSignature(std::string_view signature);

} // namespace Nembrio::FilteredLogger
