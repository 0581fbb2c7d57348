// Turns a flat list into lines of cards for a table, with a line of footers below each line of cards. Empty places fill
// up the last line:
//
//     cards.Setup(players, 3);     // in NumberOfItems: cards.Items().size(); in SizeForItem: cards.SizeForIndex(index)
#pragma once

#include "app/Names.h"
#include "base/Exception.h"
#include "runtime/core/Math.h"

#include <optional>
#include <vector>

namespace Quarrow::Vexa {

enum class TableRectCardItemDataType { None, Card, EmptyCard, Footer, EmptyFooter };

template <class T>
class TableRectCardItemDataSource {
public:
    struct Item {
        TableRectCardItemDataType type;
        std::optional<T> data; // none in an empty place
    };

    const std::vector<Item>& Items() const { return items; }

    void Setup(const std::vector<T>& dataList, int itemsPerRow) {
        if (itemsPerRow < 1)
            throw Exception("A line of cards needs at least one card");
        using enum TableRectCardItemDataType;
        items.clear();
        const std::size_t perRow = std::size_t(itemsPerRow);
        for (std::size_t start = 0; start < dataList.size(); start += perRow)
            for (const auto& [filled, empty] : {std::pair(Card, EmptyCard), std::pair(Footer, EmptyFooter)})
                for (std::size_t index = start; index < start + perRow; ++index)
                    items.push_back(index < dataList.size() ? Item{filled, dataList[index]} : Item{empty, {}});
    }

    void SetCardSize(Vector2 size) { cardSize = size; }
    void SetFooterSize(Vector2 size) { footerSize = size; }
    Vector2 SizeForIndex(int index) const {
        switch (items.at(std::size_t(index)).type) {
        case TableRectCardItemDataType::Card:
        case TableRectCardItemDataType::EmptyCard:
            return cardSize;
        case TableRectCardItemDataType::Footer:
        case TableRectCardItemDataType::EmptyFooter:
            return footerSize;
        default:
            return {};
        }
    }

private:
    std::vector<Item> items;
    Vector2 cardSize, footerSize;
};

} // namespace Quarrow::Vexa
