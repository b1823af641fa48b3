/*
 * Keeps named values in memory and stores them as one JSON object with a checksum. Setters raise a
 * change counter, and Write compares it with the counter of the last stored state to skip what the
 * file already holds. Flush gathers the requests of a frame and hands a snapshot to a single
 * writer on the pool, while FlushNow writes on the calling thread. Both meet in Write, whose lock
 * guards the file. The writer touches only the shared Target, never the Preferences object.
 */
#include "engine/device/Preferences.h"

#include "engine/base/Background.h"
#include "engine/base/Hash.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"
#include "engine/scene/Application.h"

namespace engine {

namespace {

constexpr std::string_view ChecksumMark = "\nchecksum "; // begins the last line

Path PreviousOf(const Path& file) {
    return file.string() + ".previous";
}

// None when the checksum is wrong. The files of early versions have none.
std::optional<std::string_view> WithoutChecksum(std::string_view text) {
    std::size_t mark = text.rfind(ChecksumMark);
    if (mark == text.npos) return text;
    std::string_view content = text.substr(0, mark);
    if (text.substr(mark + ChecksumMark.size()) != Md5(content) + "\n") return std::nullopt;
    return content;
}

// The old file lives on under a second name, so there is no moment without a file. Where there is no old one,
// or the disk knows no second names, a copy of the new one serves.
FileResult ReplaceKeepingPrevious(const Path& file, std::string text) {
    // The sum is taken before anything is appended, so it covers the content alone, just as
    // WithoutChecksum computes it.
    text += std::string(ChecksumMark) + Md5(text) + "\n";
    Path kept = file.string() + ".kept";
    // A link left by an interrupted run would make create_hard_link fail.
    Delete(kept);
    std::error_code notLinked;
    std::filesystem::create_hard_link(file, kept, notLinked);
    FileResult result = WriteText(file, text);
    // The link becomes the previous file only after the new one is written. When that write fails,
    // the previous file stays as it was.
    if (result && (notLinked || !Move(kept, PreviousOf(file)))) WriteText(PreviousOf(file), text);
    Delete(kept);
    return result;
}

// An earlier one may hold more than this one, so none is replaced.
bool PutAside(const Path& file) {
    std::string name = file.string() + ".broken";
    for (int i = 2; Exists(name); ++i) name = file.string() + ".broken" + std::to_string(i);
    return static_cast<bool>(Move(file, name));
}

} // namespace

Preferences::Finding Preferences::Open(const Path& file) {
    // A writer still at work holds the old Target and finishes with its old file; it can't touch
    // the new one.
    target = std::make_shared<Target>();
    target->file = file;
    values.clear();
    change = 0;
    flushAtPause = application.paused.Add([this](bool isPaused) {
        if (isPaused) Flush();
    });
    return finding = Read(file);
}

Preferences::Finding Preferences::Read(const Path& file) {
    std::optional<std::string> text = ReadText(file);
    if (text && TakeValues(*text)) return Finding::Intact;
    if (!text && Exists(file)) {
        LogError("The preferences in " + file.string() + " can't be read. Nothing is stored over them.");
        // With an empty path Write refuses, so the file survives. The values still work in memory.
        target->file.clear();
        return Finding::Unreadable;
    }
    if (text) {
        LogError("The preferences in " + file.string() + " are broken");
        // If the damaged file can't be moved away, storing is given up rather than writing over
        // it.
        if (!PutAside(file)) target->file.clear();
    }
    std::optional<std::string> previous = ReadText(PreviousOf(file));
    if (previous && TakeValues(*previous)) {
        // The counter has to rise first: after Open both it and the stored one are 0, and Write
        // would take the state for stored already.
        Write(*target, values, ++change);
        return Finding::Restored;
    }
    if (previous) PutAside(PreviousOf(file));
    return text || previous ? Finding::Lost : Finding::Nothing;
}

bool Preferences::TakeValues(std::string_view text) try {
    std::optional<std::string_view> content = WithoutChecksum(text);
    JsonValue all = content ? JsonValue::Read(*content) : JsonValue();
    if (all.Kind() != JsonKind::Object) return false;
    for (const auto& [name, value] : all.Members()) {
        // Members of other kinds are skipped and so are missing from the next file written.
        if (value.Kind() == JsonKind::Integer) values[name] = static_cast<std::int32_t>(value.Integer());
        if (value.Kind() == JsonKind::Number) values[name] = static_cast<float>(value.Number());
        if (value.Kind() == JsonKind::Text) values[name] = std::make_shared<std::string>(value.Text());
    }
    return true;
} catch (const JsonError&) {
    return false;
}

std::int32_t Preferences::GetInt(std::string_view name, std::int32_t otherwise) const {
    auto found = values.find(name);
    // Null for a missing name as well as for a value of another type; both give the default.
    const auto* value = found == values.end() ? nullptr : std::get_if<std::int32_t>(&found->second);
    return value ? *value : otherwise;
}

float Preferences::GetFloat(std::string_view name, float otherwise) const {
    auto found = values.find(name);
    const auto* value = found == values.end() ? nullptr : std::get_if<float>(&found->second);
    return value ? *value : otherwise;
}

std::string Preferences::GetText(std::string_view name, std::string_view otherwise) const {
    CheckMainThread();
    auto found = values.find(name);
    const auto* value = found == values.end() ? nullptr : std::get_if<SharedText>(&found->second);
    return value ? **value : std::string(otherwise);
}

void Preferences::SetText(std::string_view name, std::string value) {
    auto found = values.find(name);
    const auto* old = found == values.end() ? nullptr : std::get_if<SharedText>(&found->second);
    // Compares the texts themselves. Set would compare two pointers, find a new one different each
    // time and count a change where there is none.
    if (!old || **old != value) Set(name, std::make_shared<std::string>(std::move(value)));
}

void Preferences::Set(std::string_view name, Value value) {
    CheckMainThread();
    auto found = values.find(name);
    if (found == values.end())
        values.emplace(name, std::move(value));
    else if (found->second != value)
        found->second = std::move(value);
    else
        return;
    // Reached only when something differs, so setting the same number again causes no write at the
    // next flush.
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
    CheckMainThread();
    if (!nextFlush) {
        nextFlush.emplace();
        // Posted rather than done here, so values set between this call and the posted one are
        // stored too. Further calls until then share the same answer.
        Post([this] { StartWriting(); });
    }
    return *nextFlush;
}

void Preferences::StartWriting() {
    if (!nextFlush) return; // FlushNow was quicker
    std::unique_lock guard(target->waitingLock);
    // Replaces a snapshot that no writer has taken yet, but keeps its answers. Three flushes
    // during one slow write thus end in one more write that answers all three.
    target->waiting.values = values;
    target->waiting.change = change;
    target->waiting.answers.push_back(*nextFlush);
    nextFlush.reset();
    // Set under the same lock under which the writer decides to stop, so no snapshot is left
    // without a writer and no second writer starts.
    const bool hasWriter = std::exchange(target->hasWriter, true);
    guard.unlock();
    if (!hasWriter) RunOnPool([target = target] { WriteWaiting(*target); });
}

void Preferences::WriteWaiting(Target& target) {
    while (true) {
        WaitingFlush flush;
        {
            std::lock_guard guard(target.waitingLock);
            // Leaves an empty request behind. The disk work below runs without this lock, so
            // StartWriting on the main thread doesn't wait for it.
            std::swap(flush, target.waiting);
            target.hasWriter = !flush.answers.empty();
            if (!target.hasWriter) return;
        }
        bool stored = Write(target, flush.values, flush.change);
        for (const Answer<bool>& answer : flush.answers) answer.Give(stored);
    }
}

bool Preferences::FlushNow() {
    bool stored = Write(*target, values, change);
    if (nextFlush) nextFlush->Give(stored);
    // Makes the StartWriting already posted return at once.
    nextFlush.reset();
    return stored;
}

// Writers take turns, and an older state never replaces a newer one.
bool Preferences::Write(Target& target, const Values& values, std::uint64_t change) {
    std::lock_guard turn(target.lock);
    // If FlushNow has stored change 7 and the pool then comes with 5, the file already contains 5,
    // so that counts as stored.
    if (change <= target.stored) return true;
    if (target.file.empty()) {
        LogError("The preferences could not be stored: they have no file");
        target.hasFailed = true;
        return false;
    }
    std::vector<JsonValue::Member> members;
    members.reserve(values.size());
    for (const auto& [name, value] : values) {
        if (const auto* whole = std::get_if<std::int32_t>(&value))
            members.emplace_back(name, JsonValue(*whole));
        if (const auto* fraction = std::get_if<float>(&value))
            members.emplace_back(name, JsonValue(*fraction));
        if (const auto* text = std::get_if<SharedText>(&value)) members.emplace_back(name, JsonValue(**text));
    }
    FileResult result = ReplaceKeepingPrevious(target.file, JsonValue::Object(std::move(members)).Write());
    if (!result) {
        LogError("The preferences could not be stored: " + result.Why());
        target.hasFailed = true;
        return false;
    }
    // Only after success: a failed write leaves the old number, and the next flush tries again
    // even if nothing was set since.
    target.stored = change;
    target.hasFailed = false;
    return true;
}

} // namespace engine
