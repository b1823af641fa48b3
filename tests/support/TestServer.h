#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

// What came in at the test server.
struct TestRequest {
    std::string method;
    std::string path;
    std::string query;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;

    // By name in any letter case; empty when absent.
    std::string Header(std::string_view name) const;
};

// How the test server answers.
struct TestReply {
    TestReply(std::string body = "", int status = 200) : status(status), body(std::move(body)) {}
    static TestReply Redirect(std::string address, int status = 302);

    int status;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    double delay = 0;                      // seconds before anything is sent
    std::optional<std::size_t> stallAfter; // bytes of the body after which nothing more comes
    std::optional<std::size_t> cutAfter;   // bytes of the body after which the connection ends
};

// A web server on 127.0.0.1 for tests. Paths without a reply answer 404.
class TestServer {
public:
    TestServer();
    ~TestServer();
    TestServer(const TestServer&) = delete;

    // The whole address of a path: "http://127.0.0.1:40123/path".
    std::string Address(std::string_view path) const;

    void On(const std::string& path, TestReply reply);
    // The function runs on a thread of the server.
    void On(const std::string& path, std::function<TestReply(const TestRequest&)> reply);

    std::vector<TestRequest> Requests() const;

private:
    void Accept();
    void Serve(int connection);
    TestReply ReplyTo(const TestRequest& request);
    void SendReply(int connection, const TestReply& reply);
    void Sleep(double seconds) const;

    int listener = -1;
    int port = 0;
    std::atomic<bool> stopping = false;
    mutable std::mutex lock; // for what follows
    std::map<std::string, std::function<TestReply(const TestRequest&)>> replies;
    std::vector<TestRequest> requests;
    std::vector<std::thread> connections;
    std::thread thread;
};
