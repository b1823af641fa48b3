/*
 * Tells the format of a sound file from the ending of its path alone, without opening the file.
 */
#pragma once

#include <filesystem>

namespace Nembrio::Audio::SupportedSoundFileTypes {

// The numbers are fixed and have gaps, so they can't serve as indexes.
enum class FileType {
    Unknown = 0,
    Aiff = 2,
    It = 10,
    Mod = 12,
    Mpeg = 13,
    OggVorbis = 14,
    S3m = 17,
    Wav = 20,
    Xm = 21
};

// By the ending, which must be in lower case.
inline FileType GetAudioType(const std::filesystem::path& path) {
    using enum FileType;
    static constexpr std::pair<std::string_view, FileType> types[] = {
        {".ogg", OggVorbis}, {".mp3", Mpeg}, {".aif", Aiff}, {".wav", Wav},
        {".xm", Xm},         {".mod", Mod},  {".it", It},    {".s3m", S3m}};
    // Only the last ending counts: "theme.ogg.wav" is Wav, and "theme" is Unknown.
    for (const auto& [ending, type] : types) {
        if (path.extension() == ending) return type;
    }
    return Unknown;
}

} // namespace Nembrio::Audio::SupportedSoundFileTypes
