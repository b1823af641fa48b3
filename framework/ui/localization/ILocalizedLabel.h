#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector2.h"
#include "engine/text/Font.h"

namespace Nembrio::Localization {

// The room that a label has for its text, and how its letters look at their full size.
struct LabelBox {
    engine::Vector2 maximumSize;
    int fontSize = 0;
    engine::FontStyle fontStyle = engine::FontStyle::Normal;
    float lineSpacing = 1;
    bool supportRichText = false;
    bool resize = true; // the text is to be fitted

    bool operator==(const LabelBox&) const = default;
};

// A label as its controller sees it.
class ILocalizedLabel {
public:
    virtual ~ILocalizedLabel() = default;

    virtual bool IsShowing() const = 0;
    virtual LabelBox Box() const = 0;
    virtual engine::Handle<engine::Described> Context() const = 0; // for the log

    virtual void ShowFont(engine::Ref<engine::Font> font) = 0;
    virtual void ApplyScale(float scale) = 0;    // of the full font size
    virtual void ShowText(std::string text) = 0; // in logical order, with its line feeds
    virtual void Updated() = 0;                  // after every refresh

    engine::Event<ILocalizedLabel&> FontChanged; // just before it gets another font
};

} // namespace Nembrio::Localization
