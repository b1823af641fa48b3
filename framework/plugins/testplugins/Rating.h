#pragma once

#include "framework/plugins/interfaces/ISocial.h"
#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// A rating without a page: it ends as the configuration says.
class Rating : public TestPart<Plugins::IRating> {
public:
    bool IsAvailable() const override { return node && node->social.rating.isAvailable; }
    void OpenRatePage(Callback callback) override;

private:
    void End(bool succeeded);

    Callback ratingCallback; // of the latest call
};

} // namespace Nembrio::TestPlugins
