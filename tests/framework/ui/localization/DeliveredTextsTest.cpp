// Names what is wrong with content/Core/texts.

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "framework/core/config/Config.h"
#include "framework/core/utilities/FontUtility.h"
#include "framework/ui/localization/Translation.h"
#include "tests/support/TextTest.h"

#include <regex>

namespace Nembrio::Localization {
namespace {

using namespace engine;

// Loads the delivered texts and gathers the keys of all languages in one set, so a key that one
// language lacks is still known from another.
class DeliveredTexts : public TextTest {
protected:
    DeliveredTexts() {
        StartCore();
        languages = Core::Config()->GetPropertyTree("localization/languageTranslationsCollection");
        // The collection holds one tree for each language, and its properties map a key to its
        // text.
        for (const auto& [language, texts] : languages->PropertyTrees()) {
            for (const auto& [key, text] : texts->Properties()) keys.insert(key);
        }
    }

    // The numbers of the parameters that a text shows.
    static std::string PlacesOf(const std::string& text) try {
        // Fills the text with twenty marks and looks for those that come out. The control
        // character and the semicolon enclose the number, so the mark of 1 is not found inside
        // that of 11. Both "{1} of {0}" and "{0}: {1}" give "0;1;", as neither order nor
        // repetition counts.
        std::vector<std::string> marks;
        for (int i = 0; i < 20; ++i) marks.push_back(Format("\1{0};", i));
        std::string filled = FillIn(text, marks), places;
        for (const std::string& mark : marks) places += Contains(filled, mark) ? mark.substr(1) : "";
        return places;
    } catch (const FormatError& error) {
        // A malformed text is reported here and then counts as one without parameters, so the test
        // goes on to the remaining keys.
        ADD_FAILURE() << text << ": " << error.what();
        return "";
    }

    void ExpectText(const std::string& key, const Path& file) const {
        bool isFormat = Contains(key, "{"); // of a label that counts, or a template's parameter
        EXPECT_TRUE(key.empty() || isFormat || keys.contains(key)) << file << ": no text for " << key;
    }

