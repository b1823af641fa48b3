/*
 * Reads the conventions of languages and countries from ICU and uses them for number and date
 * symbols, letter case and sorting. Find builds the data of a culture once and keeps it in a
 * table; a Culture just points to that data, and one without data falls back to a shared default
 * in Get. Device picks a culture from the environment by way of Find. ICU's date patterns are
 * rewritten into the smaller set of letters used here, with plain patterns where that does not
 * work.
 */
#include "engine/base/Culture.h"

#include <cstdlib>
#include <map>
#include <memory>
#include <mutex>

#include <unicode/brkiter.h>
#include <unicode/bytestream.h>
#include <unicode/casemap.h>
#include <unicode/coll.h>
#include <unicode/dcfmtsym.h>
#include <unicode/decimfmt.h>
#include <unicode/dtfmtsym.h>
#include <unicode/dtptngen.h>
#include <unicode/locid.h>

#include "engine/base/Text.h"

namespace engine {

// Filled by Find before anybody else can see it and unchanged afterwards, except for the collator.
// As constructed, with the root locale and empty names, it serves as the invariant culture.
struct Culture::Data {
    icu::Locale locale = icu::Locale::getRoot();
    std::string identifier;
    std::string language;
    std::string language3;
    std::string country;
    std::string country3;
    std::string englishName;
    NumberSymbols numbers;
    DateSymbols dates;

