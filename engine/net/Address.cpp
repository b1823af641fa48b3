/*
 * Cuts a web address into its parts from the outside in: the scheme first, then the fragment and
 * the query from the end, then the path, so that only the host with its port is left for TakeHost.
 * Nothing is decoded, and only the scheme changes its letter case. IsSafe judges the parts by
 * themselves and looks up no names.
 */
#include "engine/net/Address.h"

#include <arpa/inet.h>
#include <charconv>

namespace engine {

namespace {

bool IsScheme(std::string_view text) {
    // Takes an unsigned char because std::isalnum is undefined for negative values, which a plain
    // char beyond ASCII can have.
    auto isPart = [](unsigned char letter) {
        return std::isalnum(letter) || letter == '+' || letter == '-' || letter == '.';
    };
    return !text.empty() && std::isalpha(static_cast<unsigned char>(text[0])) &&
           std::all_of(text.begin(), text.end(), isPart);
}

bool HasBlankOrControl(std::string_view text) {
    return std::any_of(text.begin(), text.end(),
                       [](unsigned char letter) { return letter <= ' ' || letter == 127; });
}

// Splits "name:80"; false when the port is no port.
bool TakeHost(std::string_view text, Address& address) {
    // Without an '@', find gives npos, and npos + 1 wraps to 0, so nothing is removed.
    text.remove_prefix(std::min(text.size(), text.find('@') + 1)); // a name and password before the host
    // An IPv6 host has colons of its own, so the search starts at its closing bracket: "[::1]:80"
    // gives the host "[::1]" and the port 80.
    std::size_t colon = text.find(':', text.starts_with('[') ? text.find(']') : 0);
    address.host = text.substr(0, colon);
    if (colon == std::string_view::npos) return true;
    std::string_view port = text.substr(colon + 1);
    auto read = std::from_chars(port.data(), port.data() + port.size(), address.port);
    // The whole text must be a number from 1 to 65535: "80a", "0" and the empty port of "name:"
    // all fail.
    return read.ec == std::errc() && read.ptr == port.data() + port.size() && address.port > 0 &&
           address.port < 65536;
}

} // namespace

std::optional<Address> Address::Parse(std::string_view text) {
    std::size_t schemeEnd = text.find("://");
    if (schemeEnd == std::string_view::npos || !IsScheme(text.substr(0, schemeEnd)) ||
        HasBlankOrControl(text))
        return std::nullopt;
    Address address;
    for (unsigned char letter : text.substr(0, schemeEnd))
        address.scheme += static_cast<char>(std::tolower(letter));
    text = text.substr(schemeEnd + 3);
    // The fragment goes before the query is looked for, as a question mark behind '#' belongs to
    // the fragment.
    text = text.substr(0, text.find('#'));
    std::size_t question = text.find('?');
    if (question != std::string_view::npos) address.query = text.substr(question + 1);
    text = text.substr(0, question);
    // Without a slash the path is empty and everything left is the host.
    std::size_t slash = std::min(text.find('/'), text.size());
    address.path = text.substr(slash);
    if (!TakeHost(text.substr(0, slash), address)) return std::nullopt;
    if (address.host.empty() && address.scheme != "file") return std::nullopt;
    return address;
}

std::string Address::WithoutQuery() const {
    return scheme + "://" + host + (port ? ":" + std::to_string(port) : "") + path;
}

bool Address::IsSafe() const {
    if (scheme != "http") return scheme == "https";
    in_addr number{};
    bool isNumber = inet_pton(AF_INET, host.c_str(), &number) == 1;
    return host == "localhost" || host == "[::1]" || (isNumber && ntohl(number.s_addr) >> 24 == 127);
}

} // namespace engine
