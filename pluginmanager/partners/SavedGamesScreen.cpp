/*
 * Builds one row for each offered game, fills it with description, local date and cover, and
 * closes the screen once a row, Back or Escape is used. Only a row sets the selection, so leaving
 * by the other ways yields none.
 */
#include "pluginmanager/partners/SavedGamesScreen.h"

#include "engine/base/Format.h"
#include "engine/render/PictureFile.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextElement.h"
#include "framework/ui/localization/PlayersCulture.h"

namespace partners {

using namespace engine;
using Nembrio::Localization::PlayersCulture;

void SavedGamesScreen::OnOpened() {
    SetText("Title", title);
    Root().FindBelow("Nothing")->SetActive(offers.empty());
    first = SetButton(Root().FindBelow("Back"), [this] { Close(); });
    Handle<OutsideButton> back = first;
    for (const Offer& offer : offers) {
        Handle<OutsideButton> row = AddRow(offer);
        // Only the first row replaces Back here; with no offers Back stays the selected button.
        if (first == back) first = row;
    }
}

Handle<OutsideButton> SavedGamesScreen::AddRow(const Offer& offer) {
    Handle<SceneObject> row =
        resources.Load<Template>("Partners/Screens/SavedGameRow")->Create(Root().FindBelow("Rows"));
    const SavedGame& game = offer.game;
    row->FindBelow("Description")->Get<TextElement>()->SetText(game.description);
    row->FindBelow("Date")->Get<TextElement>()->SetText(
        Format(PlayersCulture(), "{0}", game.lastModified.ToLocal()));
    if (Ref<Texture> cover = offer.cover ? ReadPictureNow(*offer.cover) : nullptr) {
        Handle<Image> image = row->FindBelow("Cover")->Get<Image>();
        image->SetSprite(Make<Sprite>(cover));
        image->SetColor(Color::White());
    }
    // The reference to game points into offers, which the screen keeps unchanged while its rows
    // can be pressed.
    return SetButton(row, [this, &game] {
        selected = game;
        Close();
    });
}

void SavedGamesScreen::OnFrame() {
    if (EscapeWasTyped()) return Close();
    KeepSelected(first);
}

} // namespace partners
