/*
 * Takes one download from its first checks to its final events. StartDownload turns away an empty
 * path or an unwanted overwrite; otherwise it starts the call and hands Follow to a pool thread,
 * which polls until the call is done and gives the answer to Finish. Both ways end in Complete,
 * which stores the result and then raises the events through Dispatch. Options and listeners must
 * be set before StartDownload.
 */
#include "framework/core/spare/FileDownloadRequest.h"

#include "engine/base/WorkerPool.h"
#include "engine/net/Address.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Web {

using namespace engine;
using Code = FileDownloaderStatusCode;
using Utility::FileUtility;

DESCRIBE(FileDownloadRequest) {
    c.Base<Described>();
}

namespace {

constexpr std::chrono::milliseconds ProgressInterval(20);

// Empty when the address ends in something that is no name of a file.
std::string PathForAddress(const std::string& url, Utility::TargetDirectory target) {
    // An address that can't be parsed gives an empty path too. StartDownload later reports that
    // path as BadWebRequest, since a constructor has no listeners yet.
    std::optional<Address> address = Address::Parse(url);
    std::string name = address ? address->LastPart() : "";
    return name.empty() || name == "." || name == ".." ? "" : FileUtility::GetGlobalPathToFile(name, target);
}

} // namespace

FileDownloadRequest::FileDownloadRequest(std::string fileUrl, std::string destinationPath, int timeout)
    : fileUrl(std::move(fileUrl)), destinationPath(std::move(destinationPath)), timeout(timeout) {}

FileDownloadRequest::FileDownloadRequest(std::string fileUrl, std::string_view destinationPath,
                                         Utility::TargetDirectory target, int timeout)
    : FileDownloadRequest(std::move(fileUrl), FileUtility::GetGlobalPathToFile(destinationPath, target),
                          timeout) {}

FileDownloadRequest::FileDownloadRequest(const std::string& fileUrl, Utility::TargetDirectory target,
                                         int timeout)
    : FileDownloadRequest(fileUrl, PathForAddress(fileUrl, target), timeout) {}

void FileDownloadRequest::StartDownload() {
    // Failures found here raise their events before StartDownload returns, unless
    // DispatchEventsInMainThread is set.
    if (destinationPath.empty())
        return FailRequest(std::string(Code::GetMessage(Code::BadWebRequest)), Code::BadWebRequest);
    if (!OverwriteIfExists && Exists(destinationPath)) {
        return FailRequest(Format("Destination target file ({0}) exists. Set OverwriteIfExists to true, "
                                  "if you want to enable file overwrites.",
                                  destinationPath),
                           Code::FileAlreadyExist);
    }
    HttpRequest request(fileUrl);
    // Milliseconds become seconds; the divisor is a double, so 1500 gives 1.5 and not 1.
    request.stallLimit = timeout / 1000.0;
    call = http.Download(request, destinationPath);
    // The Ref keeps this object alive while the pool thread follows the call, even when the caller
    // lets go of it.
    RunOnPool([self = Ref<FileDownloadRequest>(this), running = *call] { self->Follow(running); });
}

void FileDownloadRequest::CancelDownload() {
    // Only asks the call to stop: Follow still waits for its end and reports the outcome. Without
    // a started call nothing happens.
    if (call) call->Cancel();
}

void FileDownloadRequest::Follow(const HttpCall& running) {
    while (!running.IsDone()) {
        ReportProgress(running.Progress());
        std::this_thread::sleep_for(ProgressInterval);
    }
    ReportProgress(running.Progress());
    Finish(running.Value());
}

void FileDownloadRequest::ReportProgress(float fraction) {
    // Progress starts at 0 and an unchanged value raises nothing: readings of 0, 0.5, 0.5 and 1
    // give two reports.
    if (progress.exchange(fraction) == fraction) return;
    Dispatch([this, fraction] {
        DownloadProgressChanged.Raise();
        DownloadProgressChangedTo.Raise(fraction);
    });
}

void FileDownloadRequest::Finish(const HttpAnswer& answer) {
    switch (answer.fault) {
    case HttpFault::None: return Complete("", Code::Success);
    case HttpFault::TimedOut: return FailRequest("Request timed out.", Code::Timeout);
    case HttpFault::Cancelled: return FailRequest("Request has been cancelled.", Code::WebRequestCanceled);
    case HttpFault::DiskFull:
        Log::Error("Can't start download, because disk is full");
        return FailRequest("There is no space on the disk to download the file", Code::NoSpaceOnDisk);
    case HttpFault::File:
        return FailRequest("Unhandled IO exception during file download.\n" + answer.error + " ",
                           Code::FileSaveFailed);
    default: return FailRequest(answer.error, Code::AnalyzeHttpStatusCode(answer.status));
    }
}

void FileDownloadRequest::FailRequest(std::string message, int code) {
    // A fault that came with status 200 is analyzed as Success; it becomes UnknownError here, so
    // that Complete raises Failed.
    Complete(std::move(message), code == Code::Success ? Code::UnknownError : code);
}

void FileDownloadRequest::Complete(std::string message, int code) {
    // Message and code are written before isCompleted, so whoever sees Completed() return true can
    // read both.
    error = std::move(message);
    statusCode = code;
    isCompleted = true;
    Dispatch([this, code] {
        (code == Code::Success ? Succeeded : Failed).Raise();
        Executed.Raise();
    });
}

void FileDownloadRequest::Dispatch(std::function<void()> report) {
    if (!DispatchEventsInMainThread) return report();
    // The report holds a bare this, so kept has to keep the object alive until it has run.
    engine::Run([kept = Ref<FileDownloadRequest>(this), report = std::move(report)] { report(); });
}

} // namespace Nembrio::Web
