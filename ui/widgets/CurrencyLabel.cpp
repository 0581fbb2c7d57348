/*
 * Fills one holder of a row with an amount, or hides the holder and resets its image. The labels
 * serve as both the source of the formats and the place of the amounts, so the formats are saved
 * before the first amount is written.
 */
#include "ui/widgets/CurrencyLabel.h"

#include "app/util/MethodExtensions.h"
#include "app/util/Util.h"
#include "ui/widgets/AsyncImage.h"

namespace Quarrow::Vexa {

const Registered<CurrencyLabel> registeredCurrencyLabel;

void CurrencyLabel::CurrencyImageText::Fields(FieldList& f) {
    f("image", &CurrencyImageText::image)("text", &CurrencyImageText::text);
    f("paddingLeft", &CurrencyImageText::paddingLeft)("paddingBetween", &CurrencyImageText::paddingBetween);
}

void CurrencyLabel::Fields(FieldList& f) {
    f("label", &CurrencyLabel::label)("holders", &CurrencyLabel::holders);
}

void CurrencyLabel::Setup(int index, const Config::Currency* currency, std::int64_t amount, bool hideIfZero) {
    // With three holders, the first call saves three formats and later calls add none. Reading a
    // label again would take an amount already written there for the format.
    while (formatStrings.size() < holders.size())
        formatStrings.push_back(holders[formatStrings.size()].text->Content());

    const CurrencyImageText& holder = holders.at(std::size_t(index));
    // With hideIfZero, an amount of 0 counts like a missing currency, while a negative one is
    // still shown.
    const bool shown = currency && !(hideIfZero && amount == 0);
    if (shown)
        holder.text->SetContent(Util::Format(formatStrings[std::size_t(index)], amount));
    else
        GetOrAddComponent<AsyncImage>(*holder.image)->Reset();
    for (SceneObject* part :
         {&holder.image->Object(), &holder.text->Object(), holder.paddingLeft.Get(), holder.paddingBetween.Get()})
        if (part)
            part->SetActive(shown);
}

} // namespace Quarrow::Vexa
