/*
 * Renders conditions on room properties as filter text. Each constructor fills rawQuery at once
 * and, except in the raw form, records the kind that MatchmakingSetup compares with the
 * parameter's. The Literal overloads write numbers bare and texts in quotes.
 */
#include "framework/networking/matchmaking/ParamCondition.h"

#include "engine/base/Text.h"

namespace Nembrio::Networking {

using namespace engine;

namespace {

std::string Literal(int value) {
    return std::to_string(value);
}

std::string Literal(const std::string& value) {
    // Doubling the inner quotes keeps them from closing the literal: it's becomes 'it''s'.
    return "'" + Replace(value, "'", "''") + "'";
}

template <class T>
std::string IsOneOf(PARAMETER_ID id, const std::vector<T>& values) {
    std::vector<std::string> literals;
    for (const T& value : values) literals.push_back(Literal(value));
    // C2 with the values 1 and 3 gives "C2 IN (1, 3)".
    return NameOf(id) + " IN (" + Join(literals, ", ") + ")";
}

} // namespace

std::string NameOf(PARAMETER_ID id) {
    // The number is the enumerator's position, so reordering PARAMETER_ID would change the keys.
    return "C" + std::to_string(int(id));
}

std::string NameOf(ParameterKind kind) {
    return kind == ParameterKind::Int ? "int" : "text";
}

// Leaves type empty, since the text alone doesn't tell which kind it compares.
ParamCondition::ParamCondition(PARAMETER_ID id, std::string rawText, bool)
    : id(id), rawQuery(std::move(rawText)) {}

ParamCondition::ParamCondition(PARAMETER_ID id, int value)
    : id(id), rawQuery(NameOf(id) + " = " + Literal(value)), type(ParameterKind::Int) {}

ParamCondition::ParamCondition(PARAMETER_ID id, const std::vector<int>& oneOf)
    : id(id), rawQuery(IsOneOf(id, oneOf)), type(ParameterKind::Int) {}

ParamCondition::ParamCondition(PARAMETER_ID id, int min, int max)
    : id(id), rawQuery(NameOf(id) + " BETWEEN " + Literal(min) + " AND " + Literal(max)),
      type(ParameterKind::Int) {}

ParamCondition::ParamCondition(PARAMETER_ID id, const std::string& value)
    : id(id), rawQuery(NameOf(id) + " = " + Literal(value)), type(ParameterKind::Text) {}

ParamCondition::ParamCondition(PARAMETER_ID id, const std::vector<std::string>& oneOf)
    : id(id), rawQuery(IsOneOf(id, oneOf)), type(ParameterKind::Text) {}

} // namespace Nembrio::Networking
