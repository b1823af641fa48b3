/*
 * Reads the text of the list into rows. Lines are split at commas outside quotes into nine columns
 * at most, and ReadRow derives the kind of row from which columns are there. The screen decides
 * which of two pictures a row names. At the end the rows as a whole tell whether the text was a
 * list at all.
 */
#include "pluginmanager/crosspromo/IconsList.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/render/Screen.h"
#include "pluginmanager/common/Numbers.h"

#include <algorithm>
#include <array>

namespace PM {

using namespace engine;

namespace {

// A column counts only with a comma behind it. The last one also holds what no comma follows.
using Columns = std::array<std::optional<std::string>, 9>;

// Takes the last character for the closing quote without looking at it; quotes further inside
// stay.
std::string Unquoted(std::string_view field) {
    if (!field.starts_with('"')) return std::string(field);
    field.remove_prefix(1);
    if (!field.empty()) field.remove_suffix(1);
    return std::string(field);
}

// A quote that is left open stays so in the next line.
Columns SplitRow(std::string_view line, bool& isQuoted) {
    Columns columns;
    std::size_t column = 0, begin = 0;
    for (std::size_t i = 0; i < line.size() && column < columns.size(); ++i) {
        if (line[i] == '"') isQuoted = !isQuoted;
        if (line[i] != ',' || isQuoted) continue;
        columns[column++] = Unquoted(line.substr(begin, i - begin));
        begin = i + 1;
    }
    // Line "x,1,2" gives x and 1 as columns 1 and 2, and 2 as column 9. Without a comma rfind
    // gives npos, which wraps to 0 when 1 is added, so the whole line is taken.
    columns.back() = line.substr(line.rfind(',') + 1);
    return columns;
}

bool IsLargeScreen() {
    constexpr int most = 1500; // pixels
    return std::max(Screen::Width(), Screen::Height()) > most;
}

std::optional<IconsRow> ReadRow(const Columns& columns) {
    auto text = [&](int number) { return columns[std::size_t(number - 1)].value_or(""); };
    auto whole = [&](int number) { return ParseInt(text(number)).value_or(0); };
    auto rating = [&](int number) { return NumberIn(text(number)).value_or(0); };
    auto has = [&](int number) { return columns[std::size_t(number - 1)].has_value(); };
    if (!has(4)) return std::nullopt;
    IconsRow row;
    row.appId = text(1);
    if (text(5) == "b") {
        row.kind = IconsRow::Kind::Banner;
        // Wide screens take column 2, upright and square ones column 3.
        row.picture = text(Screen::Height() < Screen::Width() ? 2 : 3);
        row.priority = whole(4);
        row.rating = rating(6);
        row.link = text(9);
        return row;
    }
    // "id,a,b,2," closes four columns and so is an alternative of version 2; a closed fifth column
    // makes it an icon with a priority.
    row.kind = has(5) ? IconsRow::Kind::Icon : IconsRow::Kind::Alternative;
    row.picture = text(IsLargeScreen() ? 3 : 2);
    row.version = whole(4);
    row.priority = whole(5);
    row.isListed = has(6) && has(7);
    row.title = text(6);
    row.link = text(7);
    row.rating = rating(8);
    return row;
}

} // namespace

std::optional<std::vector<IconsRow>> ReadIconsList(std::string_view text) {
    std::vector<IconsRow> rows;
    bool isQuoted = false;
    for (const std::string& line : Split(text, "\n")) {
        if (line.empty()) continue;
        if (std::optional<IconsRow> row = ReadRow(SplitRow(line, isQuoted))) rows.push_back(*row);
    }
    bool hasGame = std::ranges::any_of(
        rows, [](const IconsRow& row) { return row.kind != IconsRow::Kind::Alternative; });
    std::string_view content = Trim(text);
    // An empty text is a valid list without games. Any other needs at least one icon or banner,
    // and a text that begins with '<' is taken for a web page.
    if (!content.empty() && (!hasGame || content.starts_with('<'))) return std::nullopt;
    return rows;
}

} // namespace PM
