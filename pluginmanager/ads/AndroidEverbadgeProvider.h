#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Shows a page of more games in the browser. The local parameter "Everbadge_url" says where; without it there
// is none.
class AndroidEverbadgeProvider : public IProvider, public IAdsProvider {
    DESCRIBED(AndroidEverbadgeProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return false; }
    bool ShowAd(const std::string&) override { return false; }
    bool ShowMoreGames(const std::string& variant) override;

private:
    std::string everbadgeId; // of this game
};

} // namespace PM
