// Names what is wrong with content/Core/texts.

#include "engine/base/Text.h"
#include "framework/core/config/Config.h"
#include "framework/core/utilities/FontUtility.h"
#include "framework/ui/localization/Translation.h"
#include "tests/support/TextTest.h"

namespace Nembrio::Localization {
namespace {

using namespace engine;

class DeliveredTexts : public TextTest {
protected:
    DeliveredTexts() {
        StartCore();
        languages = Core::Config()->GetPropertyTree("localization/languageTranslationsCollection");
        for (const auto& [language, texts] : languages->PropertyTrees()) {
            for (const auto& [key, text] : texts->Properties()) keys.insert(key);
        }
    }

    // The numbers of the parameters that a text shows.
    static std::string PlacesOf(const std::string& text) try {
        std::vector<std::string> marks;
        for (int i = 0; i < 20; ++i) marks.push_back(Format("\1{0};", i));
        std::string filled = FillIn(text, marks), places;
        for (const std::string& mark : marks) places += Contains(filled, mark) ? mark.substr(1) : "";
        return places;
    } catch (const FormatError& error) {
        ADD_FAILURE() << text << ": " << error.what();
        return "";
    }

    Ref<PropertyTree> languages;
    std::set<std::string> keys;
};

TEST_F(DeliveredTexts, AreCompleteInEveryLanguage) {
    std::set<std::string> offered;
    for (const Ref<ILanguage>& language : Texts().GetAllLanguages()) {
        std::string name = Culture::Invariant().Lower(language->Name());
        offered.insert(name);
        for (const std::string& key : keys) {
            Ref<PropertyTree::Property> text = languages->GetProperty(name + "/" + key);
            Ref<PropertyTree::Property> english = languages->GetProperty("english/" + key);
            if (!text || IsBlank(text->Value()))
                ADD_FAILURE() << "\"" << key << "\" has no text in " << name;
            else if (english && PlacesOf(*text) != PlacesOf(*english))
                ADD_FAILURE() << "\"" << key << "\" has other parameters in " << name << " than in english";
        }
    }
    for (const auto& [name, texts] : languages->PropertyTrees()) {
        EXPECT_TRUE(offered.contains(name)) << "there are texts in " << name << ", which is not offered";
    }
}

TEST_F(DeliveredTexts, CoverTheKeysInTemplates) {
    constexpr std::string_view attribute = "localizedStringKey=\"";
    for (const Path& folder : folders.content) {
        for (const Path& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.extension() != ".xml") continue;
            std::vector<std::string> parts = Split(*ReadText(file), attribute);
            for (const std::string& part : std::span(parts).subspan(1)) {
                std::string key = part.substr(0, part.find('"'));
                bool isFormat = Contains(key, "{0"); // of a label that counts
                EXPECT_TRUE(key.empty() || isFormat || keys.contains(key)) << file << ": no text for " << key;
            }
        }
    }
}

TEST_F(DeliveredTexts, HaveAllTheirLettersInTheDefaultFont) {
    Ref<Font> font = Utility::FontUtility::DefaultFont();
    for (const Ref<ILanguage>& language : Texts().GetAllLanguages()) {
        EXPECT_TRUE(Texts().FontSupportsLanguage(font, language)) << language->Name();
        EXPECT_TRUE(font->Prepare(language->TranslatedName())) << language->Name();
    }
}

} // namespace
} // namespace Nembrio::Localization
