/*
 * Turns result codes into fixed messages, and HTTP statuses into result codes.
 */
#include "framework/core/spare/FileDownloaderStatusCode.h"

namespace Nembrio::Web {

// The views point at string literals, so they stay valid for the whole run.
std::string_view FileDownloaderStatusCode::GetMessage(int code) {
    switch (code) {
    case Success: return "File has been successfully downloaded.";
    case UnknownError: return "Unknown file downloading error.";
    case Timeout: return "Request timed out.";
    case FileSaveFailed: return "Unknown error while saving file on disk.";
    case NoSpaceOnDisk: return "Not enough space on disk to save file.";
    case FileAlreadyExist:
        return "Destination target file exists. Set OverwriteIfExists to true, if you want to enable file "
               "overwrites";
    case BadWebRequest: return "Invalid web request.";
    case WebRequestCanceled: return "Web request has been cancelled.";
    case ServerError: return "Unknown server error.";
    default: return "";
    }
}

int FileDownloaderStatusCode::AnalyzeHttpStatusCode(int status) {
    // Integer division leaves the first digit of a three-digit status: 204 gives 2 and Success,
    // 503 gives 5 and ServerError. The rest, such as 404, 301 or 0, becomes BadWebRequest.
    if (status / 100 == 2) return Success;
    return status / 100 == 5 ? ServerError : BadWebRequest;
}

} // namespace Nembrio::Web
