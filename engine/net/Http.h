#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Files.h"

#include <atomic>
#include <condition_variable>

namespace engine {

// What is asked of a server. The limits count real time; 0 means none.
class HttpRequest {
public:
    HttpRequest() = default;
    explicit HttpRequest(std::string address) : address(std::move(address)) {}

    // Adds a header, or replaces the one of that name.
    void Header(std::string_view name, std::string value);
    // A field of a form. A form with a file is sent in parts, any other as name=value&name=value.
    void Field(std::string name, std::string value);
    void File(std::string name, std::string fileName, std::string contentType, Bytes content);

    std::string address;
    std::string method;          // empty: POST with a body or form, else GET
    std::string body;            // text or bytes
    bool unpack = false;         // asks for a packed answer, which arrives unpacked
    bool allowFiles = false;     // file:// addresses work too, for copies of our own; never after a redirect
    bool onlySafe = false;       // refuses unsafe addresses, also after a redirect: see Address::IsSafe
    double timeLimit = 0;        // seconds for the whole
    double stallLimit = 60;      // seconds without any progress
    std::uint64_t sizeLimit = 0; // bytes of the answer

private:
    friend class HttpTransfer;
    struct FormPart {
        std::string name;
        std::string content;
        std::string fileName; // empty for a plain field
        std::string contentType;
    };
    std::vector<std::pair<std::string, std::string>> headers;
    std::vector<FormPart> form;
};

// Why a request brought nothing good.
enum class HttpFault {
    None,
    Refused,   // an address that is not safe enough
    Transport, // no connection, a broken address, a cut-off answer
    Status,    // the server answered with a status from 400 on
    TimedOut,
    Cancelled,
    TooLarge,
    DiskFull,
    File // the download could not be stored
};

// What came back.
struct HttpAnswer {
    HttpAnswer() = default; // without it, g++ 12 destroys a temporary one twice in a routine

    bool Ok() const { return fault == HttpFault::None; }
    // The body without a byte-order mark.
    std::string Text() const;
    // By name in any letter case, or none.
    const std::string* Header(std::string_view name) const;

    HttpFault fault = HttpFault::None;
    std::string error;   // empty when all went well
    int status = 0;      // 0 when no server answered
    std::string address; // the last one, after redirects
    std::vector<std::pair<std::string, std::string>> headers;
    Bytes body; // there also with a status from 400 on; empty for a download that was stored
};

// A request under way. A routine waits for it as for any answer; letting go of it changes nothing.
class HttpCall : public Answer<HttpAnswer> {
public:
    // From any thread. The call then fails as cancelled, unless it was done already.
    void Cancel() const;
    // For worker threads only: blocks until the answer is there.
    const HttpAnswer& Wait() const;

private:
    friend class HttpTransfer;
    struct Link {
        std::atomic<bool> cancelled = false;
        std::mutex lock;
        std::condition_variable finished;
    };
    void Finish(HttpAnswer answer) const;

    std::shared_ptr<Link> link = std::make_shared<Link>();
};

// Sends requests to web servers, all from one thread of its own, that sleeps while there is nothing to do.
class Http {
public:
    HttpCall Send(HttpRequest request);
    // Stores the answer's body. An older file stays untouched unless all has arrived.
    HttpCall Download(HttpRequest request, Path file);
    HttpCall Download(std::string address, Path file) {
        return Download(HttpRequest(std::move(address)), std::move(file));
    }

    // For tests with a server of their own: trusts this certificate file instead of the system's.
    void TrustOnly(const Path& certificates);
};

inline Http http;

} // namespace engine