    Ref<PropertyTree> languages;
    std::set<std::string> keys;
};

TEST_F(DeliveredTexts, AreCompleteInEveryLanguage) {
    std::set<std::string> offered;
    for (const Ref<ILanguage>& language : Texts().GetAllLanguages()) {
        // The trees are looked up by names in lower case, as in "english/".
        std::string name = Culture::Invariant().Lower(language->Name());
        offered.insert(name);
        for (const std::string& key : keys) {
            Ref<PropertyTree::Property> text = languages->GetProperty(name + "/" + key);
            Ref<PropertyTree::Property> english = languages->GetProperty("english/" + key);
            // A key that english lacks has nothing to be compared with, so just its presence is
            // checked.
            if (!text || IsBlank(text->Value()))
                ADD_FAILURE() << "\"" << key << "\" has no text in " << name;
            else if (english && PlacesOf(*text) != PlacesOf(*english))
                ADD_FAILURE() << "\"" << key << "\" has other parameters in " << name << " than in english";
        }
    }
    // The other direction: a tree whose language is not offered would otherwise go unnoticed.
    for (const auto& [name, texts] : languages->PropertyTrees()) {
        EXPECT_TRUE(offered.contains(name)) << "there are texts in " << name << ", which is not offered";
    }
}

TEST_F(DeliveredTexts, WriteNumbersAsTheCountersBesideThem) {
    // Finds digits grouped in threes by a dot, a comma or a no-break space (two bytes in UTF-8),
    // and plain runs of four digits or more. So "24000" is found too and fails in English, where
    // "24,000" is expected. A year such as 2024 would count as a number as well.
    const std::regex thousands(R"(\d{1,3}((\.|,|\xC2\xA0)\d{3})+|\d{4,})");
    for (const Ref<ILanguage>& language : Texts().GetAllLanguages()) {
        for (const std::string& key : keys) {
            std::string text = Texts().GetString(key, language);
            // The iterator refers to the text it searches, so that text has to be a local variable
            // that outlives the loop.
            for (std::sregex_iterator found(text.begin(), text.end(), thousands), end; found != end;
                 ++found) {
                std::string digits = found->str();
                // Drops the separators, including both bytes of a no-break space, before the
                // number is written anew in the manner of the language.
                std::erase_if(digits, [](char c) { return !IsDigit(char32_t(c)); });
                EXPECT_EQ(found->str(), Format(language->CultureInfo(), "{0:N0}", *ParseInt(digits)))
                    << key << " in " << language->Name();
            }
        }
    }
}

TEST_F(DeliveredTexts, CoverTheKeysInTemplates) {
    // The lambda calls itself for the children, which needs a std::function with a name it can
    // capture by reference.
    std::function<void(const XmlNode&, const Path&)> visit = [&](const XmlNode& node, const Path& file) {
        for (const auto& [name, key] : node.attributes) {
            // The attributes text and title are taken for keys on a "use" node alone;
            // localizedStringKey is one on any node.
            if (name == "localizedStringKey" || (node.name == "use" && (name == "text" || name == "title")))
                ExpectText(key, file);
        }
        for (const XmlNode& child : node.children) visit(child, file);
    };
    for (const Path& folder : folders.content) {
        for (const Path& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.string().ends_with(".template.xml") || file.string().ends_with(".scene.xml"))
                visit(XmlNode::Read(*ReadText(file)), file);
        }
    }
}

// A quoted word is a key when it begins like those of a feature, or stands where only keys do.
TEST_F(DeliveredTexts, CoverTheKeysInCodeAndConfiguration) {
    std::set<std::string> features;
    for (const std::string& key : keys) {
        // Keeps the part up to and including the first dot, so "test.cars" gives "test.".
        if (Contains(key, ".")) features.insert(key.substr(0, key.find('.') + 1));
    }
    auto isKey = [&](const std::string& before, const std::string& word, const std::string& after) {
        // A word that ends in a dot or is followed by a plus is a piece of a longer key put
        // together at run time, so it can't be looked up.
        if (word.ends_with('.') || word.ends_with(".json") || after.starts_with(" +")) return false;
        // For a word without a dot, find gives npos, and adding 1 makes that 0. The empty
        // beginning is not among the features, as those end in a dot.
        if (features.contains(word.substr(0, word.find('.') + 1)) && !Contains(word, " ")) return true;
        // Leaving out the first letter matches both "label" and "Label".
        return before.ends_with("abel->SetText(") || before.ends_with("Localization()->GetString(") ||
               before.ends_with("->GetStringFormat(");
    };
    // These paths are relative, so the test has to run from the folder that contains both.
    for (const char* folder : {"game", "content/Core/config"}) {
        for (const Path& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.extension() != ".cpp" && file.extension() != ".h" && file.extension() != ".json")
                continue;
            for (const std::string& line : Split(*ReadText(file), "\n")) {
                std::vector<std::string> parts = Split(line, "\"");
                // Splitting at the quotes puts quoted words at odd places: SetText("a", "b") has
                // them at 1 and 3. The part after the word must exist, and a comment sign in front
                // of a word ends the line's search.
                for (std::size_t i = 1; i + 1 < parts.size() && !Contains(parts[i - 1], "//"); i += 2) {
                    if (isKey(parts[i - 1], parts[i], parts[i + 1])) ExpectText(parts[i], file);
                }
            }
        }
    }
}

TEST_F(DeliveredTexts, HaveAllTheirLettersInTheDefaultFont) {
    Ref<Font> font = Utility::FontUtility::DefaultFont();
    for (const Ref<ILanguage>& language : Texts().GetAllLanguages()) {
        EXPECT_TRUE(Texts().FontSupportsLanguage(font, language)) << language->Name();
        // This name comes from the language itself and not from its texts, so its letters are
        // checked separately.
        EXPECT_TRUE(font->Prepare(language->TranslatedName())) << language->Name();
    }
}

} // namespace
} // namespace Nembrio::Localization
