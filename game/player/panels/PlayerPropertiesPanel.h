#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "game/player/profile/RoomPlayer.h"

namespace Lotmark {

class KeyValueLabel;
class UIPlayerProfileWindow;

// The statistics of the player whom the profile window shows, a row for each.
class PlayerPropertiesPanel final : public engine::Component {
    DESCRIBED(PlayerPropertiesPanel)

public:
    engine::Ref<engine::Template> labelTemplate; // with a KeyValueLabel
    std::vector<engine::Handle<KeyValueLabel>> labels;
    engine::Handle<UIPlayerProfileWindow> uIPlayerProfileWindow; // else the one above

    void SpawnLabels(const std::vector<std::string>& keys); // in place of all that stand
    void SpawnLabel(const std::string& key, std::string_view value);
    void RefreshProperties(); // up to the first row whose property has no value
    void DestroyLabels();

    void OnStarted() override;
    void OnEnabled() override { RefreshProperties(); }

private:
    RoomPlayer ShownPlayer() const;
};

// A template for rows, and the rows that were made of it.
class PlayerPropertiesColumn final : public engine::Component {
    DESCRIBED(PlayerPropertiesColumn)

public:
    engine::Ref<engine::Template> labelTemplate;
    std::vector<engine::Handle<KeyValueLabel>> labels;
};

} // namespace Lotmark
