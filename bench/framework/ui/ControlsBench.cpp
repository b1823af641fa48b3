/*
 * Times window visibility changes and text editing in whole frames, on objects built for each
 * benchmark and destroyed at its end. The window benchmark assembles its own hierarchy with a
 * second canvas and toggles a window in it. The text benchmarks share a fixture that holds an
 * active input field, and they compare its layout count before and after the loop to show how
 * often the text was laid out anew.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/input/DeviceEvents.h"
#include "engine/scene/Template.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Image.h"
#include "framework/ui/canvases/CanvasHierarchy.h"
#include "framework/ui/controls/InputField.h"
#include "framework/ui/windows/FreeWindow.h"

namespace Nembrio::UI {
namespace {

using namespace engine;

// A show and a hide among 50 visible windows on two canvases, each with its frame.
void ShowOneWindowAmong50(benchmark::State& state) {
    StartCoreOnce();
    Ref<UIConfigNode> node = Make<UIConfigNode>();
    node->alternativeCanvases = {{.name = "other"}};
    Handle<SceneObject> root = scenes.Active()->Create("Root");
    // Static, so that it outlives the hierarchy that is made with it.
    static WindowEvents events;
    Ref<Hierarchy> hierarchy = Make<CanvasHierarchy>(events, root, nullptr, node);
    Handle<FreeWindow> window;
    // This makes 51 windows: 0 to 24 on the default canvas and 25 to 50 on the other. The handle
    // ends up at window 50, which is the one toggled while the 50 before it stay visible.
    for (int i = 0; i <= 50; ++i) {
        window = root->CreateChild("Window")->Add<Image>()->Object().Add<FreeWindow>();
        window->SetKeyInternal(std::to_string(i));
        window->alternativeCanvas = i < 25 ? "" : "other";
        hierarchy->AddWindow(*window);
        window->BindToHierarchy(hierarchy, node->uiLayer, true);
        window->TryInitialize();
        window->ShowWithoutTransition();
    }
    for (auto _ : state) {
        window->HideWithoutTransition();
        // A frame follows the hide as well as the show, so the two changes cannot cancel each
        // other out within one frame.
        Frame::Run(0.02);
        window->ShowWithoutTransition();
        Frame::Run(0.02);
    }
    root->DestroyNow();
}
BENCHMARK(ShowOneWindowAmong50)->Unit(benchmark::kMillisecond);

// A field that is being edited, with the caret at the end of 10,000 characters.
struct LongField {
    explicit LongField(LineType lines) {
        StartCoreOnce();
        canvas = scenes.Active()->Create("Canvas");
        canvas->Add<Canvas>();
        field = resources.Load<Template>("UI/Controls/InputField")->Create(canvas)->Get<InputField>();
        field->SetLineType(lines);
        // Each piece contains the length reached so far, "drive 0 km. " and then "drive 12 km. ",
        // so the text does not simply repeat. It ends slightly above 10,000 characters.
        std::string text;
        while (text.size() < 10'000) text += "drive " + std::to_string(text.size()) + " km. ";
        field->SetText(text);
        field->ActivateInputField();
        Frame::Run(0.02);
        field->MoveTextEnd(false);
        Frame::Run(0.02);
    }
    ~LongField() { canvas->DestroyNow(); }

    Handle<SceneObject> canvas;
    Handle<InputField> field;
};

// Whole frames, each with one character typed or taken back.
void TypeIntoLongText(benchmark::State& state, LineType lines) {
    LongField edited(lines);
    int layouts = edited.field->LayoutCount();
    // The first frame types an x and the next one removes it, so the text never grows by more than
    // one character, however many iterations run.
    bool types = false;
    for (auto _ : state) {
        (types = !types) ? DeviceEvents::Text("x") : DeviceEvents::KeyDown(Key::Backspace);
        Frame::Run(0.02);
    }
    // The loop presses Backspace without releasing it. Without this line the key would still be
    // down for the next benchmark.
    DeviceEvents::KeyUp(Key::Backspace);
    state.counters["layouts"] = {double(edited.field->LayoutCount() - layouts),
                                 benchmark::Counter::kAvgIterations};
}
BENCHMARK_CAPTURE(TypeIntoLongText, oneLine, LineType::SingleLine)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(TypeIntoLongText, manyLines, LineType::MultiLineNewline)->Unit(benchmark::kMillisecond);

void IdleFrameOfLongText(benchmark::State& state) {
    LongField edited(LineType::SingleLine);
    int layouts = edited.field->LayoutCount();
    {
        Allocations allocations(state);
        for (auto _ : state) Frame::Run(0.02);
    }
    // This is the total and not an average per frame, so even a single layout in a long run shows
    // up.
    state.counters["layouts"] = edited.field->LayoutCount() - layouts;
}
BENCHMARK(IdleFrameOfLongText); // no layout, no allocation

} // namespace
} // namespace Nembrio::UI
