// Describes the value types that the language and engine/base bring along. Their names are stored in saves.

#include "engine/base/Box.h"
#include "engine/base/Color.h"
#include "engine/base/Curve.h"
#include "engine/base/DateTime.h"
#include "engine/base/Gradient.h"
#include "engine/base/Guid.h"
#include "engine/base/IntVector2.h"
#include "engine/base/IntVector3.h"
#include "engine/base/Matrix4.h"
#include "engine/base/Number.h"
#include "engine/base/Quaternion.h"
#include "engine/base/Ray.h"
#include "engine/base/Rect.h"
#include "engine/base/Text.h"
#include "engine/reflect/Describe.h"

namespace engine {

namespace {

// Small integers are widened first, because int8 and uint8 are character types to C++ and could be
// written as a letter: a byte of 65 has to become "65", not "A". Strings pass through unchanged,
// without quotes or escapes.
template <class T>
std::string WriteSimple(const T& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (std::is_integral_v<T> && sizeof(T) < 4 && !std::is_same_v<T, bool>) {
        return ToText(std::int32_t(value));
    } else {
        return ToText(value);
    }
}

// Reads through int64 and then checks the range of T, so "300" for a byte is refused instead of
// wrapping to 44. Only uint64 needs a parser of its own, since its upper half does not fit into
// int64.
template <class T>
std::optional<T> ReadInteger(std::string_view text) {
    if constexpr (std::is_same_v<T, std::uint64_t>) {
        return ParseUnsignedLong(text);
    } else {
        std::optional<std::int64_t> value = ParseLong(text);
        if (!value || *value < std::int64_t(std::numeric_limits<T>::min()) ||
            *value > std::int64_t(std::numeric_limits<T>::max())) {
            return std::nullopt;
        }
        return T(*value);
    }
}

// Text takes its two functions as template arguments, so each parser is wrapped in a plain
// function from a string_view to an optional.
std::optional<bool> ReadBool(std::string_view text) {
    return ParseBool(text);
}
std::optional<float> ReadFloat(std::string_view text) {
    return ParseFloat(text);
}
std::optional<double> ReadDouble(std::string_view text) {
    return ParseDouble(text);
}
// Accepts whatever it is given, empty text and blanks included, and copies it, so the result does
// not depend on the text's memory.
std::optional<std::string> ReadString(std::string_view text) {
    return std::string(text);
}
std::optional<DateTime> ReadDate(std::string_view text) {
    return ParseDateTime(text);
}
std::optional<TimeSpan> ReadSpan(std::string_view text) {
    return ParseTimeSpan(text);
}
std::optional<Guid> ReadGuid(std::string_view text) {
    return Guid::Parse(text);
}
// Dates are saved in this format, so ReadDate has to go on understanding it.
std::string WriteDate(const DateTime& value) {
    return ToText(value, "s");
}
std::string WriteGuid(const Guid& value) {
    return value.Text();
}

// One UTF-16 unit.
std::string WriteCharacter(const char16_t& value) {
    return FromUtf16(std::u16string_view(&value, 1));
}
// Exactly one unit is accepted. Empty text is refused, and so is a character beyond U+FFFF, such
// as an emoji, because UTF-16 needs two units for it.
std::optional<char16_t> ReadCharacter(std::string_view text) {
    std::u16string units = ToUtf16(text);
    return units.size() == 1 ? std::optional(units[0]) : std::nullopt;
}

// No class is written as empty text, which ReadClass turns back into a null pointer.
std::string WriteClass(const Class* const& value) {
    return value ? value->StoredName() : "";
}
// Two kinds of nothing must be kept apart: empty text is a successful read of a null class, while
// a name that the registry does not know gives an empty optional, a failed read.
std::optional<const Class*> ReadClass(std::string_view text) {
    const Class* found = Registry::Find(text);
    return found || text.empty() ? std::optional(found) : std::nullopt;
}

// Vectors and the like are written as their numbers with blanks between.
template <class T>
constexpr std::size_t numberCount = sizeof(T) / 4;

// Takes the bytes of T as an array, so T must consist of 4-byte fields of type Number and nothing
// else. The numbers follow the order of the fields in memory, so moving a field would change the
// meaning of saved text. An IntVector3 of 4, 0, -2 becomes "4 0 -2".
template <class T, class Number>
std::string WriteNumbers(const T& value) {
    auto numbers = std::bit_cast<std::array<Number, numberCount<T>>>(value);
    std::string text;
    for (Number number : numbers) {
        if (!text.empty()) text += ' ';
        text += ToText(number);
    }
    return text;
}

// The reverse of WriteNumbers, for exactly as many numbers as T holds. Several blanks between
// numbers do no harm, and one unreadable number fails the whole value.
template <class T, class Number>
std::optional<T> ReadNumbers(std::string_view text) {
    std::array<Number, numberCount<T>> numbers;
    for (Number& number : numbers) {
        while (text.starts_with(' ')) text.remove_prefix(1);
        // After the last number there is no blank and find gives npos; the minimum turns that into
        // the length of the rest, as remove_prefix must not go past the end.
        std::size_t end = std::min(text.find(' '), text.size());
        std::optional<Number> read;
        if constexpr (std::is_same_v<Number, float>) {
            read = ParseFloat(text.substr(0, end));
        } else {
            read = ParseInt(text.substr(0, end));
        }
        if (!read) return std::nullopt;
        number = *read;
        text.remove_prefix(end);
    }
    // Blanks at the end are fine, but "1 2 3 4" read as a Vector3 leaves " 4" and fails.
    // ReadRotation and ReadColor rely on this to tell their forms apart by count.
    if (!Trim(text).empty()) return std::nullopt;
    return std::bit_cast<T>(numbers);
}

// Degrees about x, y and z are what people write; four numbers are taken as they stand.
std::string WriteRotation(const Quaternion& value) {
    return WriteNumbers<Quaternion, float>(value);
}
// Four numbers are tried first, as that is what WriteRotation produces. "0 90 0" has only three
// and goes on to be read as a turn of 90 degrees about y.
std::optional<Quaternion> ReadRotation(std::string_view text) {
    if (auto exact = ReadNumbers<Quaternion, float>(text)) return exact;
    auto angles = ReadNumbers<Vector3, float>(text);
    return angles ? std::optional(Quaternion::Euler(*angles)) : std::nullopt;
}

std::string WriteColor(const Color& value) {
    return "#" + value.ToHex(true);
}
// A leading # decides for the hex form, and a failure there is final. Otherwise four numbers are
// r, g, b and a, while three leave alpha to the constructor of Color.
std::optional<Color> ReadColor(std::string_view text) {
    if (text.starts_with('#')) return Color::FromHex(text);
    if (auto withAlpha = ReadNumbers<Color, float>(text)) return withAlpha;
    auto opaque = ReadNumbers<Vector3, float>(text);
    return opaque ? std::optional(Color(opaque->x, opaque->y, opaque->z)) : std::nullopt;
}

} // namespace

// Here and below, the second function of Text must accept what the first writes, or saved values
// could not be read back.
DESCRIBE(bool) {
    c.Name("bool").Text<&WriteSimple<bool>, &ReadBool>();
}
DESCRIBE(std::int8_t) {
    c.Name("sbyte").Text<&WriteSimple<std::int8_t>, &ReadInteger<std::int8_t>>();
}
DESCRIBE(std::uint8_t) {
    c.Name("byte").Text<&WriteSimple<std::uint8_t>, &ReadInteger<std::uint8_t>>();
}
DESCRIBE(std::int16_t) {
    c.Name("short").Text<&WriteSimple<std::int16_t>, &ReadInteger<std::int16_t>>();
}
DESCRIBE(std::uint16_t) {
    c.Name("ushort").Text<&WriteSimple<std::uint16_t>, &ReadInteger<std::uint16_t>>();
}
DESCRIBE(std::int32_t) {
    c.Name("int").Text<&WriteSimple<std::int32_t>, &ReadInteger<std::int32_t>>();
}
DESCRIBE(std::uint32_t) {
    c.Name("uint").Text<&WriteSimple<std::uint32_t>, &ReadInteger<std::uint32_t>>();
}
DESCRIBE(std::int64_t) {
    c.Name("long").Text<&WriteSimple<std::int64_t>, &ReadInteger<std::int64_t>>();
}
DESCRIBE(std::uint64_t) {
    c.Name("ulong").Text<&WriteSimple<std::uint64_t>, &ReadInteger<std::uint64_t>>();
}
DESCRIBE(float) {
    c.Name("float").Text<&WriteSimple<float>, &ReadFloat>();
}
DESCRIBE(double) {
    c.Name("double").Text<&WriteSimple<double>, &ReadDouble>();
}
DESCRIBE(char16_t) {
    c.Name("char").Text<&WriteCharacter, &ReadCharacter>();
}
DESCRIBE(std::string) {
    c.Name("string").Text<&WriteSimple<std::string>, &ReadString>();
}
DESCRIBE(DateTime) {
    c.Name("datetime").Text<&WriteDate, &ReadDate>();
}
DESCRIBE(TimeSpan) {
    c.Name("timespan").Text<&WriteSimple<TimeSpan>, &ReadSpan>();
}
DESCRIBE(Guid) {
    c.Name("guid").Text<&WriteGuid, &ReadGuid>();
}
using ClassPointer = const Class*;
DESCRIBE(ClassPointer) {
    c.Name("class").Text<&WriteClass, &ReadClass>();
}
// Only gets a name: there is no text form for a whole object.
DESCRIBE(Described) {
    c.Name("object");
}

// The text handles the vector as one string, while the fields give access to each number by name.
DESCRIBE(Vector2) {
    c.Name("vector2").Text<&WriteNumbers<Vector2, float>, &ReadNumbers<Vector2, float>>();
    c.FIELD(x).FIELD(y);
}
DESCRIBE(Vector3) {
    c.Name("vector3").Text<&WriteNumbers<Vector3, float>, &ReadNumbers<Vector3, float>>();
    c.FIELD(x).FIELD(y).FIELD(z);
}
DESCRIBE(Vector4) {
    c.Name("vector4").Text<&WriteNumbers<Vector4, float>, &ReadNumbers<Vector4, float>>();
    c.FIELD(x).FIELD(y).FIELD(z).FIELD(w);
}
// The number type must match the fields, because the bytes are taken as they are: an integer 1
// seen as a float would be about 1.4e-45.
DESCRIBE(IntVector2) {
    c.Name("intvector2")
        .Text<&WriteNumbers<IntVector2, std::int32_t>, &ReadNumbers<IntVector2, std::int32_t>>();
    c.FIELD(x).FIELD(y);
}
DESCRIBE(IntVector3) {
    c.Name("intvector3")
        .Text<&WriteNumbers<IntVector3, std::int32_t>, &ReadNumbers<IntVector3, std::int32_t>>();
    c.FIELD(x).FIELD(y).FIELD(z);
}
// The fields are the raw components; degrees are understood only in the text form.
DESCRIBE(Quaternion) {
    c.Name("quaternion").Text<&WriteRotation, &ReadRotation>();
    c.FIELD(x).FIELD(y).FIELD(z).FIELD(w);
}
// Has no text form, so it is reached through its columns.
DESCRIBE(Matrix4) {
    c.Name("matrix4").FIELD(columns);
}
DESCRIBE(Ray) {
    c.Name("ray").FIELD(origin).FIELD(direction);
}
DESCRIBE(Color32) {
    c.Name("color32").FIELD(r).FIELD(g).FIELD(b).FIELD(a);
}
// ReadColor reads four numbers straight into the memory of Color, so r, g, b and a have to stay
// its only fields, in this order.
DESCRIBE(Color) {
    c.Name("color").Text<&WriteColor, &ReadColor>();
    c.FIELD(r).FIELD(g).FIELD(b).FIELD(a);
}
// As text these are x, y, width and height, in that order.
DESCRIBE(Rect) {
    c.Name("rect").Text<&WriteNumbers<Rect, float>, &ReadNumbers<Rect, float>>();
    c.FIELD(x).FIELD(y).FIELD(width).FIELD(height);
}
DESCRIBE(Box) {
    c.Name("box").FIELD(centre).FIELD(size);
}
DESCRIBE(CurveKey) {
    c.Name("curvekey").FIELD(time).FIELD(value).FIELD(inTangent).FIELD(outTangent);
}
// The curve has no text of its own; its content is the list of keys, each described by CurveKey
// above.
DESCRIBE(Curve) {
    c.Name("curve").FIELD(keys);
}
DESCRIBE(GradientColorKey) {
    c.Name("gradientcolorkey").FIELD(time).FIELD(color);
}
DESCRIBE(GradientAlphaKey) {
    c.Name("gradientalphakey").FIELD(time).FIELD(alpha);
}
DESCRIBE(Gradient) {
    c.Name("gradient").FIELD(colors).FIELD(alphas).FIELD(steps);
}

} // namespace engine
