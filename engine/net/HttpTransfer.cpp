/*
 * Takes one request from its description to its answer. The constructor runs on the caller's
 * thread; after that the network thread calls Prepare, which sets up the curl handle, and curl
 * calls back for each connection, header line, piece of body and progress. Whatever goes wrong
 * passes through Fail, and a callback then makes curl stop. Finish comes last and once: it
 * completes the answer and delivers it directly, or for a download through a pool thread that
 * moves the finished file into place.
 */
#include "engine/net/HttpTransfer.h"

#include "engine/base/PercentEncoding.h"
#include "engine/base/Text.h"
#include "engine/base/WorkerPool.h"
#include "engine/net/Address.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <unistd.h>

namespace engine {

namespace {

// Line breaks count too: inside a header they would end it and begin another.
bool HasControl(std::string_view text) {
    return std::any_of(text.begin(), text.end(),
                       [](unsigned char letter) { return letter < ' ' || letter == 127; });
}

bool SameName(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

HttpTransfer::Clock::time_point After(HttpTransfer::Clock::time_point start, double seconds) {
    // No limit becomes the latest possible time, so std::min in NextDeadline passes over it.
    if (seconds <= 0) return HttpTransfer::Clock::time_point::max();
    // Keeps the conversion from overflowing: on a clock of 64-bit nanoseconds 1e9 seconds are
    // 1e18, and about 9.2e18 fit.
    seconds = std::min(seconds, 1e9);
    return start +
           std::chrono::duration_cast<HttpTransfer::Clock::duration>(std::chrono::duration<double>(seconds));
}

// Two downloads of the same file must not write into each other.
std::string NextSuffix() {
    // Atomic, because requests may be made on several threads at once.
    static std::atomic<int> number = 0;
    return "." + std::to_string(++number) + ".part";
}

} // namespace

void HttpRequest::Header(std::string_view name, std::string value) {
    std::erase_if(headers, [&](const auto& header) { return SameName(header.first, name); });
    headers.emplace_back(name, std::move(value));
}

void HttpRequest::Field(std::string name, std::string value) {
    form.push_back({std::move(name), std::move(value), "", ""});
}

void HttpRequest::File(std::string name, std::string fileName, std::string contentType, Bytes content) {
    form.push_back(
        {std::move(name), std::string(AsText(content)), std::move(fileName), std::move(contentType)});
}

std::string HttpAnswer::Text() const {
    std::string_view text = AsText(body);
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    return std::string(text);
}

// Gives the first one when a name occurs more than once. The pointer leads into this answer and
// lasts no longer than its headers.
const std::string* HttpAnswer::Header(std::string_view name) const {
    for (const auto& [headerName, value] : headers)
        if (SameName(headerName, name)) return &value;
    return nullptr;
}

HttpTransfer::HttpTransfer(HttpRequest request, Path file)
    : request(std::move(request)), file(std::move(file)), beside(this->file), started(Clock::now()),
      lastProgress(started) {
    // The parameter of the same name has been moved from, hence this->. The clock runs from here
    // on, so time spent in the waiting list counts towards the limits.
    answer.address = this->request.address;
    // The first download of "map.zip" is written to "map.zip.1.part". It lies in the same folder,
    // so the final rename stays within one file system.
    beside += NextSuffix();
}

HttpTransfer::~HttpTransfer() {
    // Null when Prepare turned the address down. The handle goes first, as it still refers to the
    // header list and the form parts, which curl does not free with it.
    if (easy) curl_easy_cleanup(easy);
    curl_slist_free_all(headerList);
    curl_mime_free(parts);
}

// The result is false in every case, so that callers can return it directly; in a curl callback
// that becomes 0 bytes taken, which ends the transfer.
bool HttpTransfer::Fail(HttpFault fault, std::string error) {
    if (!answer.Ok()) return false; // the first fault is the cause of the others
    answer.fault = fault;
    answer.error = std::move(error);
    return false;
}

// When this returns false, the fault is already noted and only Finish may follow. Curl is given
// pointers to this object and its members, so the transfer must stay at its place in memory until
// the handle is gone.
bool HttpTransfer::Prepare(const Path& certificates) {
    std::optional<Address> parsed = Address::Parse(request.address);
    if (!parsed) return Fail(HttpFault::Transport, "this is no address");
    if (request.onlySafe && !parsed->IsSafe()) return Fail(HttpFault::Refused, "the address is not safe");
    easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, request.allowFiles ? "http,https,file" : "http,https");
    // Kept apart from the list above, so that no redirect can lead to a file even when files are
    // allowed.
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
    // Without it curl may use signals for its timeouts, which does not go well with several
    // threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // else giving up waits for the look-up of the host's name
    if (request.unpack) curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
    if (!certificates.empty()) curl_easy_setopt(easy, CURLOPT_CAINFO, certificates.c_str());

    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, errorText.data());
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, &HttpTransfer::OnHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &HttpTransfer::OnBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, &HttpTransfer::OnProgress);
    curl_easy_setopt(easy, CURLOPT_XFERINFODATA, this);
    // Curl leaves progress calls off by default. Without them lastProgress would stand still, and
    // even a busy transfer would run into its stall limit.
    curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
    // Called for every request on the way, redirects included, once the connection stands and
    // before anything is sent.
    curl_easy_setopt(easy, CURLOPT_PREREQFUNCTION, &HttpTransfer::BeforeSending);
    curl_easy_setopt(easy, CURLOPT_PREREQDATA, this);
    if (!PrepareHeaders()) return false;
    PrepareBody();
    return true;
}

