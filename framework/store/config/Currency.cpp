/*
 * Lists for reflection the members of a currency that its configuration can set.
 */
#include "framework/store/config/Currency.h"

namespace OlvexStore {

DESCRIBE(Currency) {
    c.FIELD(currencyID).FIELD(nameLocalizedStringKey).FIELD(priceFormatLocalizedStringKey);
    c.FIELD(isConsumable).FIELD(initialAmount);
}

} // namespace OlvexStore
