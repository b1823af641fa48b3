/*
 * Reads boards and people from people.json, each on the first call of its All, and keeps them
 * until the program ends. Pointers and references into these lists therefore stay valid, and
 * people may be compared by address.
 */
#include "pluginmanager/partners/People.h"

#include "pluginmanager/partners/Documents.h"

namespace partners {

using namespace engine;

namespace {

std::vector<Person> ReadPeople() {
    std::vector<Person> people;
    for (const JsonValue& entry : ReadDocument("people.json")["people"].Items()) {
        Person person;
        person.id = entry["id"].Text();
        person.name = entry["name"].Text();
        for (const auto& [board, result] : entry["results"].Members())
            person.results.emplace_back(board, result.Integer());
        people.push_back(std::move(person));
    }
    return people;
}

std::vector<Board> ReadBoards() {
    std::vector<Board> boards;
    for (const JsonValue& entry : ReadDocument("people.json")["boards"].Items())
        boards.push_back(
            {entry["id"].Text(), entry["text"].Text(), entry["icon"].Text(), entry["isDistance"].Bool()});
    return boards;
}

} // namespace

std::span<const Board> Board::All() {
    // Given a vector in parentheses, std::vector takes over its contents and doesn't make a vector
    // of vectors.
    static const std::vector<Board>& boards = *new std::vector(ReadBoards());
    return boards;
}

std::span<const Person> Person::All() {
    static const std::vector<Person>& people = *new std::vector(ReadPeople());
    return people;
}

const Person* Person::Find(std::string_view id) {
    // With duplicate ids the first entry wins.
    auto found = std::ranges::find(All(), id, &Person::id);
    return found == All().end() ? nullptr : &*found;
}

const Person& Person::Player() {
    // Stands in when the document has no "player". It isn't part of All, so a walk through the
    // list never meets it.
    static const Person& nobody = *new Person{"player", "Player", {}};
    const Person* player = Find("player");
    return player ? *player : nobody;
}

} // namespace partners
