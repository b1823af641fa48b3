// Opens each window of the content without its code, so that none needs a game around it. What code puts into
// a window is for Player::Inspect in the test of its feature.

#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollView.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/kit/MainButton.h"
#include "framework/ui/kit/ProgressBar.h"
#include "framework/ui/kit/Tabs.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/HudWindow.h"
#include "tests/support/player/PlayerTest.h"
#include "tests/support/player/WindowFaults.h"

namespace Lotmark {
namespace {

using namespace engine;
namespace UI = Nembrio::UI;

// True if the component's class is one of the Kinds or derives from one.
template <class... Kinds>
bool IsOneOf(const Component& component) {
    return (component.GetClass().DerivesFrom<Kinds>() || ...);
}

// Names what TakeCodeOut leaves in place; all else counts as code and is destroyed. A new
// component that shapes the look has to be added here, or windows are judged without it.
bool IsPartOfTheLook(const Component& component) {
    return IsOneOf<Transform, Canvas, CanvasGroup, Graphic, MeshEffect, RectMask, LayoutGroup, LayoutElement,
                   ContentFit, ScrollView, Selectable, NoSelection, UI::DefaultSelection, UI::KeyHint,
                   UI::MainButton, UI::ProgressBar, UI::ToggleGroup>(component);
}

// Code that holds a label, or an object above it, is taken to fill in its parameters.
void FillLabelsHeldBy(const Class& type, void* value) {
    // Walks a described value down to its handles: a list of records that hold labels is taken
    // element by element, then field by field, until each handle is reached.
    if (type.GetKind() == Kind::Handle) {
        Described* held = type.Pointer().get(value);
        // An empty handle gives null in both casts, and so does one to something that is neither
        // component nor object; both are passed over.
        auto* component = dynamic_cast<Component*>(held);
        auto* object = component ? &component->Object() : dynamic_cast<SceneObject*>(held);
        if (!object) return;
        // Six values serve the placeholders {0} to {5}. Parameters that a label already has are
        // kept.
        for (const Handle<UI::Label>& label : object->GetAllBelow<UI::Label>(true)) {
            if (label->Parameters().empty()) label->SetParameters(std::vector<std::string>(6, "88"));
        }
    } else if (type.GetKind() == Kind::Record) {
        for (const Field& field : type.Fields()) FillLabelsHeldBy(*field.type, field.At(value));
    } else if (type.GetKind() == Kind::List || type.GetKind() == Kind::Array) {
        for (std::size_t i = 0; i < type.Container().size(value); ++i)
            FillLabelsHeldBy(*type.Element(), type.Container().at(value, i));
    }
}

void TakeCodeOut(SceneObject& window) {
    for (Handle<Component> component : window.GetAllBelow<Component>(true)) {
        // The handles were gathered before the loop, which destroys components as it goes, so one
        // may be empty by its turn.
        if (!component || IsPartOfTheLook(*component)) continue;
        // The fields have to be read before DestroyNow below, as they are the only trace of which
        // labels the code would fill.
        for (const Field& field : component->GetClass().Fields()) {
            if (field.isStored) FillLabelsHeldBy(*field.type, field.At(component->Data()));
        }
        // A label beside the code is treated like one held in a field; passing the handle with its
        // class takes it through the same path.
        Handle<UI::Label> own = component->Get<UI::Label>();
        if (own) FillLabelsHeldBy(ClassOf<Handle<UI::Label>>(), &own);
        // The plain HudWindow is added after the list was gathered, so the loop does not come to
        // it and it stays.
        if (IsOneOf<UI::HudWindow>(*component)) component->Object().Add<UI::HudWindow>(); // one without code
        component->DestroyNow();
    }
}

// One thing leads on.
std::vector<std::string> SurplusOfMainButtons(const SceneObject& window) {
    // A main button is known by this picture alone, whatever its name or class. The sprite is
    // loaded once and kept for the later calls.
    static const Ref<Sprite> ground = resources.Load<Sprite>("Pictures/Ui/lean");
    std::vector<std::string> names;
    for (const Handle<UI::Selectable>& control : window.GetAllBelow<UI::Selectable>()) {
        bool leadsOn = control->TargetImage() && control->TargetImage()->GetSprite() == ground;
        if (leadsOn) names.push_back(control->Object().Name());
    }
    // None or one is fine. Two, such as Button and Other, give a single fault that names both.
    if (names.size() < 2) return {};
    return {"has more than one main button: " + Join(names, ", ")};
}

class EveryWindow : public PlayerTest {
protected:
    // Those of all tabs, in all four languages on a narrow and on a wide screen; each fault once.
    std::vector<std::string> FaultsOf(const Template& designed) {
        // The canvas stays inactive until TakeCodeOut is done, so the window does not come to life
        // with its code still in it.
        Handle<SceneObject> canvas = FromText(R"(<template><object name="" active="false"><RectTransform/>
            <Canvas/><CanvasScaler matchMode="Expand"/><GraphicRaycaster/></object></template>)");
        Handle<SceneObject> window = designed.Create(canvas);
        TakeCodeOut(*window);
        // A window may be stored switched off, faded out or locked, to be shown by its code. As
        // that code is gone, this is done by hand.
        window->SetActive(true);
        if (Handle<CanvasGroup> group = window->Get<CanvasGroup>())
            group->SetOpacity(1), group->SetInteractable(true);
        canvas->SetActive(true);

        // The fault is the key and emplace keeps the first entry, so one that shows in all eight
        // passes is listed once, with English and 1024 x 768.
        std::map<std::string, std::string> firstSeen;
        for (auto [width, height] : {std::pair(1024, 768), {2520, 1080}}) {
            Screen::SetResolution(width, height, false);
            for (const char* language : {"English", "German", "Arabic", "Japanese"}) {
                Core::Localization()->SetActiveLanguage(language);
                for (const std::string& fault : FaultsOfAllTabs(*window))
                    firstSeen.emplace(fault, Format(" ({0}, {1} x {2})", language, width, height));
            }
        }
        // Destroyed at once, so that the next window is judged alone.
        canvas->DestroyNow();
        std::vector<std::string> faults;
        for (const auto& [fault, where] : firstSeen) faults.push_back(fault + where);
        return faults;
    }

private:
    std::vector<std::string> FaultsOfAllTabs(SceneObject& window) {
        std::vector<std::string> faults;
        std::vector<Handle<UI::Tab>> tabs = window.GetAllBelow<UI::Tab>();
        // A window without tabs still gets one pass: max(0, 1) is 1, and the check of i skips the
        // choice of a tab.
        for (std::size_t i = 0; i < std::max<std::size_t>(tabs.size(), 1); ++i) {
            if (i < tabs.size()) tabs[i]->SetIsOn(true), tabs[i]->Select();
            // The change of tab, language or size gets three steps to take effect before the
            // window is judged.
            player.Step(3);
            std::ranges::copy(WindowFaults(window), std::back_inserter(faults));
            std::ranges::copy(SurplusOfMainButtons(window), std::back_inserter(faults));
        }
        return faults;
    }
};

TEST_F(EveryWindow, FitsTheScreenInEachLanguageAndCanBeUsedWithKeys) {
    StartCore();
    int windows = 0;
    for (const Path& file : std::filesystem::recursive_directory_iterator("content")) {
        std::string path = file.lexically_relative("content").string();
        if (!path.ends_with(".template.xml")) continue;
        // UI/Sampler.template.xml becomes UI/Sampler. The cut is at the first dot of the whole
        // path, so neither folders nor names may hold another.
        Ref<Template> designed = resources.Load<Template>(path.substr(0, path.find('.')));
        // Controls, frames and other parts have no window at their root and are judged only within
        // the windows that use them.
        if (!designed->Root().Get<UI::Window>()) continue;
        ++windows;
        for (const std::string& fault : FaultsOf(*designed)) ADD_FAILURE() << file.string() << ": " << fault;
    }
    // Keeps the test from passing when the search finds next to nothing.
    EXPECT_GT(windows, 5);
}

TEST_F(EveryWindow, IsRefusedForEachOfTheseFaults) {
    // The gaps are meant: Arabic has no test.gap, and test.cars has a placeholder that no case
    // fills.
    StartCoreWith(R"({"localization": {"languageTranslationsCollection": {
        "english": {"test.gap": "Gap", "test.cars": "Cars: {0}"}, "german": {"test.gap": "Lücke", "test.cars": "{0}"},
        "arabic": {"test.cars": "{0}"}, "japanese": {"test.gap": "穴", "test.cars": "{0}"}}}})");
    // Puts the fragment into a sound dialog that already has one main button, named Button. A
    // second one is therefore a fault in itself.
    auto faultsWith = [&](std::string_view inside) {
        return Join(FaultsOf(*Template::FromText(Format(R"(<template><use template="UI/Frames/Dialog">
            <ModalWindow key="Test"/><use template="UI/Controls/Button" text="ok"/>{0}</use></template>)",
                                                        inside))),
                    "\n");
    };
    // The bare dialog must be free of faults, or those found below could come from the frame.
    EXPECT_EQ(faultsWith(""), "");
    // Each fragment stands with a part of the message it must bring about. Where the place is
    // given too, it shows the first pass with the fault: English at 1024 for the wide button,
    // Arabic for the missing text.
    const std::pair<const char*, const char*> cases[] = {
        {R"(<use template="UI/Controls/Button" size="0 0"/>)", "Button has no size"},
        {R"(<use template="UI/Controls/Button" name="Other"/>)",
         "has more than one main button: Button, Other"},
        {R"(<use template="UI/Controls/Button" size="2000 96"/>)",
         "Button lies outside the screen (English, 1024"},
        {R"(<use template="UI/Texts/Title" text="ok" size="200 37"/>)", "Title has shrunk from 54 to 2"},
        {R"(<use template="UI/Controls/Button"><Button><navigation mode="None"/></Button></use>)",
         "out of the keys' reach"},
        {R"(<use template="UI/Controls/Button"><Button><navigation mode="Horizontal"/></Button></use>
            <use template="UI/Controls/Button" name="Beyond"/>)",
         "Beyond is out of the keys' reach"},
        {R"(<use template="UI/Texts/Text" text="test.gap"/>)", "shows a key: test.gap (Arabic"},
        {R"(<use template="UI/Texts/Text" text="test.cars"/>)", "lacks a parameter: Cars: {0}"},
    };
    LogCollector log;
    // Only the expected fault is looked for, as others may come with it: the button without size
    // is also a second main button.
    for (auto [inside, fault] : cases) {
        std::string found = faultsWith(inside);
        EXPECT_TRUE(Contains(found, fault)) << fault << " is not among:\n" << found;
    }
    // The number of passes and redraws decides how often the missing text is logged, so one line
    // is expected for each that was collected.
    for (std::size_t lines = log.Take().size(); lines > 0; --lines) Expect("'test.gap' not found");
    // A wrong method name shows in the log and not among the faults, so the result below is
    // dropped. The fragment lands in the second line of the text, hence text:2.
    Expect("text:2: Dialog has no method Clsoe");
    faultsWith(R"(<use template="UI/Controls/Button" click="Clsoe"/>)");
}

} // namespace
} // namespace Lotmark
