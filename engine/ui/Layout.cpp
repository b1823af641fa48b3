/*
 * Measures and places the children of an element, one axis at a time. BeforeLayout gathers what
 * the children want into sizes, where a layout above can read it; Arrange then divides the room
 * that the element really got and writes it through PlaceChild. So BeforeLayout has to run before
 * Arrange on the same axis, and a grid needs its width settled before its rows are counted.
 * Setters and events place nothing themselves: they mark the element for LayoutRun.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/LayoutRun.h"
#include "engine/ui/ReadingDirection.h"

namespace engine {

DESCRIBE(Padding) {
    c.Name("Padding").FIELD(left).FIELD(right).FIELD(top).FIELD(bottom);
}
DESCRIBE(LayoutGroup) {
    c.Name("LayoutGroup").Base<UiComponent, LayoutSource>();
    c.FIELD(padding).FIELD(alignment).FIELD(keepsOrder);
}
DESCRIBE(LineLayout) {
    c.Name("LineLayout").Base<LayoutGroup>();
    c.FIELD(spacing).FIELD(sizesWidth).FIELD(sizesHeight).FIELD(spreadsWidth).FIELD(spreadsHeight);
}
DESCRIBE(HorizontalLayout) {
    c.Name("HorizontalLayout").Base<LineLayout>();
}
DESCRIBE(VerticalLayout) {
    c.Name("VerticalLayout").Base<LineLayout>();
}
DESCRIBE(GridLayout) {
    c.Name("GridLayout").Base<LayoutGroup>();
    c.FIELD(cellSize).FIELD(spacing).FIELD(columns);
}
DESCRIBE(LayoutElement) {
    c.Name("LayoutElement").Base<UiComponent, LayoutSource>();
    c.FIELD(isIgnored).FIELD(smallestSize).FIELD(preferredSize).FIELD(flexibleSize);
}
DESCRIBE(ContentFit) {
    c.Name("ContentFit").Base<UiComponent>();
    c.FIELD(fitsWidth).FIELD(fitsHeight);
}

// Each of the three sizes is decided on its own, so one component may settle the smallest and
// another the preferred. Without an active source all are 0.
LayoutSizes LayoutSizes::Of(const RectTransform& rect, Axis axis) {
    struct Answer {
        float value = 0;
        int priority = std::numeric_limits<int>::min();

        void Take(float other, int otherPriority) {
            // A negative size is no answer. A higher priority replaces and an equal one can only
            // raise: after 80 at priority 0, an answer of 50 at priority 1 gives 50, while -1
            // leaves 80.
            if (other < 0 || otherPriority < priority) return;
            value = otherPriority > priority ? other : std::max(value, other);
            priority = otherPriority;
        }
    };
    Answer smallest, preferred, flexible;
    for (const Ref<Component>& component : rect.Object().Components()) {
        const auto* source =
            component && component->IsActive() ? dynamic_cast<LayoutSource*>(component.Get()) : nullptr;
        if (!source) continue;
        int priority = source->LayoutPriority();
        smallest.Take(source->SmallestSize(axis), priority);
        preferred.Take(source->PreferredSize(axis), priority);
        flexible.Take(source->FlexibleSize(axis), priority);
    }
    return {smallest.value, std::max(smallest.value, preferred.value), flexible.value};
}

void LayoutGroup::LayOutNow(RectTransform& rect) {
    LayoutRun::LayOut(rect);
}
void LayoutGroup::Mark(const SceneObject& object) {
    LayoutRun::Mark(object);
}

void LayoutGroup::Changed() {
    LayoutRun::Mark(Object());
}
void LayoutGroup::SetPadding(const engine::Padding& newPadding) {
    if (padding == newPadding) return;
    padding = newPadding;
    Changed();
}
void LayoutGroup::SetAlignment(TextAlignment newAlignment) {
    if (alignment == newAlignment) return;
    alignment = newAlignment;
    Changed();
}
void LayoutGroup::OnEnabled() {
    Changed();
}
void LayoutGroup::OnDisabled() {
    // The sizes of this group no longer count for the layout above, so the parent is marked.
    if (Handle<SceneObject> parent = Object().Parent()) LayoutRun::Mark(*parent);
}
void LayoutGroup::OnRectSizeChanged() {
    Changed();
}
void LayoutGroup::OnAnimationApplied() {
    Changed();
}

// Refills one shared list, so the answer holds until the next call. An ignored child is left out
// only while its LayoutElement is active.
std::vector<RectTransform*>& LayoutGroup::Children() {
    children.clear();
    for (const Ref<SceneObject>& child : Object().Children()) {
        auto* rect = As<RectTransform>(&child->Transform());
        if (!rect || !child->IsActive()) continue;
        Handle<LayoutElement> element = child->Get<LayoutElement>();
        if (!element || !element->IsActive() || !element->IsIgnored()) children.push_back(rect);
    }
    return children;
}

void LayoutGroup::PlaceChild(RectTransform& child, Axis axis, float start, float length) const {
    int i = int(axis);
    bool isHorizontal = axis == Axis::Horizontal;
    // Mirrored across the full width, padding included: in 300 units, a start of 10 with a length
    // of 50 becomes 240.
    if (isHorizontal && !keepsOrder && ReadingDirection::IsFromRight())
        start = Rect().Size().x - start - length;
    Vector2 min = child.AnchorMin(), max = child.AnchorMax();
    Vector2 size = child.SizeDelta(), position = child.AnchoredPosition();
    // With both anchors at one point, the size delta is the size itself. The other axis keeps its
    // values.
    min[i] = max[i] = isHorizontal ? 0.0f : 1.0f; // from the left, from the top
    size[i] = length;
    // The position is that of the pivot, and down is negative: vertically, a start of 20 and a
    // length of 40 with the pivot at 0.5 give -40.
    position[i] = isHorizontal ? start + length * child.Pivot().x : -start - length * (1 - child.Pivot().y);
    child.SetAnchors(min, max);
    child.SetSizeDelta(size);
    child.SetAnchoredPosition(position);
    child.placed.Raise(axis);
}

float LayoutGroup::PaddingOf(Axis axis) const {
    return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
}

float LayoutGroup::AlignmentOf(Axis axis) const {
    // Counts on alignments being numbered row by row in threes: 5 is column 2 and row 1, so 1
    // across and 0.5 down.
    return float(axis == Axis::Horizontal ? int(alignment) % 3 : int(alignment) / 3) / 2;
}

float LayoutGroup::StartOf(Axis axis, float contentLength) const {
    // Of 300 units with padding 10 on both sides and content of 100, 180 are free, so centred
    // content starts at 100. Content that is too large makes this negative.
    float free = Rect().Size()[int(axis)] - PaddingOf(axis) - contentLength;
    return (axis == Axis::Horizontal ? padding.left : padding.top) + free * AlignmentOf(axis);
}

void LineLayout::SetSpacing(float newSpacing) {
    if (spacing == newSpacing) return;
    spacing = newSpacing;
    Changed();
}
void LineLayout::SetSizesChildren(bool width, bool height) {
    sizesWidth = width;
    sizesHeight = height;
    Changed();
}
void LineLayout::SetSpreadsChildren(bool width, bool height) {
    spreadsWidth = width;
    spreadsHeight = height;
    Changed();
}

LayoutSizes LineLayout::SizesOf(const RectTransform& child, Axis axis) const {
    LayoutSizes found;
    if (SizesChildren(axis))
        found = LayoutSizes::Of(child, axis);
    else
        found.smallest = found.preferred = child.Size()[int(axis)];
    // Spreading gives at least one share, so children without a flexible size of their own divide
    // the rest equally.
    if (SpreadsChildren(axis)) found.flexible = std::max(found.flexible, 1.0f);
    return found;
}

void LineLayout::BeforeLayout(Axis axis) {
    LayoutSizes& all = sizes[std::size_t(axis)];
    all = {};
    bool isAlong = axis == Direction();
    for (const RectTransform* child : Children()) {
        LayoutSizes one = SizesOf(*child, axis);
        if (isAlong) {
            all.smallest += one.smallest + spacing;
            all.preferred += one.preferred + spacing;
            all.flexible += one.flexible;
        } else {
            all.smallest = std::max(all.smallest, one.smallest);
            all.preferred = std::max(all.preferred, one.preferred);
            all.flexible = std::max(all.flexible, one.flexible);
        }
    }
    // Each child brought one spacing, which is one too many: three of 50 with spacing 10 and
    // padding 20 make 180 + 20 - 10 = 190.
    float around = PaddingOf(axis) - (isAlong && !children.empty() ? spacing : 0);
    all.smallest += around;
    all.preferred += around;
}

void LineLayout::Arrange(Axis axis) {
    Children();
    if (axis == Direction())
        ArrangeAlong(axis);
    else
        ArrangeAcross(axis);
}

// Each child gets what it prefers. What is left over is shared by the flexible ones; what is missing is taken
// from all, down to their smallest size.
void LineLayout::ArrangeAlong(Axis axis) {
    const LayoutSizes& all = sizes[std::size_t(axis)];
    float length = Rect().Size()[int(axis)];
    float left = length - all.preferred;
    float share = left > 0 && all.flexible > 0 ? left / all.flexible : 0;
    // Alignment matters only for a rest that no child takes; otherwise the line begins at the
    // padding. StartOf wants the content without padding, which the sizes include.
    float start = left > 0 && all.flexible == 0 ? StartOf(axis, all.preferred - PaddingOf(axis))
                                                : StartOf(axis, length - PaddingOf(axis));
    // How far the length lies between both sums: at 150 between 100 and 200, each child stands
    // halfway. Equal sums give 1, as there is no range to divide by.
    float content = all.preferred > all.smallest ? InverseLerp(all.smallest, all.preferred, length) : 1;
    for (RectTransform* child : children) {
        LayoutSizes one = SizesOf(*child, axis);
        float place = Lerp(one.smallest, one.preferred, content) + one.flexible * share;
        // The slot and the size within it can differ: a child that keeps its 60 in a slot of 100
        // moves by 20 when centred.
        float own = SizesChildren(axis) ? place : child->Size()[int(axis)];
        PlaceChild(*child, axis, start + (place - own) * AlignmentOf(axis), own);
        start += place + spacing;
    }
}

void LineLayout::ArrangeAcross(Axis axis) {
    float room = Rect().Size()[int(axis)] - PaddingOf(axis);
    for (RectTransform* child : children) {
        LayoutSizes one = SizesOf(*child, axis);
        // With room 200, smallest 50 and preferred 80 a child gets 80, or 200 when flexible; with
        // room 30 it keeps 50. The inner maximum is needed because std::clamp requires its bounds
        // in order.
        float own = SizesChildren(axis)
                        ? std::clamp(room, one.smallest,
                                     std::max(one.smallest, one.flexible > 0 ? room : one.preferred))
                        : child->Size()[int(axis)];
        PlaceChild(*child, axis, StartOf(axis, own), own);
    }
}

void GridLayout::SetSpacing(Vector2 newSpacing) {
    if (spacing == newSpacing) return;
    spacing = newSpacing;
    Changed();
}
void GridLayout::SetColumns(int count) {
    if (columns == count) return;
    columns = count;
    Changed();
}

int GridLayout::ColumnsFor(int count) const {
    if (columns > 0) return std::min(columns, std::max(count, 1));
    // There is one gap less than columns, so one spacing is added: 320 with cells of 100 and
    // spacing 10 gives 330 / 110 = 3. The small extra keeps rounding from losing a column.
    float room = Rect().Size().x - PaddingOf(Axis::Horizontal) + spacing.x + 0.001f;
    return std::max(int(room / std::max(cellSize.x + spacing.x, 0.001f)), 1);
}

void GridLayout::BeforeLayout(Axis axis) {
    int count = int(Children().size());
    int perRow = ColumnsFor(count);
    int rows = (count + perRow - 1) / perRow;
    int cells = axis == Axis::Horizontal ? perRow : rows;
    int i = int(axis);
    float length = PaddingOf(axis) + float(cells) * (cellSize[i] + spacing[i]) - (cells > 0 ? spacing[i] : 0);
    bool isFree = axis == Axis::Horizontal && columns == 0;
    // With free columns the smallest width is a single cell, so a layout above may narrow the grid
    // and have it wrap.
    sizes[std::size_t(axis)] = {isFree ? PaddingOf(axis) + cellSize.x : length, length, 0};
}

void GridLayout::Arrange(Axis axis) {
    int count = int(Children().size());
    int perRow = ColumnsFor(count);
    int rows = (count + perRow - 1) / perRow;
    // Only columns in use count, so two children are centred as two even where five would fit.
    int cells = axis == Axis::Horizontal ? std::min(perRow, count) : rows;
    int i = int(axis);
    float start = StartOf(axis, float(cells) * (cellSize[i] + spacing[i]) - spacing[i]);
    for (int child = 0; child < count; ++child) {
        // Child 7 at 3 per row goes to column 1 and row 2, counted from 0.
        int cell = axis == Axis::Horizontal ? child % perRow : child / perRow;
        PlaceChild(*children[std::size_t(child)], axis, start + float(cell) * (cellSize[i] + spacing[i]),
                   cellSize[i]);
    }
}

void LayoutElement::Changed() {
    LayoutRun::Mark(Object());
}
void LayoutElement::SetIgnored(bool on) {
    if (isIgnored == on) return;
    isIgnored = on;
    Changed();
}
void LayoutElement::SetSmallestSize(Vector2 size) {
    if (smallestSize == size) return;
    smallestSize = size;
    Changed();
}
void LayoutElement::SetPreferredSize(Vector2 size) {
    if (preferredSize == size) return;
    preferredSize = size;
    Changed();
}
void LayoutElement::OnEnabled() {
    Changed();
}
void LayoutElement::OnDisabled() {
    // What this element asked for, being ignored included, ends here, so the parent has to be laid
    // out again.
    if (Handle<SceneObject> parent = Object().Parent()) LayoutRun::Mark(*parent);
}
void LayoutElement::OnAnimationApplied() {
    Changed();
}

void ContentFit::SetFits(bool width, bool height) {
    if (fitsWidth == width && fitsHeight == height) return;
    fitsWidth = width;
    fitsHeight = height;
    // While inactive there is nothing to mark; OnEnabled does it later.
    if (IsActive()) LayoutRun::Mark(Object());
}
void ContentFit::OnEnabled() {
    LayoutRun::Mark(Object());
}
void ContentFit::OnAnimationApplied() {
    LayoutRun::Mark(Object());
}

} // namespace engine
