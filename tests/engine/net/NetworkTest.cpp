#include "engine/net/Network.h"
#include "engine/net/Address.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Address, HasItsParts) {
    Address address = Address::Parse("HTTPS://me:pw@Example.com:8080/a/b.xml?c=d/e&f#g").value();
    EXPECT_EQ(address.scheme, "https");
    EXPECT_EQ(address.host, "Example.com");
    EXPECT_EQ(address.port, 8080);
    EXPECT_EQ(address.path, "/a/b.xml");
    EXPECT_EQ(address.query, "c=d/e&f");
    EXPECT_EQ(address.LastPart(), "b.xml");
    EXPECT_EQ(address.WithoutQuery(), "https://Example.com:8080/a/b.xml");
    EXPECT_EQ(Address::Parse("file:///a/b")->path, "/a/b");
    EXPECT_EQ(Address::Parse("http://[::1]:80")->port, 80);
    EXPECT_EQ(Address::Parse("http://host?x@y")->host, "host");
    for (const char* text : {"", "abc", "/a/b", "javascript:x", "http://", "http:///x", "http://a b/",
                             "http://h:x/", "http://h:99999/", "1http://h", "http://h/\n"})
        EXPECT_FALSE(Address::Parse(text)) << text;
}

TEST(Network, AnswersFromTheLastLookUp) {
    Network net;
    net.pretendConnected = true;
    EXPECT_TRUE(net.Resolves("no-such-host.invalid")) << "unknown yet: as the connection";
    auto start = std::chrono::steady_clock::now();
    while (net.Resolves("no-such-host.invalid") &&
           std::chrono::steady_clock::now() - start < std::chrono::seconds(5))
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(net.Resolves("no-such-host.invalid"));
    net.pretendResolves = true;
    EXPECT_TRUE(net.Resolves("no-such-host.invalid"));
}

} // namespace engine
