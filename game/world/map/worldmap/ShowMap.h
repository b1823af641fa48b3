#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Opens the map for a button or a feature. In a level without one it does nothing.
//
//     <call class="Lotmark.ShowMap" method="ShowInstance"/>
class ShowMap final : public engine::Component, public engine::OnlyOne<ShowMap> {
    DESCRIBED(ShowMap)

public:
    static void ShowInstance(); // under the title of the newest one, if there is one

    std::string text; // the key of the map's title; empty: its usual one

    void Show();
    void Hide();

    void OnCreated() override { instance = this; }

private:
    static void Open(const std::string& title);
};

} // namespace Lotmark
