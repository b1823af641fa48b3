/*
 * Puts one gate before requests whose addresses come from elsewhere. Send sets the restrictions,
 * then has content addresses read from the game's folders in the background and hands the others
 * to `http`. Both ways end in an HttpAnswer, so a missing or oversized file reaches the caller as
 * a fault, just like a failed request.
 */
#include "engine/net/Web.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/net/Address.h"

namespace engine {

namespace {

// Nothing that names a player or a key goes into the log.
std::string ForLog(const std::string& address) {
    // Without a "?" find gives npos, and substr then returns the whole address.
    return address.substr(0, address.find('?'));
}

HttpAnswer ReadContentFile(const std::string& address, std::string name, std::uint64_t sizeLimit) {
    HttpAnswer answer;
    answer.address = address;
    std::optional<Path> file = folders.FindContent(name);
    // `content:flag` tries flag and then flag.png, while `content:flag.jpg` is looked for only as
    // it stands.
    if (!file && !Path(name).has_extension()) file = folders.FindContent(name + ".png");
    std::optional<Bytes> bytes = file ? ReadBytes(*file) : std::nullopt;
    if (!bytes) {
        answer.fault = HttpFault::Refused;
        answer.error = "the game has no such file";
    } else if (bytes->size() > sizeLimit) {
        answer.fault = HttpFault::TooLarge;
        answer.error = "the file is too large";
    } else {
        answer.status = 200;
        answer.body = std::move(*bytes);
    }
    return answer;
}

} // namespace

HttpRequest Web::Request(std::string address) {
    HttpRequest request(std::move(address));
    request.timeLimit = 30;
    return request;
}

Answer<HttpAnswer> Web::Send(HttpRequest request) {
    std::string address = request.address;
    // Set whatever the caller chose, so a request cannot loosen these two on its way through here.
    request.onlySafe = true;
    request.allowFiles = false;
    // Content files depend on this too: with a limit of 0, each file that is not empty would count
    // as too large.
    if (request.sizeLimit == 0) request.sizeLimit = sizeLimit;

    Answer<HttpAnswer> source;
    if (IsContent(address)) {
        // The query goes first, then the scheme: `content:a.png?v=2` becomes a.png.
        std::string name = ForLog(address).substr(contentScheme.size());
        source =
            InBackground([=, limit = request.sizeLimit] { return ReadContentFile(address, name, limit); });
    } else {
        source = http.Send(std::move(request));
    }
    // Handing it on takes it into the next frame, however quick the source is.
    Answer<HttpAnswer> answer;
    source.Then([answer, address](const Answer<HttpAnswer>& done) {
        if (done.Value().fault == HttpFault::Refused)
            LogWarning(ForLog(address) + " is refused: " + done.Value().error);
        answer.Give(done.Value());
    });
    return answer;
}

} // namespace engine
