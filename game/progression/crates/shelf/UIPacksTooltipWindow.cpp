/*
 * The possible contents of one crate are written out as rows of text. Showing the window and
 * cycling both end in RefreshItems, which fetches the crate list and the probabilities afresh and
 * has InWords phrase each row. Only the index of the crate is kept, so the window reopens on the
 * one shown last.
 */
#include "game/progression/crates/shelf/UIPacksTooltipWindow.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/progression/crates/LootHandler.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIPacksTooltipWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(title).FIELD(crateImage).FIELD(dataRows);
    c.FIELD(localeChanceFor).FIELD(localeAtLeast).FIELD(localeItem).FIELD(localeItems);
    c.FIELD(localeProbabilityMessageOrder).METHOD(CycleNextCrate).METHOD(CyclePreviousCrate);
}

void UIPacksTooltipWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    RefreshItems();
}

void UIPacksTooltipWindow::Cycle(int step) {
    int count = int(LootHandler::AllCrateIDs().size());
    // Adding count keeps the remainder from going negative: with 5 crates, a step of -1 from index
    // 0 gives 4. An empty list is skipped, as it would divide by zero.
    if (count > 0) showedCrateIndex = (showedCrateIndex + step + count) % count;
    RefreshItems();
}

void UIPacksTooltipWindow::RefreshItems() {
    std::vector<std::string> allCrates = LootHandler::AllCrateIDs();
    // This catches an empty list, and one that has become shorter than the kept index.
    if (showedCrateIndex >= std::ssize(allCrates)) return;
    const std::string& crateID = allCrates[showedCrateIndex];
    title->SetText(crateID);
    crateImage->SetSprite(LootHandler::CrateShelfImage(crateID));
    std::vector<LootDropProbability> lines = LootHandler::CalculateProbabilities(crateID);
    // Rows without a line are hidden, and lines beyond the last row are not shown.
    for (std::size_t i = 0; i < dataRows.size(); ++i) {
        dataRows[i]->SetActive(i < lines.size());
        if (i < lines.size())
            dataRows[i]->GetBelow<Nembrio::UI::Label>(true)->SetTextDirectly(InWords(lines[i]));
    }
}

std::string UIPacksTooltipWindow::InWords(const LootDropProbability& line) const {
    const auto& texts = *Core::Localization();
    std::string item = line.currency;
    // A random item is named by its rarity, in the singular only for a quantity of 1. Otherwise
    // the currency's name is used, or its bare id if the store gives no currency for it.
    if (line.isRandomItem) {
        item = texts.GetString((line.quantity == 1 ? localeItem : localeItems) + "." + line.rarity);
    } else if (auto currency = Core::Store()->GetCurrency(line.currency)) {
        item = texts.GetString(currency->CurrencyNameLocaleKey());
    }
    std::string words = texts.GetStringFormat(
        localeProbabilityMessageOrder,
        {item, line.intervaled ? texts.GetString(localeAtLeast) : "", ToText(line.quantity)});
    // A certain drop gets no percentage. Others are rounded to whole ones, so 0.125 reads as 13.
    if (line.chance < 1)
        words = texts.GetStringFormat(localeChanceFor, {ToText(int(std::lround(line.chance * 100)))}) + " " +
                words;
    return Join(Split(words, " ", EmptyParts::Drop), " "); // empty places leave their blanks behind
}

} // namespace Lotmark
