#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/LayoutSource.h"
#include "engine/ui/UiComponent.h"

namespace engine {

// Free space inside a rectangle, in units.
struct Padding {
    float left = 0;
    float right = 0;
    float top = 0;
    float bottom = 0;

    bool operator==(const Padding&) const = default;
};

// Asks the components of an element how large it wants to be.
struct LayoutSizes {
    float smallest = 0;
    float preferred = 0;
    float flexible = 0;

    static LayoutSizes Of(const RectTransform& rect, Axis axis);
};

// Base of components that place the children of their element. They follow the order of the children and skip
// inactive ones. What changed is laid out once per frame.
class LayoutGroup : public UiComponent, public LayoutSource, public AnimationTarget {
    DESCRIBED(LayoutGroup)

public:
    const engine::Padding& Padding() const { return padding; }
    void SetPadding(const engine::Padding& newPadding);
    TextAlignment Alignment() const { return alignment; }
    void SetAlignment(TextAlignment newAlignment);

    // Lays out an element and everything below it at once.
    static void LayOutNow(RectTransform& rect);
    // Has the layouts that this element takes part in work in this frame.
    static void Mark(const SceneObject& object);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnRectSizeChanged() override;
    void OnAnimationApplied() override;

    float SmallestSize(Axis axis) const override { return sizes[int(axis)].smallest; }
    float PreferredSize(Axis axis) const override { return sizes[int(axis)].preferred; }
    float FlexibleSize(Axis axis) const override { return sizes[int(axis)].flexible; }

protected:
    friend class LayoutRun;

    // Places the children along one axis; the other axis has its turn before or after.
    virtual void Arrange(Axis axis) = 0;

    void Changed();
    std::vector<RectTransform*>& Children(); // those that take part
    void PlaceChild(RectTransform& child, Axis axis, float start, float length) const;
    float PaddingOf(Axis axis) const;
    float StartOf(Axis axis, float contentLength) const; // by padding and alignment
    float AlignmentOf(Axis axis) const;                  // 0 at the left or top, 1 at the right or bottom

    engine::Padding padding;
    TextAlignment alignment = TextAlignment::UpperLeft;
    bool keepsOrder = false; // in every ReadingDirection: its children stand for left and right, or for keys
    std::array<LayoutSizes, 2> sizes;
    std::vector<RectTransform*> children; // kept for its memory
};

// Places the children one after the other.
class LineLayout : public LayoutGroup {
    DESCRIBED(LineLayout)

public:
    float Spacing() const { return spacing; }
    void SetSpacing(float newSpacing);
    // Whether children take the size that they prefer, and whether they share what is left over.
    bool SizesChildren(Axis axis) const { return axis == Axis::Horizontal ? sizesWidth : sizesHeight; }
    void SetSizesChildren(bool width, bool height);
    bool SpreadsChildren(Axis axis) const { return axis == Axis::Horizontal ? spreadsWidth : spreadsHeight; }
    void SetSpreadsChildren(bool width, bool height);

    void BeforeLayout(Axis axis) override;

protected:
    virtual Axis Direction() const = 0;
    void Arrange(Axis axis) override;

private:
    LayoutSizes SizesOf(const RectTransform& child, Axis axis) const;
    void ArrangeAlong(Axis axis);
    void ArrangeAcross(Axis axis);

    float spacing = 0;
    bool sizesWidth = true;
    bool sizesHeight = true;
    bool spreadsWidth = true;
    bool spreadsHeight = true;
};

class HorizontalLayout final : public LineLayout {
    DESCRIBED(HorizontalLayout)

protected:
    Axis Direction() const override { return Axis::Horizontal; }
};

class VerticalLayout final : public LineLayout {
    DESCRIBED(VerticalLayout)

protected:
    Axis Direction() const override { return Axis::Vertical; }
};

// Places the children in cells of one size, row by row.
class GridLayout final : public LayoutGroup {
    DESCRIBED(GridLayout)

public:
    Vector2 Spacing() const { return spacing; }
    void SetSpacing(Vector2 newSpacing);
    int Columns() const { return columns; }
    void SetColumns(int count); // 0: as many as fit

    void BeforeLayout(Axis axis) override;

protected:
    void Arrange(Axis axis) override;

private:
    int ColumnsFor(int count) const;

    Vector2 cellSize = {100, 100};
    Vector2 spacing;
    int columns = 0;
};

// Says how large its element wants to be, in place of its graphics. Negative values say nothing.
class LayoutElement final : public UiComponent, public LayoutSource, public AnimationTarget {
    DESCRIBED(LayoutElement)

public:
    bool IsIgnored() const { return isIgnored; }
    void SetIgnored(bool on); // layouts leave the element where it is
    void SetSmallestSize(Vector2 size);
    void SetPreferredSize(Vector2 size);

    float SmallestSize(Axis axis) const override { return smallestSize[int(axis)]; }
    float PreferredSize(Axis axis) const override { return preferredSize[int(axis)]; }
    float FlexibleSize(Axis axis) const override { return flexibleSize[int(axis)]; }
    int LayoutPriority() const override { return 1; }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnAnimationApplied() override;

private:
    void Changed();

    bool isIgnored = false;
    Vector2 smallestSize = {-1, -1};
    Vector2 preferredSize = {-1, -1};
    Vector2 flexibleSize = {-1, -1};
};

// Its rectangle takes the preferred size of its content.
class ContentFit final : public UiComponent, public AnimationTarget {
    DESCRIBED(ContentFit)

public:
    bool Fits(Axis axis) const { return axis == Axis::Horizontal ? fitsWidth : fitsHeight; }
    void SetFits(bool width, bool height);

    void OnEnabled() override;
    void OnAnimationApplied() override;

private:
    bool fitsWidth = false;
    bool fitsHeight = true;
};

} // namespace engine
