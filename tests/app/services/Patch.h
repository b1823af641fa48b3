#pragma once

#include "framework/core/serialization/Json.h"

namespace Lotmark {

// Patches leave these alone, as no game starts without them.
constexpr std::string_view fixedAtTheStart[] = {"states", "servicesFacade", "BuildInfo", "diagnostics",
                                                "PluginsRemoteHandlerConfig"};

// A patch that changes one value.
inline std::string PatchOf(const std::string& key, const std::string& value) {
    return "{" + Nembrio::Serialization::Json::Enquote(key) + ":" + value + "}";
}

} // namespace Lotmark