bool HttpTransfer::PrepareHeaders() {
    headerList = curl_slist_append(headerList, "Expect:"); // waiting for leave to send costs a second
    for (const auto& [name, value] : request.headers) {
        if (name.empty() || HasControl(name) || name.find(':') != std::string::npos || HasControl(value))
            return Fail(HttpFault::Transport, "the header " + name + " cannot be sent");
        // Curl takes "Name:" as an order to leave the header out; "Name;" sends it with an empty
        // value.
        std::string line = value.empty() ? name + ";" : name + ": " + value;
        headerList = curl_slist_append(headerList, line.c_str());
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headerList);
    // The method goes into the request line as it is, where a blank or line break would spoil it.
    // An empty one passes and is chosen in PrepareBody.
    for (unsigned char letter : request.method)
        if (!std::isalpha(letter)) return Fail(HttpFault::Transport, "the method cannot be sent");
    return true;
}

// A form takes precedence over a body when the request has both.
void HttpTransfer::PrepareBody() {
    bool hasBody = !request.body.empty() || !request.form.empty();
    if (request.method.empty()) request.method = hasBody ? "POST" : "GET";
    if (!request.form.empty()) {
        PrepareForm();
    } else if (hasBody || request.method == "POST") {
        // The size is given because curl would otherwise measure up to the first zero byte, and a
        // body may hold any bytes. An empty POST comes here too and sends a length of 0.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        // Curl keeps only the pointer, so the body must stay unchanged in the request until the
        // transfer is over.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.data());
    }
    // HEAD needs its own option, or curl would wait for a body that never comes. For other methods
    // only the word is replaced: a PUT with a body is set up as a POST and a DELETE without one as
    // a GET, and each then gets its own name.
    if (request.method == "HEAD")
        curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
    else if (request.method != (hasBody ? "POST" : "GET") && request.method != "POST")
        curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method.c_str());
}

void HttpTransfer::PrepareForm() {
    bool hasFile = std::any_of(request.form.begin(), request.form.end(),
                               [](const auto& part) { return !part.fileName.empty(); });
    if (!hasFile) {
        // Fields a and b with the values 1 and 2 become "a=1&b=2". The text is built in a member
        // because curl does not copy it.
        for (const auto& part : request.form)
            form += (form.empty() ? "" : "&") + PercentEncode(part.name) + "=" + PercentEncode(part.content);
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(form.size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, form.data());
        return;
    }
    parts = curl_mime_init(easy);
    for (const auto& source : request.form) {
        curl_mimepart* part = curl_mime_addpart(parts);
        curl_mime_name(part, source.name.c_str());
        // Copies the content, and with its length given, zero bytes in a file survive.
        curl_mime_data(part, source.content.data(), source.content.size());
        if (!source.fileName.empty()) curl_mime_filename(part, source.fileName.c_str());
        if (!source.contentType.empty()) curl_mime_type(part, source.contentType.c_str());
    }
    // The parts must outlive the transfer; the destructor frees them.
    curl_easy_setopt(easy, CURLOPT_MIMEPOST, parts);
}

