/*
 * Checks how the localization service chooses, saves and changes its language, and how texts,
 * fonts, observers and templates depend on it. The tests of the choice start the core, stop it and
 * start it again with other settings, so that what was saved meets a new configuration. The others
 * work on a running core and compare texts before and after a change. Messages that a test
 * provokes are announced with Expect beforehand.
 */
#include "framework/core/services/IDataService.h"
#include "framework/ui/localization/SystemLanguage.h"
#include "framework/ui/spare/LocalizationCommands.h"
#include "framework/ui/spare/LocalizedTextSetter.h"
#include "tests/support/TextTest.h"

namespace Nembrio::Localization {

using namespace engine;

// Hands a change of language on to a function, so each test can decide what its observer does.
class Observer : public Described, public ILanguageChangeObserver {
    DESCRIBED(Observer)

public:
    explicit Observer(std::function<void()> act) : act(std::move(act)) {}
    void OnLanguageChanged(const Ref<ILanguage>&) override { act(); }

private:
    std::function<void()> act;
};
DESCRIBE(Observer) {}

namespace {

class LocalizationTest : public TextTest {
protected:
    static std::string Saved() {
        // Gives "none" when nothing has been saved, which can't be mistaken for a language.
        return *Core::Data()->GetProperty<std::string>("localeLang", "none",
                                                       Core::Data()->DefaultLocalContainerKey());
    }
    static std::string Active() { return Texts().ActiveLanguage()->Name(); }
};

// The order of the bases matters: MachineLanguage is constructed before the fixture and destroyed
// after it.
struct JapaneseMachineTest : MachineLanguage, LocalizationTest {
    JapaneseMachineTest() : MachineLanguage("ja_JP.UTF-8") {}
};
struct GermanMachineTest : MachineLanguage, LocalizationTest {
    GermanMachineTest() : MachineLanguage("de_DE.UTF-8") {}
};

TEST_F(JapaneseMachineTest, TheFirstStartTakesItsLanguageAndSavesIt) {
    StartCore();
    EXPECT_EQ(Active(), "Japanese");
    StopCore();
    StartCoreWith(R"({"localization": {"forceDefaultLanguage": true}})"); // would be English without a save
    EXPECT_EQ(Active(), "Japanese");
    EXPECT_EQ(Saved(), "Japanese");
}

TEST_F(GermanMachineTest, TheSavedLanguageWinsAsLongAsItIsOffered) {
    StartCore();
    EXPECT_EQ(Active(), "German");
    // The name is found whatever its case, and the choice outlasts the restart although the
    // machine is German.
    Texts().SetActiveLanguage("JAPANESE");
    RestartCore();
    EXPECT_EQ(Active(), "Japanese");

    StopCore();
    Expect("Language `Japanese` is in config, but is unsupported.");
    Expect("There's no language with identifier: 'English'");
    // The saved language is no longer supported, and neither German nor English is in the list.
    // The service ends with EnglishUK, although Polish comes first, and saves it in place of
    // Japanese.
    StartCoreWith(R"({"localization": {"languages": [
        {"name": "Polish"}, {"name": "Japanese", "isSupported": false}, {"name": "EnglishUK"}]}})");
    EXPECT_EQ(Active(), "EnglishUK");
    EXPECT_EQ(Saved(), "EnglishUK");
}

TEST_F(LocalizationTest, AMachineWithoutLanguageGetsTheDefaultOneAndSavesIt) {
    StartCoreWith(R"({"localization": {"defaultLanguage": "Polish"}})");
    EXPECT_EQ(Active(), "Polish");
    RestartCore();
    // Read after a restart, so the value must have outlived the core that chose it.
    EXPECT_EQ(Saved(), "Polish");
}

TEST(SystemLanguage, FollowsFromTheCulture) {
    // The region decides between the two Chinese scripts, a culture without a region is enough for
    // Vietnamese, and one without an entry gives Unknown.
    const std::pair<const char*, const char*> cases[] = {
        {"ja_JP", "Japanese"},          {"he_IL", "Hebrew"},
        {"nb_NO", "Norwegian"},         {"vi", "Vietnamese"},
        {"zh_SG", "ChineseSimplified"}, {"zh_TW", "ChineseTraditional"},
        {"hi_IN", "Unknown"},           {"", "Unknown"}};
    for (auto [culture, name] : cases) EXPECT_EQ(ToText(SystemLanguageOf(*Culture::Find(culture))), name);
}

TEST_F(LocalizationTest, AMissingTextShowsItsKeyAndAMissingParameterThrows) {
    StartWithTexts();
    // A parameter is inserted as it is, even if it looks like a place itself, and one too many is
    // ignored.
    EXPECT_EQ(Texts().GetStringFormat("test.hello", {"{0}", "surplus"}), "Hello {0}!");
    EXPECT_THROW(Texts().GetStringFormat("test.hello", {}), FormatError);
    // An empty key gives an empty text and no message, unlike the missing key below.
    EXPECT_EQ(Texts().GetString(""), "");
    Expect("Key 'test.cars' not found in localization data for 'German'");
    EXPECT_EQ(Texts().GetString("test.cars", "german"), "test.cars");
}

