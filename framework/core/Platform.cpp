/*
 * Tells which platform the program was built for from a number in a resource file, read at the
 * first question and then kept.
 */
#include "framework/core/Platform.h"

#include "engine/base/Number.h"
#include "engine/scene/Resources.h"

namespace Nembrio {

using namespace engine;

int Platform::Current() {
    // A missing file gives -2, still below 0, so it is looked for again at the next call; an
    // unreadable number gives 0 and is kept.
    if (current < 0) ReloadCurrentPlatformFile();
    return current;
}

std::string_view Platform::GetPlatformName(int platform) {
    switch (platform) {
    case iOS: return "iOS";
    case tvOS: return "tvOS";
    case Android: return "Android";
    case Amazon: return "Amazon";
    // Also the name for Windows, which shares the number 5.
    case WindowsStore: return "WindowsStore";
    case macOS: return "macOS";
    case WindowsStandalone: return "WindowsStandalone";
    case Linux: return "Linux";
    case WebGL: return "WebGL";
    case SamsungTV: return "SamsungTV";
    case Switch: return "Nintendo Switch";
    default: return "Unknown";
    }
}

int Platform::ReadPlatformFile() {
    auto file = resources.Load<TextResource>(PlatformFileResourcePath);
    return file ? ParseInt(file->text).value_or(Unknown) : MissingPlatformFile;
}

} // namespace Nembrio
