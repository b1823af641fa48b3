#pragma once

#include "engine/net/Http.h"
#include "engine/reflect/Describe.h"
#include "framework/core/spare/FileDownloaderStatusCode.h"
#include "framework/core/utilities/FileUtility.h"

namespace Nembrio::Web {

// Fetches one file; an older one stays until all of the new one is there. Make it with engine::Make, set it
// up, start it and read it in its events; it lives until they are over. They come on a pool thread unless the
// main one is asked for.
class FileDownloadRequest final : public engine::Described {
    DESCRIBED(FileDownloadRequest)

public:
    static constexpr int DefaultTimeout = 60'000; // milliseconds without progress
    inline static bool DispatchEventsToMainThreadByDefault = false;

    FileDownloadRequest(std::string fileUrl, std::string destinationPath, int timeout = DefaultTimeout);
    FileDownloadRequest(std::string fileUrl, std::string_view destinationPath,
                        Utility::TargetDirectory target, int timeout = DefaultTimeout);
    // The file keeps the name that it has in the address.
    FileDownloadRequest(const std::string& fileUrl, Utility::TargetDirectory target,
                        int timeout = DefaultTimeout);

    bool OverwriteIfExists = false;
    bool DispatchEventsInMainThread = DispatchEventsToMainThreadByDefault;

    void StartDownload();
    void CancelDownload();

    float DownloadProgress() const { return progress; } // 0 to 1
    bool Completed() const { return isCompleted; }
    const std::string& Error() const { return error; }
    int StatusCode() const { return statusCode; } // a FileDownloaderStatusCode

    engine::Event<> DownloadProgressChanged;
    engine::Event<float> DownloadProgressChangedTo;
    engine::Event<> Succeeded;
    engine::Event<> Failed;
    engine::Event<> Executed; // after either

private:
    void Follow(const engine::HttpCall& running);
    void ReportProgress(float fraction);
    void Finish(const engine::HttpAnswer& answer);
    void FailRequest(std::string message, int code);
    void Complete(std::string message, int code);
    void Dispatch(std::function<void()> report);

    std::string fileUrl;
    std::string destinationPath;
    int timeout;
    std::optional<engine::HttpCall> call;
    std::atomic<float> progress = 0;
    std::atomic<bool> isCompleted = false;
    std::string error;
    int statusCode = FileDownloaderStatusCode::Success;
};

} // namespace Nembrio::Web