TEST_F(LocalizationTest, AFontIsCheckedOutsideThePlacesForParametersAndOnlyOnce) {
    // In English the Japanese letter stands inside a place for a parameter, and the direction
    // marks need no glyph, so the font passes; the broken brackets of "b" are reported but don't
    // fail it. In German the doubled brackets make the letter part of the text. French is refused
    // by the configuration alone.
    StartCoreWith(R"({"localization": {
        "fontsConfiguration": [{"fontName": "Latin", "unsupportedLanguages": ["French"]}],
        "languageTranslationsCollection": {
            "english": {"a": "{0:車} {{x}} \u2067marks\u2069", "b": "{0}}"}, "german": {"a": "{{車}}"}}}})");
    Ref<Font> latin = resources.Load<Font>("Fonts/Latin");
    Expect("Incorrect curly brackets sequence in phrase '{0}}'");
    Expect("Unsupported character '車' (36554) in text \"{{車}}\"");
    // The messages are expected once for two rounds, so the second must use the remembered
    // results.
    for (int round = 0; round < 2; ++round) {
        EXPECT_TRUE(Texts().ValidateFont(latin, "English"));
        EXPECT_FALSE(Texts().ValidateFont(latin, "German"));
        EXPECT_FALSE(Texts().ValidateFont(latin, "French"));
    }
}

TEST_F(LocalizationTest, AChangeReachesAllThoughObserversFailOrAddOthers) {
    StartWithTexts();
    std::vector<Handle<UI::Label>> labels;
    auto addTen = [&] {
        for (int i = 0; i < 10; ++i) labels.push_back(Add(R"(localizedStringKey="test.car")"));
    };
    addTen();
    Observer failing([] { throw std::runtime_error("out of ink"); });
    // Adds ten labels in the middle of the change, and these must show the new language too.
    Observer opening(addTen);
    Texts().RegisterILanguageChangeObserver(&failing);
    Texts().RegisterILanguageChangeObserver(&opening);
    // The observer is destroyed at the end of this statement, so the service must not call it
    // afterwards.
    Texts().RegisterILanguageChangeObserver(&*std::make_unique<Observer>([] { FAIL() << "it is gone"; }));
    int changes = 0;
    Subscription counting = Texts().LanguageChanged.Add([&](const Ref<ILanguage>&) { ++changes; });

    Expect("out of ink");
    Texts().SetActiveLanguage(SystemLanguage::German);
    // The language is already active, so no second change is announced. Otherwise ten more labels
    // would appear as well.
    Texts().SetActiveLanguage("German");
    EXPECT_EQ(changes, 1);
    ASSERT_EQ(labels.size(), 20u);
    for (const Handle<UI::Label>& label : labels) EXPECT_EQ(label->Text(), "Auto");
}

TEST_F(LocalizationTest, ATextIsMadeOnceForABatchOfChanges) {
    StartWithTexts();
    LocalizedText text("[{0}|{1}|{2}]", false);
    int marked = 0, made = 0;
    Subscription marking = text.BecameDirty.Add([&] { ++marked; });
    Subscription making = text.ValueUpdated.Add([&] { ++made; });
    text.BeginBatchEdit();
    // The last parameter is set first, and the one never set leaves an empty place in the result.
    text.SetRawStringParameter(2, "raw");
    text.SetLocalizedStringParameter(0, "test.car");
    EXPECT_EQ(text.ToString(), "");
    text.EndBatchEdit();
    EXPECT_EQ(text.ToString(), "[car||raw]");
    // Two changes mark the text twice, but it is made once, when the batch ends.
    EXPECT_EQ(std::pair(marked, made), std::pair(2, 1));

    // With three parameters {2} is the last valid place, so {3} is reported and the text stays
    // unformatted.
    Expect("Incorrect parameters count (3) in LocalizedText");
    text.SetRawString("{3}");
    EXPECT_EQ(text.Value(), "{3}");
}

TEST_F(LocalizationTest, TemplatesHandOnTextsAndChangeTheLanguage) {
    StartWithTexts();
    // The setter puts the translated parameter into its own text and passes the result to the
    // label through textChanged.
    Handle<UI::Label> label = Add("", {1000, 100}, R"(
        <LocalizedTextSetter localizedStringKey="test.hello">
          <localizedText><localizedTextParams><item localizedStringKey="test.car"/></localizedTextParams></localizedText>
          <textChanged><call target="." method="SetTextDirectly" passes="true"/></textChanged>
        </LocalizedTextSetter>)");
    RunFrames();
    EXPECT_EQ(label->Text(), "Hello car!");

    Expect("Use LocalizationCommands instead");
    auto german = Create()->Add<LanguageParam>();
    german->language = "German";
    // The label follows at once, without a frame, because the setter makes its text again on the
    // change.
    LocaleCommands::SetActiveLanguage(german);
    EXPECT_EQ(label->Text(), "Hallo Auto!");

    // Here textChanged calls a command instead, with this object and its LanguageParam as the
    // argument. The setter's first text thus turns the language back to English, which the first
    // label shows.
    Add("", {}, R"(<LanguageParam language="English"/><LocalizedTextSetter><textChanged>
        <call class="Nembrio.Localization.LocalizationCommands" method="SetActiveLanguage" object="."/></textChanged></LocalizedTextSetter>)");
    RunFrames();
    EXPECT_EQ(label->Text(), "Hello car!");
}

} // namespace
} // namespace Nembrio::Localization
