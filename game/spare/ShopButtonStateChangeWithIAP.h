#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Material;
class Renderer;
} // namespace engine

namespace Lotmark {

// A button in the scene whose collider works only while a store item is owned, or only while it is not. Once
// it has been greyed out, it stays grey.
class ShopButtonStateChangeWithIAP : public engine::Component {
    DESCRIBED(ShopButtonStateChangeWithIAP)

public:
    std::string itemID;
    bool stateWithIAP = false; // it works when the item is owned
    engine::Ref<engine::Material> materialDisabled;
    std::vector<engine::Handle<engine::Renderer>> renderers; // empty: those of its object

    void OnCreated() override;

protected:
    virtual bool StoreCheck() const; // whether the item is owned

private:
    void Init();
    void SetState(bool isOwned);
    void OnPurchased(const std::string& purchasedID);
};

} // namespace Lotmark
