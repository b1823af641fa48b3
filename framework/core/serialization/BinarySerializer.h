#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Ref.h"
#include "engine/reflect/Generic.h"
#include "engine/reflect/Value.h"
#include "framework/core/serialization/DeserializationException.h"

#include <functional>
#include <optional>

namespace Nembrio::Serialization {

// Turns an object and all that it holds into bytes, and back. What several fields share comes back shared.
// The player's progress is stored like this, so stored classes and fields keep their names and types for
// ever: a renamed one gets Formerly, a removed field a line with its old type: c.With(Retired<int>("laps")).
class BinarySerializer {
public:
    template <class T>
    static engine::Bytes Serialize(const engine::Ref<T>& input) {
        return Serialize(input.Object());
    }
    static engine::Bytes Serialize(engine::Described* input);
    // The same as Base64.
    template <class T>
    static std::string SerializeToString(const engine::Ref<T>& input) {
        return SerializeToString(input.Object());
    }
    static std::string SerializeToString(engine::Described* input);

    // Take all values before they return, and call back on the main thread; without data when it failed.
    using BytesCallback = std::function<void(std::optional<engine::Bytes>)>;
    using TextCallback = std::function<void(std::optional<std::string>)>;
    template <class T>
    static void SerializeAsync(const engine::Ref<T>& input, BytesCallback callback) {
        SerializeAsync(input.Object(), std::move(callback));
    }
    static void SerializeAsync(engine::Described* input, BytesCallback callback);
    template <class T>
    static void SerializeToStringAsync(const engine::Ref<T>& input, TextCallback callback) {
        SerializeToStringAsync(input.Object(), std::move(callback));
    }
    static void SerializeToStringAsync(engine::Described* input, TextCallback callback);

    // Throw DeserializationException when the data is damaged or holds no T.
    template <class T>
    static engine::Ref<T> Deserialize(engine::ByteView input) {
        return engine::As<T>(Deserialize(engine::ClassOf<T>(), input));
    }
    template <class T>
    static engine::Ref<T> Deserialize(const std::string& base64) {
        return engine::As<T>(Deserialize(engine::ClassOf<T>(), base64));
    }
    static engine::Ref<engine::Described> Deserialize(const engine::Class& type, engine::ByteView input);
    static engine::Ref<engine::Described> Deserialize(const engine::Class& type, const std::string& base64);

    // With copies of all that it holds.
    template <class T>
    static engine::Ref<T> Copy(const engine::Ref<T>& input) {
        return Deserialize<T>(Serialize(input));
    }
};

} // namespace Nembrio::Serialization
