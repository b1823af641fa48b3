#pragma once

#include "engine/net/Http.h"

#include <chrono>

using CURL = void;
struct curl_slist;
struct curl_mime;

namespace engine {

// One request in the hands of the network thread.
class HttpTransfer {
public:
    using Clock = std::chrono::steady_clock;

    HttpTransfer(HttpRequest request, Path file);
    ~HttpTransfer();
    HttpTransfer(const HttpTransfer&) = delete;

    // Builds what the library needs; false when the request cannot be sent at all.
    bool Prepare(const Path& certificates);
    CURL* Easy() const { return easy; }
    HttpCall Call() const { return call; }

    // Fails the transfer when it was cancelled or ran out of time.
    bool MustStop(Clock::time_point now);
    Clock::time_point NextDeadline() const;

    // Tells whoever waits, with the result that the library gave.
    void Finish(int result);

private:
    static std::size_t OnHeader(const char* data, std::size_t size, std::size_t count, void* self);
    static std::size_t OnBody(const char* data, std::size_t size, std::size_t count, void* self);
    static int OnProgress(void* self, std::int64_t total, std::int64_t loaded, std::int64_t,
                          std::int64_t sent);
    static int BeforeSending(void* self, char*, char*, int, int);

    bool PrepareHeaders();
    void PrepareBody();
    void PrepareForm();
    bool OpenOutput();
    bool Store(ByteView part);
    static void StoreDownload(HttpAnswer& answer, int output, const Path& beside, const Path& file);
    // Notes the fault unless there is one already; false, to be returned at once.
    bool Fail(HttpFault fault, std::string error);
    bool FailToStore();

    HttpRequest request;
    Path file;   // where a download goes; empty for others
    Path beside; // where it is written until all has arrived
    HttpCall call;
    HttpAnswer answer;

    CURL* easy = nullptr;
    curl_slist* headerList = nullptr;
    curl_mime* parts = nullptr;
    std::string form;
    std::array<char, 256> errorText{};

    int output = -1; // the open file beside the target
    std::uint64_t received = 0;
    std::int64_t moved = 0; // bytes in both directions
    bool wasSecure = false;
    Clock::time_point started;
    Clock::time_point lastProgress;
};

} // namespace engine
