#pragma once

#include <string_view>

namespace Lotmark::Themes {

// Takes its look from a theme, once when it is created and again when it is told to. What the theme does not
// have stays as designed.
class IThemable {
public:
    virtual ~IThemable() = default;

    virtual void SetTheme(std::string_view themeId) = 0; // empty: the active one
};

} // namespace Lotmark::Themes
