#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Quaternion.h"

#include <variant>

namespace engine::online {

enum class ValueKind : std::uint8_t {
    None,
    Bool,
    Byte,
    Int,
    Float,
    Text,
    Vector2,
    Vector3,
    Quaternion,
    Bytes,
    Ints,
    Texts,
    List,
    Table,
    Custom
};

class Value;
using Values = std::vector<Value>;

// What players send each other. Its kind arrives as it was sent: the int 1 never becomes a float or a byte.
class Value {
public:
    using Ints = std::vector<std::int32_t>;
    using Texts = std::vector<std::string>;
    using Table = std::vector<std::pair<Value, Value>>; // keys and values, in the order given

    // A record whose bytes only its users understand.
    struct Custom {
        std::uint8_t code = 0;
        Bytes bytes;
        bool operator==(const Custom&) const = default;
    };

    Value();
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();

    Value(bool);
    Value(std::uint8_t);
    Value(std::int32_t);
    Value(float);
    Value(double) = delete; // floats travel; say so where the precision is lost
    Value(std::string);
    Value(std::string_view);
    Value(const char*);
    Value(Vector2);
    Value(Vector3);
    Value(Quaternion);
    Value(Bytes);
    Value(Ints);
    Value(Texts);
    explicit Value(Values); // a list; explicit, or Values{values} would nest
    Value(Table);
    Value(Custom);

    ValueKind Kind() const { return static_cast<ValueKind>(held.index()); }
    bool IsNone() const { return Kind() == ValueKind::None; }

    // Null unless it is of exactly this kind: As<int>(), As<std::string>(), As<Values>(), As<Value::Table>().
    template <class T>
    const T* As() const {
        return std::get_if<T>(&held);
    }
    // What it holds if it is of that kind: Or(-1), Or(0.0f), Or(Vector3::Zero()), Or<std::string>("").
    template <class T>
    T Or(T otherwise) const {
        const T* value = As<T>();
        return value ? *value : std::move(otherwise);
    }
    template <class F>
    decltype(auto) Visit(F&& visitor) const {
        return std::visit(std::forward<F>(visitor), held);
    }

    // Bytes of memory, with all that it holds.
    std::size_t Footprint() const;

    bool operator==(const Value&) const;

private:
    // In the order of ValueKind.
    std::variant<std::monostate, bool, std::uint8_t, std::int32_t, float, std::string, Vector2, Vector3,
                 Quaternion, Bytes, Ints, Texts, Values, Table, Custom>
        held;
};

// The value at this place, or none beyond the end.
const Value& ValueAt(const Values& values, std::size_t index);

} // namespace engine::online
