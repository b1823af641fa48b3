/*
 * Turns objects into bytes or Base64 text and back. Writing goes through a Snapshot, which takes
 * all values first and is encoded afterwards; reading goes through Binary::Reader. The synchronous
 * calls do both steps of writing on the calling thread. The asynchronous ones take the snapshot
 * before they return, queue the encoding on one shared background thread and post the result to
 * the callback. There, a null object or an empty callback throws at once, while a failure in
 * taking or encoding is logged and reaches the callback as none.
 */
#include "framework/core/serialization/BinarySerializer.h"

#include "engine/base/Base64.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/SimulatedTime.h"
#include "engine/base/WorkerPool.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/serialization/BinaryReader.h"
#include "framework/core/serialization/BinarySnapshot.h"

#include <condition_variable>

namespace Nembrio::Serialization {

using namespace engine;

namespace {

using Binary::Snapshot;

// One thread, so that an older state never arrives after a newer one.
class Encoder {
public:
    static void Add(std::function<void()> work) {
        // With simulated time the work runs right here, before Add returns, and the thread is not
        // even created.
        if (isTimeSimulated) return work();
        // Never deleted: the thread loops for ever, so a destructor at exit would have nothing to
        // wait for.
        static Encoder& encoder = *new Encoder;
        std::lock_guard guard(encoder.lock);
        encoder.waiting.push_back(std::move(work));
        encoder.added.notify_one();
    }

private:
    // Blocks until there is work. The lock is released on return, so new work can be added while
    // this one runs.
    std::function<void()> Next() {
        std::unique_lock guard(lock);
        added.wait(guard, [this] { return !waiting.empty(); });
        std::function<void()> work = std::move(waiting.front());
        waiting.pop_front();
        return work;
    }

    std::mutex lock;
    std::condition_variable added;
    std::deque<std::function<void()>> waiting;
    // Declared last, because the thread starts at once and uses the members above.
    NamedThread thread{"Save encoder", [this](std::stop_token) {
                           while (true) Next()();
                       }};
};

template <class F>
std::optional<std::invoke_result_t<F>> NoneOnFailure(F work) {
    try {
        return work();
    } catch (...) {
        LogException("Serialization", std::current_exception());
        return std::nullopt;
    }
}

template <class T>
void EncodeLater(Described* input, T (*encode)(const Snapshot&),
                 std::function<void(std::optional<T>)> callback) {
    if (!input) throw std::invalid_argument("input");
    if (!callback) throw std::invalid_argument("callback");
    std::optional<Snapshot> snapshot = NoneOnFailure([&] { return Snapshot(*input); });
    // A failed snapshot is queued as well, so its callback takes the same way as the others and is
    // not run inside the caller.
    Encoder::Add([snapshot = std::move(snapshot), encode, callback = std::move(callback)]() mutable {
        std::optional<T> result = snapshot ? NoneOnFailure([&] { return encode(*snapshot); }) : std::nullopt;
        Post([result = std::move(result), callback = std::move(callback)]() mutable {
            callback(std::move(result));
        });
    });
}

} // namespace

Bytes BinarySerializer::Serialize(Described* input) {
    if (input) return Snapshot(*input).Encode();
    Exceptions::Throw(std::invalid_argument("input"));
    throw std::invalid_argument("data");
}

std::string BinarySerializer::SerializeToString(Described* input) {
    return ToBase64(Serialize(input));
}

void BinarySerializer::SerializeAsync(Described* input, BytesCallback callback) {
    auto encode = [](const Snapshot& snapshot) { return snapshot.Encode(); };
    EncodeLater<Bytes>(input, encode, std::move(callback));
}

void BinarySerializer::SerializeToStringAsync(Described* input, TextCallback callback) {
    auto encode = [](const Snapshot& snapshot) { return ToBase64(snapshot.Encode()); };
    EncodeLater<std::string>(input, encode, std::move(callback));
}

Ref<Described> BinarySerializer::Deserialize(const Class& type, ByteView input) {
    if (!input.empty()) return Binary::Reader::Read(input, type);
    Exceptions::Throw(std::invalid_argument("input"));
    return nullptr;
}

Ref<Described> BinarySerializer::Deserialize(const Class& type, const std::string& base64) {
    std::optional<Bytes> bytes = FromBase64(base64);
    if (!bytes) throw DeserializationException("The text is not Base64");
    return Deserialize(type, *bytes);
}

} // namespace Nembrio::Serialization
