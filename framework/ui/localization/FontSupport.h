#pragma once

#include "engine/text/Font.h"

namespace Nembrio::Localization {

// Remembers which characters each language needs, and which fonts have them all.
class FontSupport {
public:
    using Texts = std::vector<std::string>;

    // The texts are asked for once for each language.
    bool Supports(const engine::Ref<engine::Font>& font, const std::string& languageName,
                  const std::function<Texts()>& allTexts);

private:
    struct Needs {
        Texts texts;
        std::map<char32_t, std::size_t> characters; // each with the first text that has it
        std::unordered_map<engine::Handle<engine::Font>, bool> checkedFonts;
    };

    static bool HasAll(const engine::Ref<engine::Font>& font, const Needs& needs);

    std::map<std::string, Needs> languages;
};

} // namespace Nembrio::Localization