// A request that was safe stays so, however many redirects there are.
int HttpTransfer::BeforeSending(void* self, char*, char*, int, int) {
    auto& transfer = *static_cast<HttpTransfer*>(self);
    const char* address = nullptr;
    // The address about to be asked for, with relative redirects already resolved.
    curl_easy_getinfo(transfer.easy, CURLINFO_EFFECTIVE_URL, &address);
    std::optional<Address> parsed = Address::Parse(address ? address : "");
    bool isSecure = parsed && parsed->scheme == "https";
    // Compares with the step before: http to https is fine, but https to https to http ends at the
    // third request, before it is sent.
    if (transfer.wasSecure && !isSecure) {
        transfer.Fail(HttpFault::Transport, "the server leads from https to http");
        return CURL_PREREQFUNC_ABORT;
    }
    if (transfer.request.onlySafe && !(parsed && parsed->IsSafe())) {
        transfer.Fail(HttpFault::Refused, "the server leads to an address that is not safe");
        return CURL_PREREQFUNC_ABORT;
    }
    transfer.wasSecure = isSecure;
    return CURL_PREREQFUNC_OK;
}

std::size_t HttpTransfer::OnHeader(const char* data, std::size_t size, std::size_t count, void* self) {
    auto& transfer = *static_cast<HttpTransfer*>(self);
    auto& headers = transfer.answer.headers;
    std::string_view line(data, size * count);
    // A new status line begins a new answer.
    if (line.starts_with("HTTP/")) headers.clear(); // those so far belong to a redirect
    std::size_t colon = line.find(':');
    // The status line usually has no colon, nor has the blank line that ends the headers.
    // Returning the full size tells curl to go on.
    if (colon == std::string_view::npos) return size * count;
    std::string_view value = line.substr(colon + 1);
    // A value of blanks alone gives npos, which min cuts to its length, so it ends up empty.
    value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
    // The line still has its line break: " /a\r\n" becomes "/a". When nothing is left, npos + 1 is
    // 0 and the value is empty.
    value = value.substr(0, value.find_last_not_of(" \t\r\n") + 1);
    headers.emplace_back(line.substr(0, colon), value);
    if (transfer.request.onlySafe && EqualsIgnoringCase(line.substr(0, colon), "location")) {
        // Refused before anybody is connected to. BeforeSending knows what a relative address leads to.
        long status = 0;
        curl_easy_getinfo(transfer.easy, CURLINFO_RESPONSE_CODE, &status);
        // A relative address such as "/a" has no scheme, so it gives none here and is left to
        // BeforeSending.
        std::optional<Address> next = Address::Parse(value);
        // Only with a 3xx status does the header mean a redirect; a 201 may have one too.
        if (status / 100 == 3 && next && !next->IsSafe())
            return transfer.Fail(HttpFault::Refused, "the server leads to an address that is not safe");
    }
    return size * count;
}

std::size_t HttpTransfer::OnBody(const char* data, std::size_t size, std::size_t count, void* self) {
    auto& transfer = *static_cast<HttpTransfer*>(self);
    ByteView part = AsBytes({data, size * count});
    // Counts what curl hands over, which is already unpacked, so sizeLimit holds for the unpacked
    // answer.
    transfer.received += part.size();
    if (transfer.request.sizeLimit && transfer.received > transfer.request.sizeLimit) {
        transfer.Fail(HttpFault::TooLarge, "the answer is too large");
        // Taking fewer bytes than offered makes curl stop with a write error. Finish passes that
        // to Fail too, but the fault noted here stays.
        return 0;
    }
    long status = 0;
    curl_easy_getinfo(transfer.easy, CURLINFO_RESPONSE_CODE, &status);
    // The body of an error goes into the answer, where the caller can read it, and never into the
    // file.
    bool isStored = !transfer.file.empty() && status < 400;
    if (isStored) return transfer.Store(part) ? part.size() : 0;
    transfer.answer.body.insert(transfer.answer.body.end(), part.begin(), part.end());
    return part.size();
}

bool HttpTransfer::OpenOutput() {
    // Opened with the first bytes, so a request that fails earlier leaves no file behind.
    if (output >= 0) return true;
    if (file.has_parent_path()) MakeFolder(file.parent_path());
    // The numbers of the suffix start again with each run of the program, so a leftover of the
    // same name is possible; O_TRUNC empties it.
    output = open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
    return output >= 0 || FailToStore();
}

