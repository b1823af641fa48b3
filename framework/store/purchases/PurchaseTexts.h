#pragma once

#include "engine/reflect/Class.h"
#include "framework/core/logging/Log.h"

// Small things that the records and log lines of purchases share.
namespace Nembrio::InAppPurchases {

// The name of an object's class without its namespace.
inline std::string BareName(const engine::Described& object) {
    std::string name(object.GetClass().Name());
    return name.substr(name.rfind('.') + 1);
}

// As much of a token or signature as a log may show.
inline std::string Masked(std::string_view secret) {
    constexpr std::size_t Shown = 4;
    if (secret.empty()) return "";
    return "..." + std::string(secret.size() > Shown ? secret.substr(secret.size() - Shown) : "");
}

inline void TakeUnlessEmpty(std::string& text, const std::string& newer) {
    if (!newer.empty()) text = newer;
}

} // namespace Nembrio::InAppPurchases
