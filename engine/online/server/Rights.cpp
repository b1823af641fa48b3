/*
 * Loads the rights file into bit masks and rules, and answers from them who may send what. A
 * caller looks up a rule or a mask for a message, and Allows compares the mask with all that the
 * sender is in that room. Accepts checks the kinds of a message's values, and NumberIn fetches a
 * number, such as a view or an actor, from the place that a rule names. The lookups change nothing
 * after loading.
 */
#include "engine/online/server/Rights.h"

#include "engine/base/JsonValue.h"

#include <algorithm>
#include <ranges>

namespace engine::online {

namespace {

// Each in the order of its enumeration.
constexpr std::array KindNames{"none",       "bool",  "byte", "int",   "float", "text",  "vector2", "vector3",
                               "quaternion", "bytes", "ints", "texts", "list",  "table", "custom"};
// The position gives the bit in Who: "controller" is at index 2, and 1 << 2 is Controller, 4. A
// new name needs the same place in both.
constexpr std::array WhoNames{"anyone",
                              "master",
                              "controller",
                              "namedActor",
                              "anyoneWithoutView",
                              "anyoneForSceneView",
                              "masterForSceneView"};
// Here the position is itself the index into operations, not a bit.
constexpr std::array OperationNames{"open",           "visible",  "setMaster", "roomProperty", "ownProperty",
                                    "othersProperty", "transfer", "destroy",   "snapshot"};

std::size_t IndexOfName(std::span<const char* const> names, std::string_view name) {
    auto found = std::ranges::find(names, name);
    // A misspelt word stops the loading, instead of quietly leaving a right out.
    if (found == names.end()) throw std::runtime_error("unknown word \"" + std::string(name) + '"');
    return found - names.begin();
}

// Of a text like "master|controller".
unsigned BitsOfNames(std::span<const char* const> names, const std::string& text) {
    // For WhoNames, "master|controller" gives 2 | 4 = 6. An empty text leaves 0, which is Nobody.
    unsigned bits = 0;
    for (auto name : std::views::split(text, '|'))
        bits |= 1u << IndexOfName(names, std::string_view(name.begin(), name.end()));
    return bits;
}

Rights::Place ReadPlace(const JsonValue& place) {
    return {std::size_t(place[0].Integer()), std::size_t(place[1].Integer())};
}

Rights::Rule ReadRule(const JsonValue& entry) {
    Rights::Rule rule;
    rule.who = BitsOfNames(WhoNames, entry["who"].Text());
    for (const JsonValue& kinds : entry["values"].Items())
        rule.kinds.push_back(BitsOfNames(KindNames, kinds.Text()));
    rule.view = ReadPlace(entry["view"]);
    rule.actor = ReadPlace(entry["actor"]);
    rule.isLimited = entry["limited"].Bool();
    rule.announcesView = entry["announcesView"].Bool();
    rule.grantsView = entry["grantsView"].Bool();
    rule.answer = entry["answer"].Text();
    rule.hasId = entry.Has("id");
    return rule;
}

} // namespace

Rights Rights::Load(const Path& chosen) try {
    // Content that is not found becomes an empty path, so that it fails below like any file that
    // can't be read.
    Path file = chosen.empty() ? folders.FindContent("Online/rights.json").value_or("") : chosen;
    std::optional<std::string> text = ReadText(file);
    if (!text) throw std::runtime_error("the file cannot be read");
    JsonValue root = JsonValue::Read(*text);
    Rights rights;
    for (const auto& [name, who] : root["operations"].Members())
        rights.operations[IndexOfName(OperationNames, name)] = BitsOfNames(WhoNames, who.Text());
    for (const JsonValue& entry : root["roomProperties"].Items())
        rights.roomProperties.push_back({entry["suffix"].Text(), ReadRule(entry)});
    for (const auto& [key, entry] : root["othersProperties"].Members())
        rights.othersProperties[key] = ReadRule(entry);
    for (const auto& [name, entries] : root["calls"].Members()) {
        // An object is one rule for the call whatever its first value is; entries of a list are
        // kept by their message id.
        if (entries.Kind() == JsonKind::Object) rights.calls[{name, std::nullopt}] = ReadRule(entries);
        for (const JsonValue& entry : entries.Items())
            rights.calls[{name, std::int32_t(entry["id"].Integer())}] = ReadRule(entry);
    }
    for (const auto& [name, rule] : rights.calls)
        if (!rule.answer.empty()) rights.answers.insert(rule.answer);
    for (const JsonValue& entry : root["events"].Items())
        rights.events[std::uint8_t(entry["code"].Integer())] = ReadRule(entry);
    return rights;
} catch (const std::exception& error) {
    // Errors from anywhere in loading pass through here to gain the name of the file.
    throw std::runtime_error((chosen.empty() ? "Online/rights.json" : chosen.string()) + ": " + error.what());
}

// A rule without an id goes first. Otherwise an int as the first value picks the rule: for a call
// listed with ids 1 and 2, a first value of 2 finds the second, and 3 finds none.
const Rights::Rule* Rights::ForCall(const std::string& name, const Value& first) const {
    auto found = calls.find({name, std::nullopt});
    if (const int* id = first.As<int>(); id && found == calls.end()) found = calls.find({name, *id});
    return found == calls.end() ? nullptr : &found->second;
}

const Rights::Rule* Rights::ForEvent(std::uint8_t code) const {
    auto found = events.find(code);
    return found == events.end() ? nullptr : &found->second;
}

// Rules only add to the general right. Each one whose suffix and kinds fit contributes its bits,
// so their order doesn't matter.
unsigned Rights::WhoMayWriteRoom(std::string_view key, const Value& value) const {
    unsigned who = WhoMay(Operation::RoomProperty);
    for (const auto& [suffix, rule] : roomProperties)
        if (key.ends_with(suffix) && rule.Accepts({&value, 1})) who |= rule.who;
    return who;
}

// Unlike room properties, these are found by their whole key. A listed rule widens the general
// right and never narrows it.
unsigned Rights::WhoMayWriteOthers(std::string_view key, const Value& value) const {
    auto rule = othersProperties.find(key);
    bool isListed = rule != othersProperties.end() && rule->second.Accepts({&value, 1});
    return WhoMay(Operation::OthersProperty) | (isListed ? rule->second.who : unsigned(Nobody));
}

// Gathers all that the sender is as bits; one in common with who is enough, and Nobody never
// passes. Without a view or a named actor, the bits that depend on them stay unset.
bool Rights::Allows(unsigned who, const Room& room, Actor sender, std::optional<ViewId> view,
                    std::optional<Actor> named) {
    unsigned is = Anyone;
    if (sender == room.master) is |= Master;
    if (named == sender) is |= NamedActor;
    if (view && room.ControllerOf(*view) == sender) is |= Controller;
    if (view && *view < 0) is |= AnyoneWithoutView;
    // This relies on the Master bit set above. With a mask of Controller | MasterForSceneView, a
    // master passes for a scene view that another player controls, but not for another player's
    // own view.
    if (view && IsSceneView(*view)) is |= AnyoneForSceneView | (is & Master ? MasterForSceneView : 0u);
    return who & is;
}

// Runs over the longer of the two lists; a place missing from either counts as none. For kinds
// "int" and "text|none", the values (7) and (7, "a") pass, but (7, "a", 3) fails at the third.
bool Rights::Rule::Accepts(std::span<const Value> values) const {
    constexpr unsigned OnlyNone = 1u << unsigned(ValueKind::None);
    for (std::size_t i = 0; i < std::max(values.size(), kinds.size()); ++i) {
        unsigned kind = i < values.size() ? 1u << unsigned(values[i].Kind()) : OnlyNone;
        if (!(kind & (i < kinds.size() ? kinds[i] : OnlyNone))) return false;
    }
    return true;
}

std::optional<std::int32_t> Rights::Place::NumberIn(std::span<const Value> values) const {
    if (value >= values.size()) return {};
    const Value& holder = values[value];
    // A plain int is taken whole, and part is ignored.
    if (const int* number = holder.As<int>()) return *number;
    if (const auto* numbers = holder.As<Value::Ints>(); numbers && part < numbers->size())
        return (*numbers)[part];
    // The bound keeps the conversion within 32 bits, and NaN fails it as well. The fraction is cut
    // off: 3.9 gives 3.
    if (const auto* vector = holder.As<Vector2>(); vector && std::abs((*vector)[int(part)]) < 2e9f)
        return std::int32_t((*vector)[int(part)]);
    return {};
}

} // namespace engine::online
