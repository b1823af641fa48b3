/*
 * Merges newer data into a product record and cuts the bare number out of the platform's price
 * text.
 */
#include "framework/store/purchases/Product.h"

#include "engine/base/Text.h"
#include "framework/store/purchases/PurchaseTexts.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(Product) {}

// Empty texts, an amount of zero and the type None leave the old value alone, but initialized is
// taken over even when false.
void Product::Update(const IProduct& other) {
    TakeUnlessEmpty(id, other.Id());
    TakeUnlessEmpty(storeId, other.StoreId());
    TakeUnlessEmpty(price, other.Price());
    TakeUnlessEmpty(currencyCode, other.CurrencyCode());
    TakeUnlessEmpty(originalJson, other.OriginalJson());
    if (other.PriceAmount() > 0) priceAmount = other.PriceAmount();
    if (other.Type() != ProductType::None) type = other.Type();
    initialized = other.Initialized();
    // Comes last because it reads the price just merged.
    TrimPrice();
}

// The first number of two digits or more, with the separators inside it.
void Product::TrimPrice() {
    constexpr std::u32string_view Separators = U" \u00A0,.";
    std::size_t start = 0, end = 0;
    int digits = 0;
    for (std::size_t next = 0; next < price.size();) {
        std::size_t position = next;
        char32_t character = NextCodePoint(price, next);
        if (IsDigit(character)) {
            if (digits++ == 0) start = position;
            // Moves only on digits, so a separator after the number is left out: "€ 4,99 / 30"
            // gives "4,99".
            end = next;
        } else if (Separators.find(character) == Separators.npos) {
            // A lone digit before other text is discarded: in "3 x 12.50" the x resets the count
            // and "12.50" remains.
            if (digits >= 2) break;
            digits = 0;
        }
    }
    if (digits >= 2) trimmedPrice = price.substr(start, end - start);
}

std::string Product::Dump() const {
    return Format(
        "{0} dump:\n Id={1}\n StoreId={2}\n Type={3}\n Price={4}\n PriceAmount={5}\n CurrencyCode={6}",
        BareName(*this), id, storeId, InWords(type), price, priceAmount, currencyCode);
}

} // namespace Nembrio::InAppPurchases
