#pragma once

#include "framework/ui/windows/ModalWindow.h"
#include "game/progression/crates/GenericItem.h"

#include <deque>

namespace engine {
class RawImage;
class Selectable;
class Template;
} // namespace engine
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class CrateStage;

// Shows what the player got: the crate opens, makes way for the cards, and these wait to be collected. What
// comes meanwhile waits its turn.
class UILootOpenWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UILootOpenWindow)

public:
    using Part = engine::Handle<engine::SceneObject>;

    Part itemsParentTop, itemsParentBottom; // for two cards, and for the rest
    Part footer, socialCrateTip, cargoCrateTip;
    engine::Handle<engine::Selectable> foregroundClick, collectButton; // before and with the footer
    engine::Handle<Nembrio::UI::Label> crateName;
    engine::Handle<engine::RawImage> renderCratePanel;
    engine::Ref<engine::Template> stageTemplate;
    engine::Vector2 asidePosition; // of the crate, once it has made way
    float asideScale = 1;
    std::string crateSound;
    // Seconds from the start of a reveal.
    float soundDelay = 0.42f;
    float cardsDelay = 1.2f;
    float delayBeforeUnlock = 2;

    inline static engine::Event<> LootClaimed; // the player has pressed "Collect"

    // Credits and saves them now. They are shown where the state has this window; the id may be empty.
    static void ShowItems(const LootItems& items, const std::string& crateID);
    void CollectItems(); // the first press only skips
    void SkipAnimation();
    void HandleBackButton() { CollectItems(); }

    void OnFrame() override;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnElementEnabled() override;
    void OnWillHide() override;
    void OnHidden() override;
    void Deinitialize() override { Clear(); }

private:
    struct UILootOpenData {
        LootItems items;
        std::string crateID;
    };

    void ShowIfIdle();
    void StartShowItems();
    void AddCard(const std::string& currency, int count);
    void ShowCrate(const std::string& crateID);
    void ShowMoment(float seconds);
    void SetSkipMode(bool isOn);
    void Clear();

    std::deque<UILootOpenData> collectData;
    bool windowBusy = false; // a reveal shows
    bool skipMode = false;   // and still plays
    float elapsed = 0;       // seconds of it
    std::vector<Part> cards;
    engine::Handle<CrateStage> stage;
    engine::RunningRoutine sounding;
};

} // namespace Lotmark
