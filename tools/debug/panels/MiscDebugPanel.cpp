/*
 * Builds a debug panel that shows the stored benchmark grade, swaps the shader of the shared
 * interface material and lists the loaded scenes. Build() lays it out; after that the buttons
 * rewrite what it made, through a captured label handle and the kept sceneLabels column. The
 * benchmark part is static and needs only a form, which lets PerformanceSettingsEditor show the
 * same lines.
 */
#include "tools/debug/panels/MiscDebugPanel.h"

#include "engine/base/Format.h"
#include "engine/render/Material.h"
#include "engine/render/Shader.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/common/benchmark/ResultSaver.h"

namespace Lotmark::Performance {

using namespace engine;

namespace {

std::string GetFPSResult() {
    using Benchmarking::ResultSaver;
    const std::string id = ResultSaver::frameRateID;
    // The mark decides whether there is a result at all. A mark without a record shows 0 in the
    // brackets; no mark gives "(0)" alone.
    if (!ResultSaver::HasMark(id)) return "(0)";
    const float measured = ResultSaver::HasRecord(id) ? ResultSaver::ReadRecord(id) : 0;
    return Format("{0}({1})", ResultSaver::ReadMark(id), measured);
}

void ChangeUIShader(const std::string& name, const std::string& kind) {
    Ref<Shader> shader = Shader::Find(name);
    // An unknown name leaves the material as it was and logs nothing.
    if (!shader) return;
    Material::SharedUi()->SetShader(shader);
    Nembrio::Log::Info("ChangeUIShader to " + kind);
}

} // namespace

DESCRIBE(MiscDebugPanel) {
    c.Base<DebugPanel>().FIELD(uiLightShader).FIELD(uiDefaultShader);
}

void MiscDebugPanel::AddBenchmarkResult(const Form& form) {
    form.Heading("Benchmark");
    Handle<UI::Label> result = form.Pair("Grade (frames per second)", GetFPSResult())->valueLabel;
    form.Button("Read the result", [result] { result->SetTextDirectly(GetFPSResult()); });
}

void MiscDebugPanel::Build(const Form& form) {
    AddBenchmarkResult(form);
    form.Heading("Shader of the interface");
    Form shaders = form.Row();
    shaders.Button("Light", [this] { ChangeUIShader(uiLightShader, "light"); });
    shaders.Button("Default", [this] { ChangeUIShader(uiDefaultShader, "default"); });
    form.Heading("Scenes");
    // Must be set before ShowScenes() runs, since that clears and refills this column.
    sceneLabels = form.Column("Scenes");
    form.Button("Show scenes", [this] { ShowScenes(); });
    ShowScenes();
}

void MiscDebugPanel::ShowScenes() {
    sceneLabels.Clear();
    for (const Handle<engine::Scene>& scene : scenes.Loaded()) {
        Handle<UI::Label> label = sceneLabels.Label(scene->Name());
        if (scene == scenes.Active()) label->SetColor(Color::Green());
    }
}

} // namespace Lotmark::Performance
