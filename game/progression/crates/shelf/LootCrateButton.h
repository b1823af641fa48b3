#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LootCrateLocked;
class LootWindow;

// One slot of the shelf. A press starts its crate, offers to shorten the wait, or opens it. A free crate
// starts by itself and opens for a video.
class LootCrateButton final : public engine::Component {
    DESCRIBED(LootCrateButton)

public:
    using Part = engine::Handle<engine::SceneObject>;

    Part timerButton, openButton, emptyHint;
    Part unlockTime, startUnlockButton; // none on the slot of a free crate
    engine::Handle<Nembrio::UI::Label> timeToUnlockInitial, timeToUnlockLeft, crateName;
    engine::Handle<engine::Image> crateImage;
    engine::Handle<LootWindow> lootWindow; // which sets it

    // With the crate's id.
    inline static engine::Event<const std::string&> OnCrateStartUnlocking, OnCrateUnlocked;

    const engine::Ref<LootCrateLocked>& BoundCrate() const { return crate; }
    bool IsFreeCrate() const { return !unlockTime; }
    bool Occupied() const { return bool(crate); }
    bool Activated() const;
    bool IsRunning() const { return Activated() && !isUnlocked; }
    bool CanBeStarted() const;
    bool CanBeOpened() const { return isUnlocked && !BlockedByTutorial(); }

    void ApplyCrateToSlot(engine::Ref<LootCrateLocked> record); // none empties it
    void RefreshTime();
    void RefreshStartButton();
    static void ShowInPopup(std::string_view crateID); // its icon, in the one on display

    void PressedChestIcon();
    void PressedFreeChestIcon();

private:
    void Refresh();
    bool BlockedByTutorial() const;
    bool IsVideoAvailable() const;

    void StartUnlocking();
    void PressedUnlock();
    void ShowWaitingPopup();
    engine::Routine UpdatePopup(std::string popup, std::string messageKey);
    void StopPopupUpdate() { popupUpdate.Stop(); }
    void TryUnlock();
    void PartialSkipPressed();
    void SkipPartly();
    void PressedWatchAdd(const char* reconnectText, engine::Delegate<void()> finished);
    void ShowVideoFailed();
    void ShowVideoCancelled();
    void PressedOpen(bool replaceWithNew);
    std::string NiceName() const;

    engine::Ref<LootCrateLocked> crate;
    bool isUnlocked = false;
    int skipCost = 0; // Diamonds, as the popup shows them
    engine::RunningRoutine popupUpdate;
};

} // namespace Lotmark
