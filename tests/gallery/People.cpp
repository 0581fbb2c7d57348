/*
 * Derives made-up players from plain numbers, so that lists need to store nothing but integers.
 * The same number gives the same name, town and picture on each call. Numbers must not be
 * negative, as they are turned into indices.
 */
#include "tests/gallery/People.h"

#include "runtime/canvas/Image.h"
#include "runtime/core/Random.h"
#include "runtime/text/Text.h"

namespace Quarrow::Gallery::People {

using namespace Runtime;

namespace {

constexpr std::string_view names[] = {"Bo",  "Mirabel", "Noa",  "Aroha", "Kiri", "Imke",
                                      "Sol", "Teo",     "Rafa", "Lumi",  "Ada",  "Jun"};
constexpr std::string_view initials = "ABCDEFGHKLMNPRSTVW";
constexpr std::string_view towns[] = {"Auckland", "Lisbon", "Oslo", "Kyoto", "Lagos", "Quito", "Perth"};

} // namespace

std::string NameOf(int number) {
    // Each round through the twelve names takes another initial: 1 is "Mirabel", and 13 is
    // "Mirabel B.".
    const int round = number / int(std::size(names));
    const std::string name(names[std::size_t(number) % std::size(names)]);
    return round == 0 ? name : name + " " + initials[std::size_t(round) % initials.size()] + ".";
}

std::string TownOf(int number) {
    return std::string(towns[std::size_t(number) % std::size(towns)]);
}

std::shared_ptr<Sprite> PictureOf(int number) {
    // The folder is listed once, at the first call, and must hold a picture.
    static const std::vector<std::string> pictures = Resources::List("sprites/avatars", ".svg");
    return Resources::Require<Sprite>(pictures.at(std::size_t(number) % pictures.size()).substr(8));
}

void Show(SceneObject& row, int number) {
    row.Find("Icon")->GetComponent<Image>()->SetSprite(PictureOf(number));
    row.Find("Title")->GetComponent<Text>()->SetContent(NameOf(number));
}

std::vector<int> Shuffled(std::vector<int> numbers) {
    // Swaps each place with one between itself and the end, so no number is lost or doubled.
    for (int index = 0; index < int(numbers.size()); ++index)
        std::swap(numbers[std::size_t(index)], numbers[std::size_t(Random::Range(index, int(numbers.size())))]);
    return numbers;
}

} // namespace Quarrow::Gallery::People
