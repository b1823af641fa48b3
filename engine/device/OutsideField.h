#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

struct TypedKey;

// A line of text in an outside screen that the player edits while it is selected.
class OutsideField final : public Selectable {
    DESCRIBED(OutsideField)

public:
    const std::string& Text() const { return text; }

    void OnSelect(UiEvent& e) override;
    void OnDeselect(UiEvent& e) override;
    void OnUpdateSelected(UiEvent& e) override;
    void OnDisabled() override;

    std::string placeholder; // shown while it is empty
    Event<> submitted;       // Return

private:
    void Type(const TypedKey& typed);
    void Insert(std::string_view added);
    std::size_t Before(std::size_t position) const;
    std::size_t After(std::size_t position) const;
    void ShowText();

    std::string text;
    std::size_t caret = 0; // in bytes
};

} // namespace engine
