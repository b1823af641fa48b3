/*
 * Writes the balance of one currency into the AnimatedLabel on the same object, and writes it anew
 * when the store reports a change of that currency or Claimed is raised. The amount put aside by
 * HoldBack is static, so it is subtracted in each display of that currency. HoldBack raises
 * nothing itself and has to come before the payment; ShowAll drops the amount and then makes the
 * displays catch up.
 */
#include "game/store/DisplayCurrencyCount.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "game/ui/labels/AnimatedLabel.h"

#include <algorithm>
#include <limits>

namespace Lotmark {

using namespace engine;

DESCRIBE(DisplayCurrencyCount) {
    c.Base<Component>().FIELD(currencyID);
}

void DisplayCurrencyCount::OnStarted() {
    countDisplay = Get<AnimatedLabel>();
    if (!countDisplay) return;
    Core::InitializationSucceeded.Add(this, &DisplayCurrencyCount::ApplicationInitialized);
    // The object may start after the initialisation, whose event it has then missed.
    if (Core::IsInitialized()) ApplicationInitialized();
}

// Again for each profile, which brings a store of its own.
void DisplayCurrencyCount::ApplicationInitialized() {
    if (currencyID.empty()) currencyID = Core::Store()->DefaultCurrency()->CurrencyID();
    following =
        Core::Store()->CurrencyCountChanged.Add({this, &DisplayCurrencyCount::HandleCurrencyCountChanged});
    claims = Claimed.Add({this, &DisplayCurrencyCount::SetFont});
    bool animates = std::exchange(countDisplay->animate, false);
    SetFont();
    countDisplay->animate = animates;
}

void DisplayCurrencyCount::HandleCurrencyCountChanged(const std::string& changedID, std::int64_t) {
    if (changedID == currencyID) SetFont();
}

void DisplayCurrencyCount::SetFont() {
    if (!countDisplay || !Core::IsInitialized()) return;
    std::int64_t balance = Core::Store()->GetCurrencyCount(currencyID);
    if (currencyID == heldBackCurrency) balance -= heldBackAmount;
    // With 50 in the balance and 80 held back it shows 0; 3000000000 shows as 2147483647.
    countDisplay->SetCount(int(std::clamp<std::int64_t>(balance, 0, std::numeric_limits<int>::max())));
}

void DisplayCurrencyCount::HoldBack(const std::string& currency, std::int64_t amount) {
    heldBackCurrency = currency;
    heldBackAmount = amount;
}

void DisplayCurrencyCount::ShowAll() {
    heldBackAmount = 0;
    Claimed.Raise();
}

} // namespace Lotmark
