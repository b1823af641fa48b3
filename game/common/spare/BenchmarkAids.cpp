/*
 * Small components that act once, on creation. One gives the mesh renderers their own material
 * copies, and the other two append a stored benchmark value to a label, so a value stored later
 * does not show.
 */
#include "game/common/spare/BenchmarkAids.h"

#include "engine/base/Format.h"
#include "engine/render/MeshRenderer.h"
#include "framework/ui/localization/Label.h"
#include "game/common/benchmark/ResultSaver.h"

namespace Benchmarking {

using namespace engine;

DESCRIBE(MaterialReplacement) {
    c.Base<Component>().FIELD(sourceMaterial);
}
DESCRIBE(ExampleMarkRead) {
    c.Base<Component>().FIELD(parameterID);
}
DESCRIBE(ExampleResultRead) {
    c.Base<Component>().FIELD(parameterID);
}

namespace {

void AppendToLabel(const Component& beside, const std::string& more) {
    // Without a label on the same object nothing happens. The present text is kept in front.
    if (auto label = beside.Get<Nembrio::UI::Label>()) label->SetTextDirectly(label->Text() + more);
}

} // namespace

void MaterialReplacement::OnCreated() {
    if (!sourceMaterial) return;
    // Copy runs inside the loop, so each renderer gets its own instance; one copy made beforehand
    // would be shared by all.
    for (const Handle<MeshRenderer>& renderer : Object().GetAllBelow<MeshRenderer>())
        renderer->SetMaterial(sourceMaterial->Copy());
}

void ExampleMarkRead::OnCreated() {
    AppendToLabel(*this, ResultSaver::ReadMark(parameterID));
}

void ExampleResultRead::OnCreated() {
    AppendToLabel(*this, Format("{0}", ResultSaver::ReadRecord(parameterID)));
}

} // namespace Benchmarking
