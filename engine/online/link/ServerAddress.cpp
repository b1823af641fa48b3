/*
 * Turns the text HOST[:PORT][#KEY] into a server address and back. Parse splits off the key first
 * and demands one for a public address given in numbers; ParseOwn takes no key and looks its host
 * up. Both go through ParseHostAndPort, and text that does not fit throws a runtime_error that
 * tells what is wrong.
 */
#include "engine/online/link/ServerAddress.h"

#include "engine/base/Base64.h"
#include "engine/base/Number.h"

#include <algorithm>

namespace engine::online {

namespace {

// Base64 in the alphabet that needs no quotes in a shell, without padding.
std::string TextOfKey(const PublicKey& key) {
    std::string text = ToBase64(key);
    // Drops the one padding sign that KeyOfText puts back. This fits only a key whose length
    // leaves 2 when divided by 3, such as 32 bytes.
    text.pop_back();
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    return text;
}

PublicKey KeyOfText(std::string text) {
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    std::optional<Bytes> bytes = FromBase64(text + '=');
    PublicKey key;
    if (!bytes || bytes->size() != key.size())
        throw std::runtime_error("What follows the # is no whole key.");
    std::ranges::copy(*bytes, key.begin());
    return key;
}

ServerAddress ParseHostAndPort(std::string_view text) {
    std::string_view host = text;
    ServerAddress address;
    std::size_t colon = text.rfind(':');
    // A port follows the only colon, or the last one if it stands right behind a bracket:
    // "[::1]:7000" has a port, "::1" has none. A last colon at the very start is also the only
    // one, so the character before it is not read.
    bool hasPort = colon != text.npos && (text.find(':') == colon || text[colon - 1] == ']');
    if (hasPort) {
        int port = ParseInt(text.substr(colon + 1)).value_or(-1);
        // Zero passes here, and ParseOwn hands it on; Parse refuses it.
        if (port < 0 || port > 65535)
            throw std::runtime_error(std::string(text) + " has no port from 1 to 65535.");
        address.port = std::uint16_t(port);
        host = text.substr(0, colon);
    }
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    if (ParseInt(host)) // which the system would take for the four numbers of an address
        throw std::runtime_error(std::string(host) +
                                 " is no address. A port follows a colon: \":" + std::string(host) + "\".");
    address.host = host;
    return address;
}

} // namespace

ServerAddress ServerAddress::Parse(std::string_view text) {
    std::size_t mark = text.find('#');
    ServerAddress address = ParseHostAndPort(text.substr(0, mark));
    if (address.host.empty() || address.port == 0)
        throw std::runtime_error("A server is named HOST[:PORT][#KEY].");
    if (mark != text.npos) address.key = KeyOfText(std::string(text.substr(mark + 1)));
    // A host name yields no numbers and so passes without a key; LinkCarrier::Dial makes the same
    // test on the endpoint it is given.
    std::optional<Endpoint> numbers = Endpoint::OfNumbers(address.host, address.port);
    if (numbers && !numbers->IsPrivate() && !address.key)
        throw std::runtime_error(address.host +
                                 " is a public address: add #KEY, as its server has printed it.");
    return address;
}

Endpoint ServerAddress::ParseOwn(std::string_view text) {
    ServerAddress address = ParseHostAndPort(text);
    if (address.host.empty()) return {.port = address.port};
    std::vector<Endpoint> found = Endpoint::LookUp(address.host, address.port);
    if (found.empty()) throw std::runtime_error(address.host + " is no address.");
    return found.front();
}

std::string ServerAddress::Text() const {
    // Brackets keep the colons of an IPv6 address apart from the one before the port, so that
    // Parse can read this text back.
    std::string text = host.find(':') == host.npos ? host : '[' + host + ']';
    if (port != UsualPort) text += ':' + std::to_string(port);
    if (key) text += '#' + TextOfKey(*key);
    return text;
}

} // namespace engine::online
