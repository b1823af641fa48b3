/*
 * Runs the work of all canvases once a frame: fades, fitting to the screen, layouts, callbacks,
 * arranging and building. Between frames, components leave marks and handles here, which Run takes
 * up in a fixed order, since each step can change what the next one reads. Moved rectangles pass
 * through TakeMoves, which marks their canvas and keeps them for TellSizes; this tells changed
 * sizes and may ask for further layouts. Arranged can also be called by itself and brings places
 * up to date without building.
 */
#include "engine/ui/CanvasUpdate.h"

#include "engine/reflect/Overrides.h"
#include "engine/render/PictureAtlas.h"
#include "engine/render/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/scene/HookCalls.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasBuilder.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutRun.h"

namespace engine {
namespace {

struct Notes {
    MoveWatcher moves;
    std::vector<Handle<RectTransform>> moved; // whose size may have changed
    std::vector<Handle<Canvas>> canvases;
    std::vector<Handle<Graphic>> fading;
    std::vector<Handle<UiComponent>> callbacks;
    std::vector<Handle<UiComponent>> calledNow;
};

Notes& All() {
    // Never destroyed, so it can still be used while static objects are torn down at exit.
    static auto& notes = *new Notes;
    return notes;
}

// Whether its size has changed along an axis on which the layout above takes sizes as they are.
bool IsMeasuredByLayout(const RectTransform& rect, const Vector2& oldSize) {
    Handle<SceneObject> parent = rect.Object().Parent();
    Handle<LineLayout> line = parent ? parent->Get<LineLayout>() : nullptr;
    auto counts = [&](Axis axis) {
        return !line->SizesChildren(axis) && rect.Size()[int(axis)] != oldSize[int(axis)];
    };
    // The line is tested first because counts reads through it.
    return line && (counts(Axis::Horizontal) || counts(Axis::Vertical));
}

// Its initialisation at program start enters Run into the frame and follows the size of the
// screen.
[[maybe_unused]] const bool isAdded = [] {
    Frame::Add(Frame::Layout, 0, CanvasUpdate::Run, true);
    static const Subscription following = Screen::sizeChanged.Add([] { CanvasUpdate::Fit(); });
    return true;
}();

} // namespace

void CanvasUpdate::Watch(RectTransform& rect) {
    All().moves.Watch(rect);
}
void CanvasUpdate::Unwatch(RectTransform& rect) {
    All().moves.Unwatch(rect);
}

void CanvasUpdate::MarkStructure(const SceneObject& object) {
    for (Handle<SceneObject> above = const_cast<SceneObject*>(&object); above; above = above->Parent()) {
        Handle<Canvas> canvas = above->Get<Canvas>();
        // A canvas without a builder is drawn by one further up, so the search goes on.
        if (!canvas || !canvas->builder) continue;
        canvas->builder->MarkStructure();
        break;
    }
    MarkLayout(object);
}

void CanvasUpdate::MarkLayout(const SceneObject& object) {
    LayoutRun::Mark(object);
}

void CanvasUpdate::MarkMoved(RectTransform& rect) {
    if (Canvas* canvas = rect.drawnBy.Get(); canvas && canvas->builder) canvas->builder->MarkMoved();
}
void CanvasUpdate::MarkDrawing(RectTransform& rect) {
    if (Canvas* canvas = rect.drawnBy.Get(); canvas && canvas->builder) canvas->builder->MarkMeshes();
}
void CanvasUpdate::MarkMeshesBelow(const SceneObject& object) {
    for (const Handle<Graphic>& graphic : object.GetAllBelow<Graphic>()) graphic->MarkMesh();
}

void CanvasUpdate::AddFading(Graphic& graphic) {
    Handle<Graphic> added = &graphic;
    // An entry held twice would advance its fade twice a frame.
    if (std::ranges::find(All().fading, added) == All().fading.end()) All().fading.push_back(added);
}

void CanvasUpdate::CallBeforeDrawing(UiComponent& component) {
    Handle<UiComponent> added = &component;
    if (std::ranges::find(All().callbacks, added) == All().callbacks.end()) All().callbacks.push_back(added);
}

void CanvasUpdate::Add(Canvas& canvas) {
    Remove(canvas);
    All().canvases.push_back(&canvas);
}
void CanvasUpdate::Remove(Canvas& canvas) {
    std::erase(All().canvases, Handle<Canvas>(&canvas));
}

void CanvasUpdate::TakeMoves() {
    All().moves.VisitMoved([](Transform& transform) {
        auto& rect = static_cast<RectTransform&>(transform);
        All().moved.push_back(&rect);
        MarkMoved(rect);
    });
}

void CanvasUpdate::TellSizes() {
    TakeMoves();
    std::vector<Handle<RectTransform>>& moved = All().moved;
    // Handlers called in this loop may add to the list, so it goes by index and asks for the size
    // each time.
    for (std::size_t i = 0; i < moved.size(); ++i) {
        RectTransform* rect = moved[i].Get();
        if (!rect || !rect->IsActive() || rect->toldSize == rect->Size()) continue;
        if (IsMeasuredByLayout(*rect, rect->toldSize)) MarkLayout(rect->Object());
        // Noted before anyone is told, so that a handler leading back here does not cause the same
        // size to be told again.
        rect->toldSize = rect->Size();
        rect->resized.Raise();
        std::span<const Ref<Component>> components = rect->Object().Components();
        for (std::size_t k = 0; k < components.size(); ++k) {
            auto* component = dynamic_cast<UiComponent*>(components[k].Get());
            if (!component || !component->IsActive()) continue;
            if (IsOverridden<&UiComponent::OnRectSizeChanged>(*component))
                HookCalls::Run(*component, "OnRectSizeChanged", [&] { component->OnRectSizeChanged(); });
            // The hook may have added or removed components, which can leave the old span pointing
            // at freed memory.
            components = rect->Object().Components();
        }
    }
    moved.clear();
}

// A layout that is asked for while layouts work runs once more in this frame, then in the next one.
void CanvasUpdate::LayOut() {
    TellSizes();
    for (int round = 0; round < 2 && LayoutRun::IsWaiting(); ++round) {
        LayoutRun::Run();
        TellSizes();
    }
}

void CanvasUpdate::Fade() {
    std::erase_if(All().fading, [](const Handle<Graphic>& handle) {
        Graphic* graphic = handle.Get();
        if (!graphic) return true;
        graphic->AdvanceFade();
        return !graphic->fading;
    });
}

void CanvasUpdate::CallBack() {
    std::vector<Handle<UiComponent>>& now = All().calledNow;
    // After the swap, a component that asks again during its call is noted for the next frame, and
    // the list being walked stays unchanged.
    now.swap(All().callbacks);
    for (const Handle<UiComponent>& handle : now) {
        UiComponent* component = handle.Get();
        if (!component || !component->IsActive()) continue;
        HookCalls::Run(*component, "OnBeforeCanvasDrawing", [&] { component->OnBeforeCanvasDrawing(); });
    }
    now.clear();
}

void CanvasUpdate::SortCanvases() {
    std::vector<Handle<Canvas>>& canvases = All().canvases;
    // Canvases that are gone must leave first, because the comparison and the loops in Arranged
    // and Run read through the handles without a test.
    std::erase_if(canvases, [](const Handle<Canvas>& canvas) { return !canvas; });
    auto isBefore = [](const Handle<Canvas>& a, const Handle<Canvas>& b) {
        if (a->sortingOrder != b->sortingOrder) return a->sortingOrder < b->sortingOrder;
        return a->Object().IsBefore(b->Object());
    };
    if (!std::ranges::is_sorted(canvases, isBefore)) std::ranges::sort(canvases, isBefore);
    // The position in the sorted list is the final order, so equal sorting orders are settled by
    // the place in the scene. Each listed canvas must have its builder.
    for (std::size_t i = 0; i < canvases.size(); ++i) canvases[i]->builder->SetOrder(int(i));
}

std::span<const Handle<Canvas>> CanvasUpdate::Arranged() {
    SortCanvases();
    // Fitting can move rectangles, so the moves are taken after it and before the builders
    // arrange.
    Fit();
    TakeMoves();
    for (const Handle<Canvas>& canvas : All().canvases) canvas->builder->Arrange();
    return All().canvases;
}

void CanvasUpdate::Fit() {
    for (const Handle<Canvas>& canvas : All().canvases) {
        // Tested here, because a change of the screen's size can call this before SortCanvases has
        // dropped the dead handles.
        if (canvas) canvas->Fit();
    }
}

CanvasUpdate::Counts CanvasUpdate::Count() {
    Counts counts;
    for (const Handle<Canvas>& canvas : All().canvases) {
        if (!canvas) continue;
        counts.builds += canvas->builder->Builds();
        counts.drawCalls += int(canvas->builder->Picture().batches.size());
    }
    return counts;
}

void CanvasUpdate::Run() {
    // Renewing the atlas comes before any building, so that all canvases build against the same
    // places. The second LayOut takes in what the callbacks changed.
    PictureAtlas::RenewIfFull();
    Fade();
    Fit();
    LayOut();
    CallBack();
    LayOut();
    for (const Handle<Canvas>& canvas : Arranged()) canvas->builder->Build();
}

} // namespace engine
