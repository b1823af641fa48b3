#pragma once

#include "engine/ui/TextElement.h"
#include "framework/ui/localization/ILabel.h"
#include "framework/ui/localization/LocalizedLabelController.h"

namespace Nembrio::UI {

// All text that players see: in their language, shrunk and wrapped until it fits its rectangle.
//
//     <Label localizedStringKey="menu.drive" fontSize="40" alignment="MiddleCentre" wrapMode="Allowed"/>
//     <Label text="3 / 5"/>                       the same in all languages
//
//     label->SetText("greeting", name);           a key with its parameters
//     label->SetTextDirectly(name);               a raw text; TextElement::SetText does the same
class Label : public engine::TextElement,
              public ILabel,
              public Localization::ILocalizedLabel,
              private Localization::LabelSettings {
    DESCRIBED(Label)
    friend class engine::Describer<Label>; // the settings are its fields

public:
    using WrapMode = Localization::WrapMode;
    using TextCaseFormat = Utility::TextCaseFormat;

    Label();

    using ILabel::SetParameters;
    using ILabel::SetText;
    using ILabel::SetTextDirectly;
    void SetText(std::string_view key, const Strings& values) override;
    void SetTextDirectly(std::string_view rawText, const Strings& values) override;
    void SetParameters(const Strings& values) override;
    void SetParameter(int index, std::string_view value) override;
    const Strings& Parameters() const { return parameters; }
    void ReplaceParameters(Strings values); // none of the old ones stay

    // As it stands on the screen from left to right. TextElement::Text has the logical order.
    std::string Text() const;
    // What it says, before it was broken into lines for its rectangle.
    std::string_view UnfittedText() const { return labelController.UnfittedText(); }

    // The text as a number; 0 when it is none.
    int IntContent() const;
    float FloatContent() const;
    void SetContent(int number);
    void SetContent(float number);

    const std::string& LocalizedStringKey() const { return localizedStringKey; }
    void SetLocalizedStringKey(std::string key); // a label that shows a raw text goes on showing it
    const std::string& NonLocalizedText() const { return nonLocalizedText; }
    bool UseNonLocalizedTextInput() const { return useNonLocalizedTextInput; }
    void SetUseNonLocalizedTextInput(bool on);
    TextCaseFormat CaseFormat() const { return caseFormat; }
    void SetCaseFormat(TextCaseFormat format);
    bool AlwaysApplyBiDi() const { return alwaysApplyBiDi; }
    void SetAlwaysApplyBiDi(bool on);

    // Off, it lays out like a plain text element and keeps every blank; input fields need that.
    bool FitToTransform() const { return fitToTransform; }
    void SetFitToTransform(bool on);
    WrapMode Wrapping() const { return wrapMode; }
    void SetWrapping(WrapMode mode);
    int MaxWrapLines() const { return maxWrapLines; }
    void SetMaxWrapLines(int lines);
    // The full size; FontSize is what fitting has left of it.
    int DefaultFontSize() const { return defaultFontSize > 0 ? defaultFontSize : FontSize(); }
    void SetDefaultFontSize(int size);

    void SetFont(engine::Ref<engine::Font> newFont) override;
    bool UsingReplacementFont() const { return labelController.UsingReplacementFont(); }
    void SetUseLanguageFontForNonLocalized(bool on);

    void BeforeLayout(engine::Axis) override;
    float PreferredSize(engine::Axis axis) const override;
    void OnEnabled() override;
    void OnRectSizeChanged() override;
    void OnDestroyed() override;

protected:
    virtual void UpdatedInternal() {} // after every refresh

private:
    void Initialize();
    void DisableOrvaneResize();
    template <class T>
    void Change(T& setting, T value);

    void ShowKey(const std::string& key) { SetText(key); }
    void TakeText(std::string newText) override { SetTextDirectly(newText); }

    bool IsShowing() const override { return IsActive(); }
    Localization::LabelBox Box() const override;
    engine::Handle<engine::Described> Context() const override { return &Object(); }
    void ShowFont(engine::Ref<engine::Font> shownFont) override;
    void ApplyScale(float scale) override;
    void ShowText(std::string shownText) override;
    void Updated() override { UpdatedInternal(); }

    Localization::LocalizedLabelController labelController{*this, *this};
    bool fitToTransform = true;
    int defaultFontSize = 0; // 0: the font size that it has when it is first enabled
    bool isInitialized = false;
};

} // namespace Nembrio::UI
