/*
 * Builds one tab per board, then a table of people for the chosen board, best result first.
 * OnOpened makes the tabs and calls Show once; from then on each tab's button calls Show with its
 * own board. Show asks ResultOf for each number, both to sort and to print, so order and text
 * can't disagree.
 */
#include "pluginmanager/partners/BoardsScreen.h"

#include "engine/base/Format.h"
#include "engine/device/Device.h"
#include "engine/device/SocialPlatform.h"
#include "engine/scene/NamedValues.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "framework/ui/localization/ShownDistance.h"

namespace partners {

using namespace engine;
using namespace Nembrio::Localization;
using Nembrio::UI::Label;

namespace {

std::string InWords(const Board& board, std::int64_t result) {
    if (!board.isDistance) return Format(PlayersCulture(), "{0:N0}", result);
    ShownDistance way = ShownDistance::Of(float(result));
    return Format(PlayersCulture(), "{0:N0} {1}", way.number, way.unit);
}

} // namespace

void BoardsScreen::OnOpened() {
    ResultsScreen::OnOpened();
    // There must be at least one board, as front() of an empty span is undefined. The first one is
    // shown when firstBoard is empty or matches no id.
    const Board* first = &Board::All().front();
    for (const Board& board : Board::All()) {
        AddTab(board);
        if (board.id == firstBoard) first = &board;
    }
    Show(*first);
}

void BoardsScreen::AddTab(const Board& board) {
    Handle<SceneObject> tab =
        resources.Load<Template>("Partners/Screens/Tab")->Create(Root().FindBelow("Tabs"));
    tab->SetName(board.id);
    tab->Child("Icon")->Get<Image>()->SetSprite(resources.Load<Sprite>("Pictures/Icons/" + board.icon));
    // The button keeps a reference to the board, which holds because the list behind Board::All is
    // never destroyed or changed.
    SetButton(tab, [this, &board] { Show(board); });
}

std::int64_t BoardsScreen::ResultOf(const Person& person, const Board& board) const {
    // People are told apart by address, so `person` must be the element of Person::All itself and
    // not a copy.
    if (&person == &Person::Player()) return ownResults[board.id].Integer();
    auto found = std::ranges::find(person.results, board.id, &std::pair<std::string, std::int64_t>::first);
    return found == person.results.end() ? 0 : found->second;
}

void BoardsScreen::Show(const Board& board) {
    for (const Ref<SceneObject>& tab : Root().FindBelow("Tabs")->Children())
        tab->Child("Chosen")->SetActive(tab->Name() == board.id);
    Root().FindBelow("Board")->Get<Label>()->SetText(board.text);

    std::vector<const Person*> people;
    for (const Person& person : Person::All()) people.push_back(&person);
    // Stable, so equal results keep the order of Person::All: 50, 80, 50 puts the 80 first, then
    // the earlier 50.
    std::ranges::stable_sort(people, std::greater(),
                             [&](const Person* person) { return ResultOf(*person, board); });

    Handle<SceneObject> rows = Root().FindBelow("Rows");
    // Rows are created only while there are fewer than people; a later tab finds enough of them
    // and writes over their contents.
    Ref<Template> pattern = resources.Load<Template>("Partners/Screens/BoardRow");
    while (rows->Children().size() < people.size()) pattern->Create(rows);
    for (std::size_t i = 0; i < people.size(); ++i) {
        const Person& person = *people[i];
        bool isPlayer = &person == &Person::Player();
        SceneObject& row = *rows->Children()[i];
        auto write = [&](const char* name, const std::string& text) {
            row.Child(name)->Get<Label>()->SetTextDirectly(text);
        };
        write("Place", Format("{0}", i + 1));
        write("Name", isPlayer ? Device::Get<SocialPlatform>().PlayerName() : person.name);
        write("Result", InWords(board, ResultOf(person, board)));
        row.Child("Face")->Get<Image>()->SetSprite(resources.Load<Sprite>(person.Face()));
        row.Get<Image>()->SetColor(NamedValues::Get<Color>(isPlayer ? "main" : "card"));
    }
}

} // namespace partners
