#pragma once

#include "engine/base/Culture.h"

namespace Nembrio::Localization {

// The languages that a machine can be set to; their names are the identifiers in the configuration.
enum class SystemLanguage {
    // clang-format off
    Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch, English, Estonian,
    Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian, Italian, Japanese,
    Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian, SerboCroatian, Slovak,
    Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese, ChineseSimplified, ChineseTraditional,
    Unknown
    // clang-format on
};

SystemLanguage SystemLanguageOf(engine::Culture culture);
std::string ToText(SystemLanguage language);

} // namespace Nembrio::Localization
