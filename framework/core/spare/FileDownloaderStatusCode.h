#pragma once

#include <string_view>

namespace Nembrio::Web {

// How a download ended.
struct FileDownloaderStatusCode {
    enum : int {
        Success = 0,
        UnknownError = 1,
        Timeout = 2,
        FileSaveFailed = 100,
        NoSpaceOnDisk = 101,
        FileAlreadyExist = 102,
        BadWebRequest = 400,
        WebRequestCanceled = 401,
        ServerError = 500,
    };

    static std::string_view GetMessage(int code); // empty for other numbers
    static int AnalyzeHttpStatusCode(int status);
};

} // namespace Nembrio::Web
