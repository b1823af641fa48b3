/*
 * Measures the user interface at rest, with a few changing texts, on opening, on hit testing and
 * with a long scrolled list. Each benchmark builds a Screenful, which prepares the engine once,
 * fills a canvas and lets two frames pass before the measuring begins. Its destructor removes the
 * canvas and runs a frame, so that the next benchmark doesn't carry these elements along. Most
 * loops call CanvasUpdate::Run directly to leave the rest of a frame out; the console needs whole
 * frames.
 */
#include "bench/support/Allocations.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasUpdate.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Gui.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextElement.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

// A canvas with rows of pictures and texts, like a busy screen.
struct Screenful {
    explicit Screenful(int elements) {
        static const bool isReady = [] {
            folders.content = {"content"};
            application.isHeadless = true;
            Registry::AddModule("bench", "", "Bench");
            Registry::DescribeAll();
            scenes.SetActive(scenes.Create("Bench"));
            return true;
        }();
        benchmark::DoNotOptimize(isReady);
        canvas = scenes.Active()->Create("Canvas")->Add<Canvas>();
        canvas->Object().Add<GraphicRaycaster>();
        for (int i = 0; i < elements; ++i) Add(i);
        Frame::Run(0.02);
        Frame::Run(0.02);
    }
    ~Screenful() {
        canvas->Object().Destroy();
        Frame::Run(0.02);
    }

    void Add(int i) {
        Handle<SceneObject> object = canvas->Object().CreateChild("Element");
        // Every third element is a text, so 300 elements give 100 texts and 200 pictures, and
        // texts[0] is element 2.
        if (i % 3 == 2) {
            Handle<TextElement> text = object->Add<TextElement>();
            text->SetText("Speed " + std::to_string(i));
            texts.push_back(text);
        } else {
            object->Add<Image>();
        }
        // The cast is unchecked: the object's transform must be a RectTransform by now, so this
        // stays behind the adding of the text or image.
        auto& rect = static_cast<RectTransform&>(object->Transform());
        rect.SetAnchors({0, 0}, {0, 0});
        // A grid of 40 columns and 25 rows. Element 85 lies in column 5 and row 2, at 5 * 48 + 24
        // = 264 and 2 * 40 + 20 = 100. From element 1000 on, positions repeat. At a width of 120
        // and a step of 48, neighbours in a row overlap.
        rect.SetAnchoredPosition({float(i % 40) * 48 + 24, float(i / 40 % 25) * 40 + 20});
        rect.SetSizeDelta({120, 36});
    }

    Handle<Canvas> canvas;
    std::vector<Handle<TextElement>> texts;
};

void HudAtRest(benchmark::State& state) {
    Screenful screen(300);
    CanvasUpdate::Counts before = CanvasUpdate::Count();
    {
        Allocations allocations(state);
        for (auto _ : state) CanvasUpdate::Run();
    }
    CanvasUpdate::Counts after = CanvasUpdate::Count();
    // The builds are those of all iterations together, whereas the draw calls are taken as they
    // stand at the end.
    state.counters["builds"] = after.builds - before.builds;
    state.counters["drawCalls"] = after.drawCalls;
}
BENCHMARK(HudAtRest)->Unit(benchmark::kMillisecond);

void ThreeChangingLabels(benchmark::State& state) {
    Screenful screen(300);
    int number = 0;
    for (auto _ : state) {
        for (std::size_t i = 0; i < 3; ++i)
            screen.texts[i]->SetText(std::to_string(++number % 1000) + " km/h");
        CanvasUpdate::Run();
    }
}
BENCHMARK(ThreeChangingLabels)->Unit(benchmark::kMillisecond);

void OpenWindowOf500Elements(benchmark::State& state) {
    Screenful screen(500);
    SceneObject& window = screen.canvas->Object();
    for (auto _ : state) {
        state.PauseTiming();
        window.SetActive(false);
        // Lets the canvas update take in the closed window off the clock, so that the timed part
        // is the opening alone.
        CanvasUpdate::Run();
        state.ResumeTiming();
        window.SetActive(true);
        CanvasUpdate::Run();
    }
}
BENCHMARK(OpenWindowOf500Elements)->Unit(benchmark::kMillisecond);

void HitTestOver1000Graphics(benchmark::State& state) {
    Screenful screen(1000);
    Handle<EventDispatcher> dispatcher = screen.canvas->Object().Add<EventDispatcher>();
    for (auto _ : state) benchmark::DoNotOptimize(dispatcher->HitsAt({555, 333}));
}
BENCHMARK(HitTestOver1000Graphics)->Unit(benchmark::kMillisecond);

class Console : public Component, public GuiHook {
    DESCRIBED(Console)

public:
    void OnGui(Gui& gui) override {
        // A copy, so that rich text is switched on for these labels and not in the shared skin.
        GuiStyle style = Gui::Skin().label;
        style.richText = true;
        gui.Window(1, {20, 20, 1880, 1040}, "Console", [&] {
            // The position goes in and the returned one is kept, which carries the scrolling from
            // frame to frame.
            position = gui.Scroll({}, position, [&] {
                for (const std::string& line : lines) gui.Label({}, line, style);
            });
        });
    }

    std::vector<std::string> lines;
    Vector2 position = {0, 1e9f};
};
DESCRIBE(Console) {
    c.Name("Bench.Console").Base<Component, GuiHook>();
}

void ConsoleWith400Lines(benchmark::State& state) {
    // Needed for the engine's preparation, not for elements. Being declared first it is destroyed
    // last, so its closing frame runs after the console's Destroy below.
    Screenful screen(0);
    Handle<Console> console = scenes.Active()->Create("Console")->Add<Console>();
    for (int i = 0; i < 400; ++i) {
        console->lines.push_back(
            "<color=yellow>[" + std::to_string(i) +
            "] The traffic of the harbour district was loaded in 12.5 ms, with 48 cars</color>");
    }
    Frame::Run(0.02);
    for (auto _ : state) Frame::Run(0.02);
    console->Object().Destroy();
}
BENCHMARK(ConsoleWith400Lines)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
