#pragma once

#include <concepts>
#include <string>
#include <vector>

namespace Nembrio::UI {

// Shows the text of a key or a raw text, with {0}, {1} ... filled in. Parameters stay until others take their
// places.
class ILabel {
public:
    using Strings = std::vector<std::string>;

    virtual ~ILabel() = default;

    virtual void SetText(std::string_view key, const Strings& parameters) = 0;
    // Without parameters the text is shown as it is, braces and all.
    virtual void SetTextDirectly(std::string_view text, const Strings& parameters) = 0;
    virtual void SetParameters(const Strings& parameters) = 0;
    virtual void SetParameter(int index, std::string_view value) = 0;

    // The same with none or some parameters one by one: SetText("greeting", name).
    template <std::convertible_to<std::string_view>... P>
    void SetText(std::string_view key, const P&... parameters) {
        SetText(key, Strings{std::string(parameters)...});
    }
    template <std::convertible_to<std::string_view>... P>
    void SetTextDirectly(std::string_view text, const P&... parameters) {
        SetTextDirectly(text, Strings{std::string(parameters)...});
    }
    template <std::convertible_to<std::string_view>... P>
    void SetParameters(const P&... parameters) {
        SetParameters(Strings{std::string(parameters)...});
    }
};

} // namespace Nembrio::UI
