#pragma once

#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"

#include <algorithm>
#include <fnmatch.h>
#include <gtest/gtest.h>
#include <sstream>

namespace Lotmark::Analytics {

// Reads analytics.jsonl as it grows.
class EventFile {
public:
    using Lines = std::vector<std::string>;

    static engine::Path Path() { return engine::folders.data / "analytics.jsonl"; }

    // The events of these names that have come since the last call, each as "name key=value key=value".
    Lines Take(const Lines& names) {
        std::string all = engine::ReadText(Path()).value_or("");
        std::istringstream news(all.substr(std::exchange(taken, all.size())));
        Lines found;
        for (std::string line; std::getline(news, line);) {
            const engine::JsonValue event = engine::JsonValue::Read(line);
            if (!std::ranges::count(names, event["event"].Text())) continue;
            found.push_back(event["event"].Text());
            for (const auto& [key, value] : event["values"].Members())
                found.back() += " " + key + "=" + (value.IsNone() ? "null" : value.Text());
            last = event["values"];
        }
        return found;
    }

    engine::JsonValue last; // the values of the last one that was taken

private:
    std::size_t taken = 0;
};

// Line by line; in a pattern * stands for any text.
inline testing::AssertionResult Fit(const EventFile::Lines& lines, const EventFile::Lines& patterns) {
    auto fits = [](const std::string& line, const std::string& pattern) {
        return fnmatch(pattern.c_str(), line.c_str(), 0) == 0;
    };
    if (std::ranges::equal(lines, patterns, fits)) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "there came " << testing::PrintToString(lines);
}

} // namespace Lotmark::Analytics
