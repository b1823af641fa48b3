#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Files.h"

#include <map>

namespace engine {

// Small values that outlast the program, by name: whole numbers, fractions and texts of any length. On the
// main thread only. Asked for as another type than the stored one, a value gives the default.
class Preferences {
public:
    // What Open has found.
    enum class Finding {
        Nothing, // the first start
        Intact,
        Restored,  // the file was damaged or gone, and the one before it is in use
        Lost,      // it was damaged, and there was no good one before it
        Unreadable // the system refused to read it; nothing is stored over it
    };

    // Reads the file and keeps to it, with a flush at each pause of the application. The file ends with a
    // checksum, and the last good one lies beside it as ".previous". A damaged one is put aside as ".broken".
    Finding Open(const Path& file);
    Finding Found() const { return finding; }
    // Whether the last flush failed, on a full disk for one.
    bool HasFailedToStore() const { return target->hasFailed; }

    std::int32_t GetInt(std::string_view name, std::int32_t otherwise = 0) const;
    float GetFloat(std::string_view name, float otherwise = 0) const;
    std::string GetText(std::string_view name, std::string_view otherwise = "") const;
    bool Has(std::string_view name) const { return values.find(name) != values.end(); }

    void SetInt(std::string_view name, std::int32_t value) { Set(name, value); }
    void SetFloat(std::string_view name, float value) { Set(name, value); }
    void SetText(std::string_view name, std::string value);
    void Delete(std::string_view name);
    void DeleteAll();

    // Stores all that is set in this frame, on another thread. The answer is whether it is on the disk.
    Answer<bool> Flush();
    // The same at once, for the end of the program.
    bool FlushNow();

private:
    using SharedText = std::shared_ptr<const std::string>; // so that a flush copies no text
    using Value = std::variant<std::int32_t, float, SharedText>;
    using Values = std::map<std::string, Value, std::less<>>;

    struct WaitingFlush {
        Values values;
        std::uint64_t change = 0;
        std::vector<Answer<bool>> answers;
    };
    // Shared with the thread that writes.
    struct Target {
        std::mutex lock;
        Path file;
        std::uint64_t stored = 0; // the change up to which the file holds everything
        std::atomic<bool> hasFailed = false;

        std::mutex waitingLock;
        WaitingFlush waiting; // a newer state takes its place
        bool hasWriter = false;
    };

    Finding Read(const Path& file);
    bool TakeValues(std::string_view text);
    void Set(std::string_view name, Value value);
    void StartWriting();
    static void WriteWaiting(Target& target);
    static bool Write(Target& target, const Values& values, std::uint64_t change);

    Values values;
    Finding finding = Finding::Nothing;
    std::uint64_t change = 0; // counts what was set or deleted
    std::shared_ptr<Target> target = std::make_shared<Target>();
    std::optional<Answer<bool>> nextFlush; // asked for in this frame
    Subscription flushAtPause;
};

inline Preferences preferences;

} // namespace engine
