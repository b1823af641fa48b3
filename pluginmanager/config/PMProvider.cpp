/*
 * Translates between the text of the provider file and a list of PMProvider records. Reading
 * checks the header, splits each further line into Fields and lets ReadRecord take them one by
 * one; writing goes through WriteRecord and AppendList. Both directions share the name tables and
 * depend on the same order of fields, so a change to one needs the same change in the other. A
 * faulty line costs only its own record, a wrong header the whole list.
 */
#include "pluginmanager/config/PMProvider.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "pluginmanager/common/Surroundings.h"

namespace PM {

using namespace engine;

namespace {

constexpr std::string_view header = "PROVIDERS 1";

// By their numbers; a name that is missing is no value.
constexpr std::string_view priorityNames[] = {"on_start", "on_idle", "on_demand", "never"};
// The place in the table is the enum's number. The types begin at 1, so an empty name fills place
// 0, and ReadNamed refuses "0" and an empty field here.
constexpr std::string_view typeNames[] = {"", "utility", "ad", "mix"};

// By name or number.
template <class E>
std::optional<E> ReadNamed(std::span<const std::string_view> names, const std::string& text) {
    for (std::size_t i = 0; i < names.size(); ++i) {
        if (!names[i].empty() && (text == names[i] || text == ToText(int(i)))) return E(i);
    }
    return {};
}

// The fields of one line, one after another.
class Fields {
public:
    explicit Fields(std::string_view line) : fields(Split(line, ",")) {}

    int Left() const { return int(fields.size()) - next; }
    std::string Next() { return Left() > 0 ? fields[std::size_t(next++)] : ""; }
    bool NextFlag() { return Next() == "1"; }
    // None when there are fewer than the field before them says.
    std::optional<Texts> NextList() {
        // From "2,a,b,1" the list is a and b, and next then stands at the 1. A count that is
        // negative or no number gives an empty list.
        int count = std::max(0, ParseInt(Next()).value_or(0));
        if (count > Left()) return {};
        auto first = fields.begin() + next;
        next += count;
        return Texts(first, first + count);
    }

private:
    std::vector<std::string> fields;
    int next = 0;
};

std::optional<PMProvider> ReadRecord(Fields fields) {
    PMProvider record;
    record.tag = fields.Next();
    record.providerName = fields.Next();
    record.className = fields.Next();
    auto priority = ReadNamed<PMProviderPriority>(priorityNames, fields.Next());
    auto type = ReadNamed<PMProviderType>(typeNames, fields.Next());
    std::optional<Texts> keys = fields.NextList();
    std::optional<Texts> alternatives = keys ? fields.NextList() : std::nullopt;
    // When the keys fail, the alternatives are not read and stay none, so this check covers both
    // lists.
    if (!priority || !type || !alternatives) return {};
    record.priority = *priority;
    record.type = *type;
    record.keys = *keys;
    record.alternativeTag = *alternatives;
    // Keep the file's order here: each call moves on by one field, and idfa comes before
    // analytics, unlike in the struct. "1,0,0,1,0,0" switches on mediation and the privacy
    // consent.
    record.useInMediation = fields.NextFlag();
    record.idfaConsent = fields.NextFlag();
    record.analyticsConsent = fields.NextFlag();
    record.privacyConsent = fields.NextFlag();
    record.profilingConsent = fields.NextFlag();
    record.ageConsent = fields.NextFlag();
    return record;
}

void AppendList(Texts& fields, const Texts& list) {
    fields.push_back(ToText(int(list.size())));
    fields.insert(fields.end(), list.begin(), list.end());
}

std::string WriteRecord(const PMProvider& record) {
    // Nothing is quoted or escaped, so no field may contain a comma or a line break.
    Texts fields{record.tag, record.providerName, record.className,
                 std::string(priorityNames[std::size_t(record.priority)]),
                 std::string(typeNames[std::size_t(record.type)])};
    AppendList(fields, record.keys);
    AppendList(fields, record.alternativeTag);
    for (bool flag : {record.useInMediation, record.idfaConsent, record.analyticsConsent,
                      record.privacyConsent, record.profilingConsent, record.ageConsent})
        fields.push_back(flag ? "1" : "0");
    return Join(fields, ",");
}

} // namespace

std::string PMSerializer::SerializePMProviderList(const std::vector<PMProvider>& providers) {
    std::string text = std::string(header) + "\n";
    for (const PMProvider& provider : providers) text += WriteRecord(provider) + "\n";
    return text;
}

std::vector<PMProvider> PMSerializer::DeserializePMProviderList(std::string_view text) {
    std::vector<std::string> lines = Split(text, "\n");
    if (Trim(lines.front()) != header) {
        LogWarning("A list of partners does not begin with " + std::string(header));
        return {};
    }
    std::vector<PMProvider> providers;
    for (std::size_t i = 1; i < lines.size(); ++i) {
        Fields fields(lines[i]);
        // A line needs at least six fields, up to the number of keys; what is missing behind them
        // reads as no further tags and as flags that are off.
        if (fields.Left() <= 5) continue; // the empty line at the end, for one
        if (std::optional<PMProvider> record = ReadRecord(std::move(fields)))
            providers.push_back(std::move(*record));
        else
            LogWarning("Line " + ToText(int(i + 1)) + " of the list of partners is left out: " + lines[i]);
    }
    return providers;
}

std::string PMSerializer::ProvidersDataFile() {
    return Surroundings::isInEditor ? "PluginManager/common/pm_editor_providers_data.csv"
                                    : "PluginManager/common/pm_android_providers_data.csv";
}

} // namespace PM
