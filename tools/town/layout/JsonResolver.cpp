/*
 * Copies a JSON value, putting what the town says in the place of texts that are references.
 * Resolve goes down through objects and lists and hands each such text to town::Resolve, whose
 * result ToJson turns back into JSON. The town is built at the first reference and kept for later
 * calls.
 */
#include "tools/town/layout/JsonResolver.h"

#include "engine/base/Number.h"
#include "engine/base/Quaternion.h"
#include "tools/town/layout/Reference.h"

namespace town {

using namespace engine;

namespace {

struct ToJson {
    JsonValue operator()(float number) const { return JsonValue::FromWritten(Written(number)); }
    JsonValue operator()(const Vector2& pair) const {
        return JsonValue::Object({{"x", (*this)(pair.x)}, {"y", (*this)(pair.y)}});
    }
    JsonValue operator()(const Vector3& point) const {
        JsonValue object = (*this)(point.XY());
        object.Set("z", (*this)(point.z));
        return object;
    }
    JsonValue operator()(const Heading& heading) const {
        Quaternion rotation = Quaternion::Euler(0, heading.yaw, 0);
        // Written rounds to three decimals, which is too coarse for a rotation.
        auto exact = [](float number) { return JsonValue::FromWritten(ToText(number)); };
        return JsonValue::Object({{"x", 0}, {"y", exact(rotation.y)}, {"z", 0}, {"w", exact(rotation.w)}});
    }
    JsonValue operator()(const std::string& text) const { return text; }
    JsonValue operator()(const std::vector<std::string>& texts) const {
        return JsonValue::List({texts.begin(), texts.end()});
    }
};

Origin FirstMention(const std::string& reference, const Path& file) {
    std::string text = ReadText(file).value_or("");
    text.resize(std::min(text.size(), text.find('"' + reference + '"')));
    return {file.string(), 1 + int(std::ranges::count(text, '\n')), reference};
}

} // namespace

JsonResolver::JsonResolver(Path plan) : plan(std::move(plan)) {}

// Defined here because the header knows Town by name only, and unique_ptr needs the whole type to
// delete it.
JsonResolver::~JsonResolver() = default;

JsonValue JsonResolver::Resolve(const JsonValue& value, const Path& file) {
    if (value.Kind() == JsonKind::Text && IsReference(value.Text())) {
        if (!town) town = std::make_unique<Town>(plan);
        return std::visit(ToJson(), town::Resolve(*town, value.Text(), FirstMention(value.Text(), file)));
    }
    if (value.Kind() == JsonKind::Object) {
        std::vector<JsonValue::Member> members;
        for (const auto& [name, member] : value.Members()) members.emplace_back(name, Resolve(member, file));
        return JsonValue::Object(std::move(members));
    }
    if (value.Kind() != JsonKind::List) return value;
    JsonValue list = JsonValue::List();
    for (const JsonValue& item : value.Items()) {
        JsonValue resolved = Resolve(item, file);
        // Only a reference is spliced; a list written out in the file stays a list within the
        // list.
        bool isSpliced = item.Kind() == JsonKind::Text && resolved.Kind() == JsonKind::List;
        for (const JsonValue& part : isSpliced ? resolved.Items() : std::vector{resolved}) list.Add(part);
    }
    return list;
}

} // namespace town
