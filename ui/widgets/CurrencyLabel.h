// A row of amounts, each with an image. The text that a holder's label has in the template is the format of its amount:
//
//     <CurrencyLabel> <holders image="#Coin" text="#Coins" paddingLeft="#Gap" paddingBetween="#Space"/>
//     </CurrencyLabel>
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"
#include "runtime/text/Text.h"

namespace VEXA::Config {
struct Currency;
}

namespace Quarrow::Vexa {

class CurrencyLabel : public Component {
public:
    struct CurrencyImageText {
        Ref<Image> image;
        Ref<Text> text;
        /// Either may be null.
        Ref<SceneObject> paddingLeft, paddingBetween;

        static void Fields(FieldList& f);
    };

    /// A caption beside the amounts.
    Ref<Text> label;
    std::vector<CurrencyImageText> holders;

    static void Fields(FieldList& f);

    /// Shows an amount in the holder at this index. Without a currency, the holder is hidden and its AsyncImage lets go
    /// of its sprite. Throws when there is no such holder.
    void Setup(int index, const Config::Currency* currency, std::int64_t amount, bool hideIfZero = false);

private:
    std::vector<std::string> formatStrings;
};

} // namespace Quarrow::Vexa
