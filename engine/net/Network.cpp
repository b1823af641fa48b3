/*
 * Answers two questions about the net: whether an interface other than loopback is up, read from
 * the system on the spot, and whether a host name resolves, which can block and so is left to
 * other threads. Resolves suits repeated calls: it keeps one host, its last answer and one running
 * look-up, and collects a finished look-up before it decides whether to start another. The two
 * pretend values, when set, are returned before the system is asked.
 */
#include "engine/net/Network.h"

#include "engine/base/Background.h"

#include <condition_variable>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>

namespace engine {

namespace {

struct LookUpState {
    std::mutex lock;
    std::condition_variable finished;
    std::optional<bool> found;
};

// The system's look-up cannot be called off, so it gets a thread that may outlast the question.
bool FindHost(const std::string& host) {
    // Shared with the detached thread, which may still write here after the wait below has given
    // up and FindHost has returned.
    auto state = std::make_shared<LookUpState>();
    std::thread([state, host] {
        addrinfo* addresses = nullptr;
        bool found = getaddrinfo(host.c_str(), nullptr, nullptr, &addresses) == 0;
        if (found) freeaddrinfo(addresses);
        std::lock_guard guard(state->lock);
        state->found = found;
        state->finished.notify_all();
    }).detach();
    std::unique_lock guard(state->lock);
    // The predicate also catches an answer that came before the wait began. After 3 seconds
    // without one, `found` is still empty and counts as false.
    state->finished.wait_for(guard, std::chrono::seconds(3), [&] { return state->found.has_value(); });
    return state->found.value_or(false);
}

} // namespace

bool Network::IsConnected() const {
    if (pretendConnected) return *pretendConnected;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return false;
    bool connected = false;
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        // The system may list an interface without an address, so the pointer is tested before the
        // family is read.
        bool hasAddress =
            one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        bool isUp = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING);
        connected |= hasAddress && isUp && !(one->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(first);
    return connected;
}

Answer<bool> Network::LookUp(std::string host) const {
    if (pretendResolves) return Answer<bool>::Given(*pretendResolves);
    return InBackground([host = std::move(host)] { return FindHost(host); });
}

bool Network::Resolves(const std::string& host) {
    if (pretendResolves) return *pretendResolves;
    // Only one host is remembered, so calls that alternate between two names forget the last
    // answer each time and start anew.
    if (host != lastHost) {
        lastHost = host;
        lastAnswer.reset();
        running.reset();
    }
    if (running && running->IsDone()) {
        lastAnswer = running->Value();
        running.reset();
    }
    auto now = std::chrono::steady_clock::now();
    // The age counts from the start of the look-up, not from its answer. An old answer is still
    // returned while its successor runs.
    bool isOld = !lastAnswer || now - askedAt > std::chrono::seconds(30);
    if (isOld && !running) {
        running = LookUp(host);
        askedAt = now;
    }
    return lastAnswer ? *lastAnswer : IsConnected();
}

} // namespace engine