    // Compare makes the collator on first use; it is const and may run on several threads, hence
    // mutable and the flag.
    mutable std::once_flag collatorMade;
    mutable std::unique_ptr<icu::Collator> collator;
};

namespace {

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string utf8;
    text.toUTF8String(utf8);
    return utf8;
}

// 1.000 or 1000. The format does not tell how many digits its language wants before the first separator.
bool GroupsThousands(icu::DecimalFormat& format) {
    format.setMinimumGroupingDigits(UNUM_MINIMUM_GROUPING_DIGITS_AUTO);
    icu::UnicodeString text;
    // Tried out on a sample: "1,000" has five characters, "1000" four.
    return format.format(1000, text).length() > 4;
}

NumberSymbols ReadNumberSymbols(const icu::Locale& locale) {
    NumberSymbols symbols;
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::NumberFormat> format(icu::NumberFormat::createInstance(locale, error));
    // Not every number format of ICU is a decimal one. Without one the default symbols are
    // returned.
    auto* decimal = dynamic_cast<icu::DecimalFormat*>(format.get());
    if (U_FAILURE(error) || !decimal) return symbols;

    const icu::DecimalFormatSymbols& source = *decimal->getDecimalFormatSymbols();
    symbols.decimalPoint = ToUtf8(source.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
    symbols.groupSeparator = ToUtf8(source.getSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
    if (symbols.groupSeparator == "\u202F")
        symbols.groupSeparator = "\u00A0"; // few fonts have the narrow one
    symbols.minus = ToUtf8(source.getSymbol(icu::DecimalFormatSymbols::kMinusSignSymbol));
    if (decimal->getGroupingSize() > 0) symbols.firstGroup = decimal->getGroupingSize();
    // Digits needed before the first separator: with 2, 1000 stays whole and 10000 is grouped.
    symbols.fewestBefore = GroupsThousands(*decimal) ? 1 : 2;
    int further = decimal->getSecondaryGroupingSize();
    // India writes 12,34,567, a first group of 3 and further groups of 2. ICU reports no second
    // size where all groups are alike.
    symbols.furtherGroup = further > 0 ? further : symbols.firstGroup;
    return symbols;
}

// The library's patterns name more letters than ours and quote words such as "year", which are dropped.
std::string ConvertPattern(const icu::UnicodeString& pattern) {
    std::string source = ToUtf8(pattern);
    std::string result;
    bool quoted = false;
    char32_t last = 0;
    for (char32_t c : CodePoints(source)) {
        if (c == '\'') quoted = !quoted;
        if (quoted || c == '\'') continue;
        // Runs of y and of a day-period letter collapse into one: "y", "yy" and "yyyy" all give
        // "yyyy", and "h:mm a" gives "h:mm tt".
        bool repeated = c == last;
        last = c;
        switch (c) {
        case 'y': result += repeated ? "" : "yyyy"; break;
        case 'a':
        case 'b':
        case 'B': result += repeated ? "" : "tt"; break;
        case 'k': result += 'H'; break;
        case 'K': result += 'h'; break;
        default:
            if (IsWhiteSpace(c)) c = ' ';
            if (c != 0x200E && c != 0x200F) AppendCodePoint(result, c); // marks of writing direction
        }
    }
    // Dropped words leave spaces and points behind: "d.M.y 'r'." becomes "d.M.yyyy ." and is cut
    // to "d.M.yyyy". If nothing else is left, end + 1 wraps to 0 and the result is empty.
    std::size_t end = result.find_last_not_of(" .");
    return result.substr(0, end + 1);
}

// Patterns that spell out their units would not be read back.
std::string PatternOr(const icu::UnicodeString& pattern, std::string_view plain) {
    std::string own = ConvertPattern(pattern);
    bool separated = own.find_first_of("/-.:") != own.npos;
    // Any letter or sign outside this set, such as a Chinese character for the year, selects the
    // plain pattern.
    bool readable = own.find_first_not_of("yMdHhmst/-.: ") == own.npos;
    return separated && readable ? own : std::string(plain);
}

DateSymbols ReadDateSymbols(const icu::Locale& locale) {
    DateSymbols symbols;
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<icu::DateTimePatternGenerator> patterns(
        icu::DateTimePatternGenerator::createInstance(locale, error));
    icu::DateFormatSymbols names(locale, error);
    if (U_FAILURE(error)) return symbols;

    symbols.shortDate = PatternOr(patterns->getBestPattern("yyyyMMdd", error), "yyyy-MM-dd");
    // The j asks ICU for the hours the locale prefers, 12 or 24.
    symbols.longTime = PatternOr(patterns->getBestPattern("jmmss", error), "HH:mm:ss");
    symbols.shortTime = PatternOr(patterns->getBestPattern("jmm", error), "HH:mm");
    int count = 0;
    const icu::UnicodeString* halves = names.getAmPmStrings(count);
    if (count == 2) {
        symbols.am = ToUtf8(halves[0]);
        symbols.pm = ToUtf8(halves[1]);
    }
    // ICU functions do nothing once the error is set, so one test at the end covers the calls
    // above. A failure gives up all symbols instead of mixing two sets.
    return U_FAILURE(error) ? DateSymbols() : symbols;
}

bool IsAscii(std::string_view text) {
    // Bytes from 0x80 up, which make up every other character in UTF-8, are negative as signed
    // char on any platform.
    return std::all_of(text.begin(), text.end(), [](char c) { return static_cast<signed char>(c) >= 0; });
}

// Languages that pair the letters A to Z in another way.
bool HasOwnLetters(const std::string& language) {
    return language == "tr" || language == "az" || language == "lt";
}

std::string ChangeLetters(std::string_view text, char first, char last) {
    std::string result(text);
    for (char& c : result) {
        // The cases of a letter differ in this one bit: 'A' is 0x41 and 'a' is 0x61.
        if (c >= first && c <= last) c = static_cast<char>(c ^ 0x20);
    }
    return result;
}

} // namespace

std::optional<Culture> Culture::Find(std::string_view identifier) {
    if (identifier.empty()) return Invariant();

    // "pl_PL" and "PL-pl" both become "pl-pl" and share one entry.
    std::string name = ChangeLetters(Replace(identifier, "_", "-"), 'A', 'Z');
    static std::mutex mutex;
    // Entries are never removed and each sits in its own allocation, so the pointers inside
    // Culture objects stay valid while the table grows.
    static auto& known = *new std::map<std::string, std::unique_ptr<Data>, std::less<>>();
    // Held until the new entry is in place, so two threads cannot build the same culture twice.
    std::lock_guard lock(mutex);
    if (auto found = known.find(name); found != known.end()) return Culture(found->second.get());

    UErrorCode error = U_ZERO_ERROR;
    icu::Locale locale = icu::Locale::forLanguageTag(name, error);
    // ICU accepts any well-formed tag, even for an invented language; the missing three-letter
    // code gives that away.
    if (U_FAILURE(error) || !*locale.getISO3Language()) return {};
    // Regions written as numbers cover several countries and have no three-letter code, so they
    // are let through.
    bool wide = std::isdigit(static_cast<unsigned char>(*locale.getCountry())); // es-419
    if (*locale.getCountry() && !*locale.getISO3Country() && !wide) return {};

    auto data = std::make_unique<Data>();
    data->locale = locale;
    data->identifier = locale.toLanguageTag<std::string>(error);
    data->language = locale.getLanguage();
    data->language3 = locale.getISO3Language();
    data->country = locale.getCountry();
    data->country3 = locale.getISO3Country();
    icu::UnicodeString englishName;
    data->englishName = ToUtf8(locale.getDisplayName(icu::Locale::getEnglish(), englishName));

    // Used for the symbols alone; case and sorting keep the locale as it was asked for.
    icu::Locale plain = locale; // digits 0 to 9 and the calendar that DateTime counts in
    plain.setKeywordValue("numbers", "latn", error);
    plain.setKeywordValue("calendar", "gregorian", error);
    data->numbers = ReadNumberSymbols(plain);
    data->dates = ReadDateSymbols(plain);
    return Culture(known.emplace(name, std::move(data)).first->second.get());
}

Culture Culture::Device() {
    static const Culture device = [] {
        // The usual order of precedence on POSIX systems. The first variable that is not empty
        // decides, even if its language is unknown. This runs once, so later changes to the
        // environment go unnoticed.
        for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
            const char* value = std::getenv(variable);
            if (!value || !*value) continue;
            std::string_view name = value; // pl_PL.UTF-8@euro
            name = name.substr(0, name.find_first_of(".@"));
            if (name == "C" || name == "POSIX") return Invariant();
            if (auto culture = Find(name)) return *culture;
            // A known language with an unknown country still gives the language.
            return Find(name.substr(0, name.find_first_of("_-"))).value_or(Invariant());
        }
        return Invariant();
    }();
    return device;
}

const Culture::Data& Culture::Get() const {
    static const Data& invariant = *new Data();
    return data ? *data : invariant;
}

const std::string& Culture::Identifier() const {
    return Get().identifier;
}

const std::string& Culture::Language() const {
    return Get().language;
}

const std::string& Culture::Language3() const {
    return Get().language3;
}

const std::string& Culture::Country() const {
    return Get().country;
}

const std::string& Culture::Country3() const {
    return Get().country3;
}

const std::string& Culture::EnglishName() const {
    return Get().englishName;
}

const NumberSymbols& Culture::Numbers() const {
    return Get().numbers;
}

const DateSymbols& Culture::Dates() const {
    return Get().dates;
}

std::string Culture::Upper(std::string_view text) const {
    // ASCII text needs no library except in these languages: Turkish turns "i" into a dotted
    // capital. Through ICU the length may change, as the German sharp s becomes "SS".
    if (IsAscii(text) && !HasOwnLetters(Language())) return ChangeLetters(text, 'a', 'z');
    std::string result;
    icu::StringByteSink<std::string> sink(&result);
    UErrorCode error = U_ZERO_ERROR;
    icu::CaseMap::utf8ToUpper(Get().locale.getName(), 0, text, sink, nullptr, error);
    return result;
}

std::string Culture::Lower(std::string_view text) const {
    if (IsAscii(text) && !HasOwnLetters(Language())) return ChangeLetters(text, 'A', 'Z');
    std::string result;
    icu::StringByteSink<std::string> sink(&result);
    UErrorCode error = U_ZERO_ERROR;
    icu::CaseMap::utf8ToLower(Get().locale.getName(), 0, text, sink, nullptr, error);
    return result;
}

std::string Culture::Title(std::string_view text) const {
    std::string result;
    icu::StringByteSink<std::string> sink(&result);
    UErrorCode error = U_ZERO_ERROR;
    // Without a break iterator ICU finds the words itself. It also lowers the rest of each word:
    // "hELLO wORLD" becomes "Hello World".
    icu::CaseMap::utf8ToTitle(Get().locale.getName(), 0, nullptr, text, sink, nullptr, error);
    return result;
}

int Culture::Compare(std::string_view a, std::string_view b) const {
    const Data& own = Get();
    std::call_once(own.collatorMade, [&] {
        UErrorCode error = U_ZERO_ERROR;
        own.collator.reset(icu::Collator::createInstance(own.locale, error));
    });
    // Without a collator the bytes decide. The two ways return different numbers, so go by the
    // sign alone.
    if (!own.collator) return a.compare(b);
    UErrorCode error = U_ZERO_ERROR;
    return own.collator->compareUTF8(a, b, error);
}

} // namespace engine
