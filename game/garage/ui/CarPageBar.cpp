/*
 * Builds a row of dots with one for each car and moves the lit dot to the current car's place
 * among them. Show rebuilds the row only if it was hidden or the number of cars has changed, and
 * from then on each change of car moves the lit dot until Hide.
 */
#include "game/garage/ui/CarPageBar.h"

#include "engine/scene/Resources.h"
#include "engine/scene/Template.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/cars/GarageCarList.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CarPageBar) {
    c.Base<Component>().FIELD(focusDot).FIELD(dotsParent);
}

void CarPageBar::Show() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    bool fits = list && list->GarageCarsCount() == int(dotsParent->Children().size());
    if (Object().IsActiveSelf() && fits) return;
    Object().SetActive(true);
    Init();
}

void CarPageBar::Hide() {
    Object().SetActive(false);
    following.End();
}

void CarPageBar::Init() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    Ref<Template> dot = resources.Load<Template>(MiscConfigNode::Config()->dealerPagingDotTemplate);
    if (!list || !dot) return;
    // The lit dot goes to the front, because the next loop removes from the back and spares only
    // the first child. DestroyNow shortens the list at once, on which the end of that loop
    // depends.
    focusDot->SetIndex(0);
    while (dotsParent->Children().size() > 1) dotsParent->Children().back()->DestroyNow();
    // Starts at 1, as the lit dot stands for one car: four cars need three more.
    for (int i = 1; i < list->GarageCarsCount(); ++i) dot->Create(dotsParent);
    SetFocusedIndex();
    following = GarageCarList::OnCarChanged.Add({this, &CarPageBar::SetFocusedIndex});
}

void CarPageBar::SetFocusedIndex() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    if (list)
        focusDot->SetIndex(std::min(list->currentGarageObjectIndex, int(dotsParent->Children().size()) - 1));
}

} // namespace Lotmark::Garage
