/*
 * Builds identifiers as strings over 62 characters, either from secure random bytes or by counting
 * up from a given string. Counting works like adding one to a number, with a carry that runs
 * leftwards and a longer string once no character can be raised.
 */
#include "framework/core/spare/SimpleGuid.h"

#include "engine/base/Guid.h"

namespace Nembrio::Utility {

using namespace engine;

namespace {

constexpr std::string_view characters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

} // namespace

std::string SimpleGuid::NewGuid(int length) {
    constexpr int fairBytes =
        256 / characters.size() * characters.size(); // higher ones would favour the first
    std::string guid;
    while (int(guid.size()) < length) {
        // A round asks for as many bytes as characters are still missing. Bytes from 248 up (4 *
        // 62) are dropped, so another round may follow.
        for (std::uint8_t byte : SecureRandomBytes(length - guid.size())) {
            if (byte < fairBytes) guid += characters[byte % characters.size()];
        }
    }
    return guid;
}

std::string SimpleGuid::NextGuid(std::string_view previousGuid, int maxLength) {
    std::string next(previousGuid);
    // Finds the last character that can still go up: "Azz" gives index 0 and becomes "B00". With
    // "zz", or an empty string, there is none, and the result is zeros, one longer: "000" or "0".
    std::size_t raised = next.find_last_not_of(characters.back());
    if (raised == next.npos) {
        if (int(next.size()) >= maxLength)
            throw std::length_error("Unable to create next guid within provided length.");
        return FirstGuid(int(next.size()) + 1);
    }
    next[raised] = characters[characters.find(next[raised]) + 1]; // unknown ones become "0"
    std::fill(next.begin() + raised + 1, next.end(), characters.front());
    return next;
}

std::string SimpleGuid::NextGuidOfLength(std::string_view previousGuid, int length) {
    return int(previousGuid.size()) < length || previousGuid.empty() ? FirstGuid(length)
                                                                     : NextGuid(previousGuid, length);
}

} // namespace Nembrio::Utility
