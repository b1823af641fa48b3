#pragma once

#include "engine/ui/Canvas.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/ILanguage.h"
#include "framework/ui/localization/Label.h"
#include "tests/support/CoreTest.h"

namespace Nembrio {

// Sets the language of the machine. It counts only when it comes before all else: as a fixture's first base.
struct MachineLanguage {
    explicit MachineLanguage(const char* lang) {
        unsetenv("LC_ALL");
        unsetenv("LC_MESSAGES");
        setenv("LANG", lang, true);
    }
};

// A canvas with one pixel to the unit, a few more texts than are delivered, and the font "Fonts/Latin", which
// has no other letters.
class TextTest : public CoreTest {
protected:
    TextTest() : canvas(&Create("Canvas")->Add<engine::Canvas>()->Object()) {
        AddContent("Fonts/Latin.font.xml", R"(<font name="Latin" size="32" lineHeight="1.25">
            <file normal="/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf"/></font>)");
    }

    void StartWithTexts() {
        StartCoreWith(R"({"localization": {"languageTranslationsCollection": {
            "english": {"test.hello": "Hello {0}!", "test.cars": "I have {0} cars", "test.car": "car"},
            "german": {"test.hello": "Hallo {0}!", "test.car": "Auto"},
            "arabic": {"test.cars": "لدي {0} سيارة"}}}})");
    }

    // A component with these attributes, on an object of this size on the canvas.
    template <class T = UI::Label>
    engine::Handle<T> Add(const std::string& attributes, engine::Vector2 size = {1000, 100},
                          const std::string& further = "") {
        engine::Handle<engine::SceneObject> object = FromText(engine::Format(
            R"(<template><object name="Text"><RectTransform sizeDelta="{0} {1}"/><{2} {3}/>{4}</object></template>)",
            size.x, size.y, engine::ClassOf<T>().ShortName(), attributes, further));
        object->SetParent(canvas, false);
        return object->template Get<T>();
    }

    static Localization::ILocalizationService& Texts() { return *Core::Localization(); }

    engine::Handle<engine::SceneObject> canvas;
};

} // namespace Nembrio
