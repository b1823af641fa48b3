/*
 * Parses the query of a random join into conditions and tests rooms against them. Parse drives a
 * Parser that eats the text from the front and never steps back, so the first mistake refuses the
 * whole query. Matches then wants each condition to hold.
 */
#include "engine/online/server/LobbyFilter.h"

#include "engine/online/wire/Protocol.h"

#include <algorithm>
#include <charconv>

namespace engine::online {

// The Take methods remove text only when it fits, apart from blanks before it. A Read that fails
// may have removed part of a condition, so parsing can't go on after it.
class LobbyFilter::Parser {
public:
    explicit Parser(std::string_view text) : rest(text) {}

    bool AtEnd() {
        SkipBlanks();
        return rest.empty();
    }

    // Compares the whole next word, with its case: neither ANDY nor and passes for AND.
    bool TakeWord(std::string_view word) {
        if (NextWord() != word) return false;
        rest.remove_prefix(word.size());
        return true;
    }

    bool ReadCondition(Condition& condition) {
        condition.key = NextWord();
        if (condition.key.empty()) return false;
        rest.remove_prefix(condition.key.size());
        Values& choices = condition.choices;
        if (TakeSign('=')) return ReadChoice(choices);
        condition.isRange = TakeWord("BETWEEN");
        // The two ends land in choices[0] and choices[1], where Accepts expects them.
        if (condition.isRange) return ReadInt(choices) && TakeWord("AND") && ReadInt(choices);
        if (!TakeWord("IN") || !TakeSign('(')) return false;
        do {
            if (!ReadChoice(choices)) return false;
        } while (TakeSign(','));
        return TakeSign(')');
    }

private:
    void SkipBlanks() {
        while (rest.starts_with(' ')) rest.remove_prefix(1);
    }

    std::string_view NextWord() {
        SkipBlanks();
        // The character is taken as unsigned because isalnum is undefined for negative values. At
        // a sign or a quote the word is empty, which ReadCondition refuses as a key.
        auto end = std::ranges::find_if(rest, [](unsigned char c) { return !std::isalnum(c) && c != '_'; });
        return {rest.begin(), end};
    }

    bool TakeSign(char sign) {
        SkipBlanks();
        if (!rest.starts_with(sign)) return false;
        rest.remove_prefix(1);
        return true;
    }

    bool ReadChoice(Values& choices) { return TakeSign('\'') ? ReadRestOfText(choices) : ReadInt(choices); }

    // The number is added even on failure, but then the false answer discards the filter. Numbers
    // beyond 32 bits fail too.
    bool ReadInt(Values& choices) {
        SkipBlanks();
        std::int32_t number = 0;
        auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
        rest.remove_prefix(end - rest.data());
        choices.push_back(number);
        return error == std::errc();
    }

    // The opening quote is already gone. A doubled quote stands for one in the text: from it''s'
    // come "it", a quote and "s", and the last quote ends it. Without an end it fails.
    bool ReadRestOfText(Values& choices) {
        std::string text;
        for (;;) {
            std::size_t quote = rest.find('\'');
            if (quote == rest.npos) return false;
            text += rest.substr(0, quote);
            rest.remove_prefix(quote + 1);
            if (!rest.starts_with('\'')) break;
            text += '\'';
            rest.remove_prefix(1);
        }
        choices.push_back(std::move(text));
        return true;
    }

    std::string_view rest;
};

std::optional<LobbyFilter> LobbyFilter::Parse(std::string_view query) {
    if (query.size() > limits::Filter) return {};
    LobbyFilter filter;
    std::size_t choices = 0;
    Parser parser(query);
    // A query that is empty or blank leaves no conditions, and such a filter matches any room.
    while (!parser.AtEnd()) {
        if (!filter.conditions.empty() && !parser.TakeWord("AND")) return {};
        if (!parser.ReadCondition(filter.conditions.emplace_back())) return {};
        // Choices are summed over all conditions, and a range counts as two.
        choices += filter.conditions.back().choices.size();
        if (filter.conditions.size() > limits::FilterConditions || choices > limits::FilterChoices) return {};
    }
    return filter;
}

bool LobbyFilter::Matches(const Properties& properties, const std::vector<std::string>& keys) const {
    return std::ranges::all_of(conditions, [&](const Condition& condition) {
        auto found = properties.find(condition.key);
        return found != properties.end() && condition.Accepts(found->second) &&
               std::ranges::find(keys, condition.key) != keys.end();
    });
}

bool LobbyFilter::Condition::Accepts(const Value& value) const {
    if (!isRange) return std::ranges::find(choices, value) != choices.end();
    const int* number = value.As<int>();
    // Both ends belong to the range: BETWEEN 1 AND 5 accepts 5, while BETWEEN 5 AND 1 accepts
    // nothing.
    return number && *number >= choices[0].Or(0) && *number <= choices[1].Or(0);
}

} // namespace engine::online
