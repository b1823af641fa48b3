#include "engine/device/Preferences.h"

#include "engine/base/Background.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"
#include "engine/scene/Application.h"

namespace engine {

void Preferences::Open(const Path& file) {
    target = std::make_shared<Target>();
    target->file = file;
    values.clear();
    change = 0;
    flushAtPause = application.paused.Add([this](bool isPaused) {
        if (isPaused) Flush();
    });
    std::optional<std::string> text = ReadText(file);
    if (!text) return;
    try {
        for (const auto& [name, value] : JsonValue::Read(*text).Members()) {
            if (value.Kind() == JsonKind::Integer) values[name] = static_cast<std::int32_t>(value.Integer());
            if (value.Kind() == JsonKind::Number) values[name] = static_cast<float>(value.Number());
            if (value.Kind() == JsonKind::Text) values[name] = value.Text();
        }
    } catch (const JsonError& error) {
        LogError("The preferences in " + file.string() + " are broken: " + error.what());
        Move(file, file.string() + ".broken");
    }
}

std::int32_t Preferences::GetInt(std::string_view name, std::int32_t otherwise) const {
    auto found = values.find(name);
    const auto* value = found == values.end() ? nullptr : std::get_if<std::int32_t>(&found->second);
    return value ? *value : otherwise;
}

float Preferences::GetFloat(std::string_view name, float otherwise) const {
    auto found = values.find(name);
    const auto* value = found == values.end() ? nullptr : std::get_if<float>(&found->second);
    return value ? *value : otherwise;
}

std::string Preferences::GetText(std::string_view name, std::string_view otherwise) const {
    auto found = values.find(name);
    const auto* value = found == values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return value ? *value : std::string(otherwise);
}

void Preferences::Set(std::string_view name, Value value) {
    auto found = values.find(name);
    if (found == values.end())
        values.emplace(name, std::move(value));
    else if (found->second != value)
        found->second = std::move(value);
    else
        return;
    ++change;
}

void Preferences::Delete(std::string_view name) {
    auto found = values.find(name);
    if (found == values.end()) return;
    values.erase(found);
    ++change;
}

void Preferences::DeleteAll() {
    if (values.empty()) return;
    values.clear();
    ++change;
}

Answer<bool> Preferences::Flush() {
    if (!nextFlush) {
        nextFlush.emplace();
        Post([this] { StartWriting(); });
    }
    return *nextFlush;
}

void Preferences::StartWriting() {
    if (!nextFlush) return; // FlushNow was quicker
    RunOnPool([target = target, values = values, change = change, answer = *nextFlush] {
        answer.Give(Write(*target, values, change));
    });
    nextFlush.reset();
}

bool Preferences::FlushNow() {
    bool stored = Write(*target, values, change);
    if (nextFlush) nextFlush->Give(stored);
    nextFlush.reset();
    return stored;
}

// Writers take turns, and an older state never replaces a newer one.
bool Preferences::Write(Target& target, const Values& values, std::uint64_t change) {
    std::lock_guard turn(target.lock);
    if (change <= target.stored) return true;
    std::vector<JsonValue::Member> members;
    members.reserve(values.size());
    for (const auto& [name, value] : values)
        members.emplace_back(name, std::visit([](const auto& held) { return JsonValue(held); }, value));
    FileResult result = WriteText(target.file, JsonValue::Object(std::move(members)).Write());
    if (result)
        target.stored = change;
    else
        LogError("The preferences could not be stored: " + result.Why());
    return static_cast<bool>(result);
}

} // namespace engine
