#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Nembrio::Networking {

// The ten properties of a room that a query can ask about. The name is the property's key.
enum class PARAMETER_ID { C0, C1, C2, C3, C4, C5, C6, C7, C8, C9 };
std::string NameOf(PARAMETER_ID id);

enum class ParameterKind { Int, Text };
std::string NameOf(ParameterKind kind);

// What a query demands of one property of a room.
struct ParamCondition {
    // A text in the lobby's own filter language. The flag only tells this form from that for a text value.
    ParamCondition(PARAMETER_ID id, std::string rawText, bool confirmation);
    ParamCondition(PARAMETER_ID id, int value);
    ParamCondition(PARAMETER_ID id, const std::vector<int>& oneOf);
    ParamCondition(PARAMETER_ID id, int min, int max);
    ParamCondition(PARAMETER_ID id, const std::string& value);
    ParamCondition(PARAMETER_ID id, const std::vector<std::string>& oneOf);

    PARAMETER_ID id;
    std::string rawQuery;
    std::optional<ParameterKind> type; // none for a raw text
};

} // namespace Nembrio::Networking