bool HttpTransfer::Store(ByteView part) {
    if (!OpenOutput()) return false;
    while (!part.empty()) {
        // May take only some of the bytes, so the loop goes on with the rest. A signal that
        // interrupts it is no failure.
        ssize_t count = write(output, part.data(), part.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return FailToStore();
        part = part.subspan(static_cast<std::size_t>(count));
    }
    return true;
}

bool HttpTransfer::FailToStore() {
    // Must come straight after the failed call, before another one changes errno.
    FileResult result{{errno, std::generic_category()}};
    return Fail(result.DiskFull() ? HttpFault::DiskFull : HttpFault::File, result.Why());
}

int HttpTransfer::OnProgress(void* self, std::int64_t total, std::int64_t loaded, std::int64_t,
                             std::int64_t sent) {
    auto& transfer = *static_cast<HttpTransfer*>(self);
    // Curl calls also when nothing has moved. Only a change in either direction counts, so a slow
    // upload does not stall but a silent server does.
    if (loaded + sent == transfer.moved) return 0;
    transfer.moved = loaded + sent;
    transfer.lastProgress = Clock::now();
    // The total is 0 while the size is unknown, and progress then stays at 0.
    float progress = total > 0 ? static_cast<float>(loaded) / static_cast<float>(total) : 0;
    // Reports steps of about a hundredth: after 0.50 the next is near 0.51. It also keeps progress
    // from going back when a redirect starts the count again.
    if (progress >= transfer.call.Progress() + 0.01f) transfer.call.SetProgress(progress);
    return 0;
}

// Notes the fault as well as answering, so a true must be followed by Finish. Fail returns false,
// hence the negation. A cancelled request counts as cancelled even if it is also late.
bool HttpTransfer::MustStop(Clock::time_point now) {
    if (call.link->cancelled) return !Fail(HttpFault::Cancelled, "the request was cancelled");
    if (now < NextDeadline()) return false;
    return !Fail(HttpFault::TimedOut, "the request timed out");
}

HttpTransfer::Clock::time_point HttpTransfer::NextDeadline() const {
    // With a limit of 90 seconds, a stall limit of 60 and the last progress at second 50, the
    // earlier of 90 and 110 counts: second 90.
    return std::min(After(started, request.timeLimit), After(lastProgress, request.stallLimit));
}

void HttpTransfer::Finish(int result) {
    // There is no handle when the address could not be parsed; the answer then keeps the address
    // of the request and the status 0.
    if (easy) {
        long status = 0;
        const char* address = nullptr;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        curl_easy_getinfo(easy, CURLINFO_EFFECTIVE_URL, &address);
        answer.status = static_cast<int>(status);
        // Copied, because the text belongs to the handle.
        if (address) answer.address = address;
    }
    // A stop by one of the callbacks ends up here too; Fail then keeps the fault they noted.
    if (result != CURLE_OK) {
        // Curl does not fill the buffer for every error, so its general text stands in.
        const char* why = errorText[0] ? errorText.data() : curl_easy_strerror(static_cast<CURLcode>(result));
        bool isRefused = request.onlySafe && result == CURLE_UNSUPPORTED_PROTOCOL; // led to a file, for one
        Fail(result == CURLE_OPERATION_TIMEDOUT ? HttpFault::TimedOut
             : isRefused                        ? HttpFault::Refused
                                                : HttpFault::Transport,
             why);
    }
    if (answer.status >= 400)
        Fail(HttpFault::Status, "the server answered with status " + std::to_string(answer.status));
    // Without a file to store, the answer is given right here on the network thread.
    if (file.empty()) return call.Finish(std::move(answer));
    // Without a body OnBody never ran, so nothing is open yet. Should opening fail, the answer
    // gets that fault.
    if (answer.Ok()) OpenOutput(); // an empty file is a file too
    // Captures everything by value, as the transfer is destroyed soon after this returns. The
    // exchange hands the open file over to the task, which closes it.
    RunOnPool([call = call, answer = std::move(answer), output = std::exchange(output, -1), beside = beside,
               file = file]() mutable {
        StoreDownload(answer, output, beside, file);
        call.Finish(std::move(answer));
    });
}

// On a pool thread, because a disk may take its time.
void HttpTransfer::StoreDownload(HttpAnswer& answer, int output, const Path& beside, const Path& file) {
    // Nothing was opened, so there is nothing to tidy up. The answer has its fault by then, since
    // a good one always comes with an open file.
    if (output < 0) return;
    // The order matters: the data reaches the disk before the rename puts it under the real name,
    // so a crash cannot leave half a file there. Until the rename an older file stays as it was.
    bool done = answer.Ok() && fsync(output) == 0 && rename(beside.c_str(), file.c_str()) == 0;
    if (answer.Ok() && !done) {
        // Reads errno before close and unlink can change it.
        FileResult result{{errno, std::generic_category()}};
        answer.fault = result.DiskFull() ? HttpFault::DiskFull : HttpFault::File;
        answer.error = result.Why();
    }
    close(output);
    // After a rename the temporary name is gone; in all other cases the unfinished file is
    // removed.
    if (!done) unlink(beside.c_str());
}

} // namespace engine
