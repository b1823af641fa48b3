#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutSource.h"

namespace engine {

// Shows a text in its rectangle. The text is stored in logical order; only the drawing puts it into visual
// order.
class TextElement : public Graphic, public LayoutSource {
    DESCRIBED(TextElement)

public:
    const std::string& Text() const { return text; }
    void SetText(std::string newText) { TakeText(std::move(newText)); }
    Ref<engine::Font> Font() const { return font; }
    virtual void SetFont(Ref<engine::Font> newFont);
    int FontSize() const { return fontSize; }
    void SetFontSize(int size); // units of the canvas
    engine::FontStyle FontStyle() const { return fontStyle; }
    float LineSpacing() const { return lineSpacing; }
    TextAlignment Alignment() const { return alignment; }
    void SetAlignment(TextAlignment newAlignment);
    void SetWraps(bool on);   // else lines run on past the rectangle
    void SetCutsOff(bool on); // lines that do not fit; else they run out below
    void SetBestFit(bool on); // the largest size that fits, between these two
    void SetLargestFontSize(int size);
    bool IsRich() const { return isRich; }
    void SetRich(bool on); // understands tags

    // Pixels of its layout in one unit of the canvas.
    float PixelsPerUnit() const;
    // Its own settings for a rectangle of this size in units, for a layout of one's own.
    TextSettings LayoutSettings(Vector2 size) const;
    const TextLayout& Layout() const; // as the text stands now, in pixels around the pivot

    // Unwrapped, and wrapped at the present width.
    float PreferredWidth() const { return PreferredSize(Axis::Horizontal); }
    float PreferredHeight() const { return PreferredSize(Axis::Vertical); }
    float SmallestSize(Axis) const override { return 0; }
    float PreferredSize(Axis axis) const override;

    void OnCreated() override;
    void OnRectSizeChanged() override;
    void OnAnimationApplied() override { MarkText(); }

protected:
    virtual void TakeText(std::string newText); // what SetText does
    void FillMesh(UiMesh& mesh) override;
    void MarkText(); // it needs a new layout

private:
    friend class CanvasBuilder;

    std::string text;
    Ref<engine::Font> font;
    int fontSize = 14;
    engine::FontStyle fontStyle = engine::FontStyle::Normal;
    float lineSpacing = 1;
    TextAlignment alignment = TextAlignment::UpperLeft;
    bool wraps = true;
    bool cutsOff = true;
    bool bestFit = false;
    int smallestFontSize = 10;
    int largestFontSize = 40;
    bool isRich = true;

    mutable TextLayout layout;
    mutable TextSettings laidOutFor;
    mutable bool isTextMarked = true;
};

} // namespace engine
