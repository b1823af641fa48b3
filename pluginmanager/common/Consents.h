#pragma once

#include "framework/plugins/consent/Consent.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// What the player has agreed to. A question that he has not answered yet counts as a no.
class Consents {
public:
    static bool Has(Nembrio::Privacy::ConsentType single);

    // He has said no to statistics. What happens meanwhile is told to nobody, also not after a later yes;
    // what happens before his first answer may wait for it.
    static bool AreStatisticsRefused();

    // The one that this partner hears of: about his identifier when it shows adverts, else about statistics.
    static bool HasFor(const engine::Handle<IProvider>& provider);

    // Notes that adverts are wanted from a player who has agreed to nothing. They come all the same.
    static void NoteMissing();
};

} // namespace PM
