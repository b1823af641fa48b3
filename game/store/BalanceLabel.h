#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Keeps the label below it at the player's balance of a currency.
class BalanceLabel : public engine::Component {
    DESCRIBED(BalanceLabel)

public:
    std::string currencyID;

    void OnFrame() override;

private:
    std::optional<std::int64_t> shown;
};

} // namespace Lotmark
