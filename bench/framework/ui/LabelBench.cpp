/*
 * Measures 300 labels on one screen, first while the language changes and then while nothing
 * happens. A fixture registers a text per label and language, hands each label its key and removes
 * everything afterwards. The labels are of a derived class that tallies its refreshes, which lets
 * the benchmark at rest prove that no label was laid out again.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/Label.h"

namespace Nembrio::UI {

using namespace engine;

class TalliedLabel : public Label {
    DESCRIBED(TalliedLabel)

public:
    // One tally for all labels together. It is not reset by itself, so a benchmark that reads it
    // has to set it to zero first.
    inline static int refreshes = 0;

protected:
    void UpdatedInternal() override { ++refreshes; }
};
DESCRIBE(TalliedLabel) {
    c.Base<Label>();
}

namespace {

constexpr std::pair<const char*, const char*> sentences[] = {
    {"english", "Park the car between two lorries without touching any of those twelve cones"},
    {"german", "Parke das Auto zwischen zwei Lastwagen ohne einen der zwölf Kegel zu berühren"},
    {"arabic", "اركن السيارة بين الشاحنتين دون أن تلمس أيًا من 12 مخروطًا"}};

// 300 wrapping labels of 1 to 30 words.
struct ScreenOfLabels {
    ScreenOfLabels() {
        StartCoreOnce();
        canvas = &scenes.Active()->Create("Canvas")->Add<Canvas>()->Object();
        for (int i = 0; i < 300; ++i) {
            Handle<Label> label = canvas->CreateChild("Label")->Add<TalliedLabel>();
            // A grid of 15 columns and 20 rows around the centre: label 0 lies at (-875, -520) and
            // label 299 at (875, 468). The steps of 125 and 52 leave small gaps between labels of
            // 120 by 50.
            label->Rect().SetAnchoredPosition({float(i % 15 - 7) * 125, float(i / 15 - 10) * 52});
            label->Rect().SetSizeDelta({120, 50});
            label->SetDefaultFontSize(30);
            label->SetWrapping(Label::WrapMode::Allowed);
            label->SetText(AddText(i));
        }
        Frame::Run(0.02);
    }
    ~ScreenOfLabels() {
        // The frame after Destroy lets the removal take place before the next benchmark starts.
        canvas->Destroy();
        Frame::Run(0.02);
    }

    // Registers a text in every language and returns its key. The text has number % 30 + 1 words,
    // starting at word number and wrapping round the sentence. Number 31 gives two words, which in
    // the English sentence of 13 begin at index 5: "lorries without ".
    static std::string AddText(int number) {
        std::string key = Format("bench.{0}", number);
        for (auto [language, sentence] : sentences) {
            std::vector<std::string> words = Split(sentence, " ");
            std::string text;
            for (int i = 0; i <= number % 30; ++i)
                text += words[std::size_t(number + i) % words.size()] + " ";
            Core::Config()->GetProperty(
                Format("localization/languageTranslationsCollection/{0}/{1}", language, key), text);
        }
        return key;
    }

    Handle<SceneObject> canvas;
};

// With the frame that builds the new meshes.
void LanguageChange(benchmark::State& state) {
    ScreenOfLabels screen;
    // Raised before it is used, so the first change goes to German, then Arabic, then English. The
    // three untimed changes end on English and the timed ones go on with German, so each iteration
    // really switches.
    std::size_t turn = 0;
    auto change = [&] {
        Core::Localization()->SetActiveLanguage(sentences[++turn % std::size(sentences)].first);
        Frame::Run(0.02);
    };
    while (turn < std::size(sentences)) change(); // draws the glyphs
    for (auto _ : state) change();
}
BENCHMARK(LanguageChange)->Unit(benchmark::kMillisecond); // below 50 ms

void LabelsAtRest(benchmark::State& state) {
    ScreenOfLabels screen;
    // Set to zero after the fixture has run its first frame, so the layouts of building the screen
    // do not count.
    TalliedLabel::refreshes = 0;
    Allocations allocations(state);
    for (auto _ : state) Frame::Run(0.02);
    state.counters["layouts"] = TalliedLabel::refreshes;
}
BENCHMARK(LabelsAtRest); // no layouts

} // namespace
} // namespace Nembrio::UI
