/*
 * Measures frames of a canvas with 500 copies of one element, once with its effects playing and
 * once with them skipped. The difference between the two is the price of the running animation.
 * Each run parses the template, fills a canvas of its own, lets it settle, and destroys it after
 * the scope that counts allocations has closed.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "framework/ui/effects/Effect.h"

namespace Nembrio::Effects {
namespace {

using namespace engine;

constexpr auto element = R"(<template><object><RectTransform/><Image/>
    <Effect durationTime="2"><data>
      <effectorData>
        <item instanceTypeClass="Nembrio.Effects.Internal.AlphaEffectorData" floatValues="0.2 1"/>
        <item instanceTypeClass="Nembrio.Effects.Internal.SlideEffectorData" intValues="2 1"/>
      </effectorData>
      <behaviour><item/><item behaviour="Loop"/></behaviour>
    </data></Effect></object></template>)";

// Whole frames, the building of the canvas included. They are few and short, so that no automatic save
// falls among them.
void FramesOf500Effects(benchmark::State& state, bool play) {
    StartCoreOnce();
    Handle<SceneObject> canvas = scenes.Active()->Create("Canvas");
    canvas->Add("Canvas");
    Ref<Template> made = Template::FromText(element);
    for (int i = 0; i < 500; ++i) {
        Handle<Effect> effect = made->Create(canvas)->Get<Effect>();
        play ? effect->Play() : effect->Skip();
    }
    // These 200 frames of 0.005 s make one second, half the duration of the effect, so the
    // counting starts in the middle of a playing effect and not with its first frames.
    for (int i = 0; i < 200; ++i) Frame::Run(0.005);
    {
        Allocations allocations(state);
        for (auto _ : state) Frame::Run(0.005);
    }
    canvas->DestroyNow();
}
BENCHMARK_CAPTURE(FramesOf500Effects, playing, true)->Iterations(1000); // below 1 ms, no allocation
BENCHMARK_CAPTURE(FramesOf500Effects, atRest, false)->Iterations(1000);

} // namespace
} // namespace Nembrio::Effects
