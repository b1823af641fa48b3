#pragma once

#include "engine/text/Font.h"
#include "framework/core/utilities/TextUtility.h"

namespace Nembrio::Localization {

enum class WrapMode { NotAllowed = 0, Allowed = 1 };

// What a label is to say and how; templates write these as attributes of the label.
struct LabelSettings {
    std::string localizedStringKey;
    std::string nonLocalizedText;
    bool useNonLocalizedTextInput = false;  // shows the raw text, not the key's
    bool isNonLocalizedTextLiteral = false; // it is no format, whatever parameters there are
    std::vector<std::string> parameters;
    Utility::TextCaseFormat caseFormat = Utility::TextCaseFormat::Raw;

    WrapMode wrapMode = WrapMode::NotAllowed;
    int maxWrapLines = 0; // 0: any number

    engine::Ref<engine::Font> initialFont;       // as designed; another one may have to stand in for it
    bool useLanguageFontForNonLocalized = false; // a raw text gets the font that translated ones would get
    bool alwaysApplyBiDi = false;                // without effect: the characters decide the direction
};

} // namespace Nembrio::Localization
