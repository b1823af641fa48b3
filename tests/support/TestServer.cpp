/*
 * Answers HTTP requests on the loopback address with the replies a test has set for their paths.
 * One thread waits for connections and starts another for each, which reads a request, records it,
 * looks up its reply, sends that and closes the connection. Waiting is cut into short polls and
 * sleeps that look at a shared stop flag, so that a silent client or a stalled reply does not hold
 * up the destructor. A mutex guards the replies and the recorded requests, which the test and the
 * connection threads share.
 */
#include "tests/support/TestServer.h"

#include <arpa/inet.h>
#include <chrono>
#include <poll.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>

namespace {

bool SameName(std::string_view a, std::string_view b) {
    // With four iterators, names of different lengths are unequal instead of being read past their
    // end. The casts matter because tolower is undefined for a negative char.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

// send may take only a part, so the loop goes on with the rest. Without MSG_NOSIGNAL a client that
// has hung up would end the test program by SIGPIPE; here the rest is dropped.
void SendAll(int connection, std::string_view data) {
    while (!data.empty()) {
        ssize_t count = send(connection, data.data(), data.size(), MSG_NOSIGNAL);
        if (count <= 0) return;
        data.remove_prefix(static_cast<std::size_t>(count));
    }
}

// Reads until the text holds `size` bytes or, with a size of 0, the end of the headers.
bool Receive(int connection, std::string& text, std::size_t size, const std::atomic<bool>& stopping) {
    auto isDone = [&] { return size ? text.size() >= size : text.find("\r\n\r\n") != std::string::npos; };
    std::array<char, 65536> part;
    while (!isDone()) {
        pollfd waiting{connection, POLLIN, 0};
        if (stopping) return false;
        if (poll(&waiting, 1, 50) == 0) continue;
        ssize_t count = recv(connection, part.data(), part.size(), 0);
        if (count <= 0) return false;
        // A part may reach past the goal: the start of a body often comes together with the
        // headers and stays in the text for the caller.
        text.append(part.data(), static_cast<std::size_t>(count));
    }
    return true;
}

TestRequest ParseHead(std::string_view head) {
    TestRequest request;
    std::size_t lineEnd = head.find("\r\n");
    std::string_view first = head.substr(0, lineEnd);
    std::size_t blank = first.find(' ');
    request.method = first.substr(0, blank);
    // In "GET /a?b=1 HTTP/1.1" the blanks are at 3 and 10, so the target is the 6 characters from
    // 4 on, "/a?b=1".
    std::string_view target = first.substr(blank + 1, first.rfind(' ') - blank - 1);
    std::size_t question = target.find('?');
    request.path = target.substr(0, question);
    if (question != std::string_view::npos) request.query = target.substr(question + 1);
    while (lineEnd + 2 < head.size()) {
        std::size_t start = lineEnd + 2;
        // The caller cuts off the blank line, so the last header has no line end. The size of the
        // head then takes its place and ends the loop.
        lineEnd = std::min(head.find("\r\n", start), head.size());
        std::string_view line = head.substr(start, lineEnd - start);
        std::size_t colon = line.find(':');
        if (colon == std::string_view::npos) continue;
        // For a header without a value the search gives npos, with which substr would throw; the
        // size gives an empty value.
        std::size_t value = std::min(line.find_first_not_of(' ', colon + 1), line.size());
        request.headers.emplace_back(line.substr(0, colon), line.substr(value));
    }
    return request;
}

} // namespace

std::string TestRequest::Header(std::string_view name) const {
    for (const auto& [headerName, value] : headers)
        if (SameName(headerName, name)) return value;
    return "";
}

TestReply TestReply::Redirect(std::string address, int status) {
    TestReply reply("", status);
    reply.headers.emplace_back("Location", std::move(address));
    return reply;
}

TestServer::TestServer() {
    // A proxy in the environment would get the requests instead.
    setenv("no_proxy", "127.0.0.1", 1);
    listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The zeroed address asks for port 0, for which the system chooses a free one, and getsockname
    // tells which it was.
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 64) != 0 ||
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size) != 0)
        throw std::runtime_error("the test server finds no port");
    port = ntohs(address.sin_port);
    thread = std::thread([this] { Accept(); });
}

// The accepting thread is joined first, since it may still add to the connections while it runs.
// After that the list is fixed and can be walked.
TestServer::~TestServer() {
    stopping = true;
    thread.join();
    for (std::thread& connection : connections) connection.join();
    close(listener);
}

std::string TestServer::Address(std::string_view path) const {
    return "http://127.0.0.1:" + std::to_string(port) + std::string(path);
}

void TestServer::On(const std::string& path, TestReply reply) {
    On(path, [reply = std::move(reply)](const TestRequest&) { return reply; });
}

void TestServer::On(const std::string& path, std::function<TestReply(const TestRequest&)> reply) {
    std::lock_guard guard(lock);
    replies[path] = std::move(reply);
}

std::vector<TestRequest> TestServer::Requests() const {
    std::lock_guard guard(lock);
    return requests;
}

void TestServer::Accept() {
    while (!stopping) {
        pollfd waiting{listener, POLLIN, 0};
        if (poll(&waiting, 1, 20) <= 0) continue;
        int connection = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection >= 0) connections.emplace_back([this, connection] { Serve(connection); });
    }
}

void TestServer::Serve(int connection) {
    std::string text;
    if (Receive(connection, text, 0, stopping)) {
        std::size_t headEnd = text.find("\r\n\r\n");
        TestRequest request = ParseHead(std::string_view(text).substr(0, headEnd));
        std::string length = request.Header("Content-Length");
        std::size_t bodySize = length.empty() ? 0 : std::stoul(length);
        // With the blank line at 100 and a length of 20, it reads until the text holds 124 bytes.
        // If the client stops early, the request keeps what came.
        if (bodySize) Receive(connection, text, headEnd + 4 + bodySize, stopping);
        request.body = text.substr(headEnd + 4);
        SendReply(connection, ReplyTo(request));
    }
    shutdown(connection, SHUT_RDWR);
    close(connection);
}

// The request is recorded before the lookup, so those answered with 404 are listed too. The reply
// function runs after the lock is released; otherwise one that calls On or Requests would lock
// itself out, and a slow one would hold up the other connections.
TestReply TestServer::ReplyTo(const TestRequest& request) {
    std::function<TestReply(const TestRequest&)> reply;
    {
        std::lock_guard guard(lock);
        requests.push_back(request);
        auto found = replies.find(request.path);
        if (found == replies.end()) return TestReply("nothing here", 404);
        reply = found->second;
    }
    return reply(request);
}

void TestServer::SendReply(int connection, const TestReply& reply) {
    Sleep(reply.delay);
    // The length is that of the whole body even when less is sent. With 10 bytes and a cut after
    // 4, the client is told 10, gets 4 and sees the connection end.
    std::string head = "HTTP/1.1 " + std::to_string(reply.status) + " Scripted\r\nConnection: close\r\n" +
                       "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
    for (const auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
    SendAll(connection, head + "\r\n");
    SendAll(connection, std::string_view(reply.body)
                            .substr(0, std::min(reply.stallAfter.value_or(reply.body.size()),
                                                reply.cutAfter.value_or(reply.body.size()))));
    // Keeps the connection open without sending, in effect until the server is destroyed.
    if (reply.stallAfter) Sleep(1e6);
}

void TestServer::Sleep(double seconds) const {
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!stopping && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
}
