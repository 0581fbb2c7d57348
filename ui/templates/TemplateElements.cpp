/*
 * Fills in the objects of a templated view. Each Setup resolves its settings through the view's
 * GetReplacement and hands the result to a component on the same object, or switches the object
 * itself on or off. Only wording for the player is asked for as a translated string; ids, times
 * and flags are taken as configured. An exception from a Setup here ends the setup of the whole
 * view.
 */
#include "ui/templates/TemplateElements.h"

#include "app/core/VexaException.h"
#include "app/time/CountdownTimerDisplay.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "protocol/NumberIn.h"
#include "runtime/canvas/Image.h"
#include "runtime/format/Culture.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/Text.h"
#include "ui/templates/TemplateUtilities.h"
#include "ui/widgets/AsyncImage.h"

namespace Quarrow::Vexa {

// TemplateCurrencyAsyncImage isn't in the list because it is abstract; only its two subclasses can
// be created.
const Registered<TemplateAssetText, TemplateAssetImage, TemplateAssetAsyncImage, TemplateCurrencyAsyncImageLarge,
                 TemplateCurrencyAsyncImageSmall, TemplateAssetCountdownTimer, TemplateAssetVisibilityFlag,
                 TemplateAssetVisibilityStringEqual>
    registeredTemplateElements;

namespace {

// For ids and formats, unset and empty mean the same. TemplateAssetVisibilityFlag tells them
// apart, so it doesn't use this.
bool IsEmpty(const TemplateSetting& setting) {
    return !setting || setting->empty();
}

} // namespace

void TemplateAssetText::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    const Ref<Text> label = Object().GetComponent<Text>();
    // Kept from the first setup only, because the label loses its symbols then: once "Place
    // {lb.position}" reads "Place 3", a later setup would find nothing to replace.
    if (!originalText)
        originalText = label->Content();
    // The symbol arrives with its braces, which GetReplacement needs to tell it from a plain
    // value.
    label->SetContent(TemplateUtilities::ReplaceSymbols(
        *originalText, [&](const std::string& symbol) { return view.GetReplacement(symbol, true).value_or(""); }));
}

void TemplateAssetImage::Fields(FieldList& f) {
    f("imageAssetId", &TemplateAssetImage::imageAssetId);
}

void TemplateAssetImage::Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component>) {
    const Ref<Image> image = Object().GetComponent<Image>();
    const TemplateSetting id = view.GetReplacement(imageAssetId, false);
    image->SetSprite(IsEmpty(id) ? nullptr : assetLoader->GetAsset<Sprite>(ConfigManager::Active().assets.at(*id)));
    // Set in both cases, so that an image that was hidden for an empty id comes back when a later
    // setup has one.
    image->SetEnabled(!IsEmpty(id));
}

void TemplateAssetAsyncImage::Fields(FieldList& f) {
    f("imageAssetId", &TemplateAssetAsyncImage::imageAssetId);
}

void TemplateAssetAsyncImage::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    // Adds the AsyncImage if the object has none, unlike TemplateCurrencyAsyncImage, which expects
    // it to be there.
    const Ref<AsyncImage> image = Object().GetOrAddComponent<AsyncImage>();
    const TemplateSetting id = view.GetReplacement(imageAssetId, false);
    image->Setup(IsEmpty(id) ? nullptr : &ConfigManager::Active().assets.at(*id));
}

void TemplateCurrencyAsyncImage::Fields(FieldList& f) {
    f("currencyId", &TemplateCurrencyAsyncImage::currencyId);
}

void TemplateCurrencyAsyncImage::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    const Config::Data& config = ConfigManager::Active();
    const TemplateSetting id = view.GetReplacement(currencyId, false);
    // Two lookups follow each other: the id finds the currency, and the icon that IconOf picks
    // from it finds the asset.
    Object().GetComponent<AsyncImage>()->Setup(IsEmpty(id) ? nullptr
                                                           : &config.assets.at(IconOf(config.currencies.at(*id))));
}

const VEXA::Text& TemplateCurrencyAsyncImageLarge::IconOf(const Config::Currency& currency) const {
    return currency.largeAssetId;
}

const VEXA::Text& TemplateCurrencyAsyncImageSmall::IconOf(const Config::Currency& currency) const {
    return currency.smallAssetId;
}

void TemplateAssetCountdownTimer::Fields(FieldList& f) {
    f("textFormat", &TemplateAssetCountdownTimer::textFormat);
    f("dateTimeString", &TemplateAssetCountdownTimer::dateTimeString);
}

void TemplateAssetCountdownTimer::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    const Ref<CountdownTimerDisplay> display = Object().GetComponent<CountdownTimerDisplay>();
    if (const TemplateSetting format = view.GetReplacement(textFormat, true); !IsEmpty(format))
        display->formatString = *format;
    const std::string time = view.GetReplacement(dateTimeString, false).value_or("");
    // An unset time arrives here as empty text. "86400000" is one day after the epoch, so the
    // countdown ends as 2 January 1970 begins in UTC.
    const auto milliseconds = VEXA::NumberIn<std::int64_t>(time);
    if (!milliseconds)
        throw VexaException("A countdown can't end at \"" + time + "\"");
    display->SetupWithTargetDateTime(ServerTimeManager::FromEpoch(*milliseconds));
}

void TemplateAssetVisibilityFlag::Fields(FieldList& f) {
    f("flag", &TemplateAssetVisibilityFlag::flag)("invert", &TemplateAssetVisibilityFlag::invert);
}

void TemplateAssetVisibilityFlag::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    // An unset optional differs from "", so it counts as on. With invert, "" gives false != true
    // and shows the object. The view also sets up inactive objects, so one that is hidden here can
    // be shown again later.
    Object().SetActive((view.GetReplacement(flag, false) != "") != invert);
}

void TemplateAssetVisibilityStringEqual::Fields(FieldList& f) {
    f("stringA", &TemplateAssetVisibilityStringEqual::stringA)("stringB", &TemplateAssetVisibilityStringEqual::stringB);
    f("caseSensitive", &TemplateAssetVisibilityStringEqual::caseSensitive);
    f("invert", &TemplateAssetVisibilityStringEqual::invert);
}

void TemplateAssetVisibilityStringEqual::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    const TemplateSetting a = view.GetReplacement(stringA, false), b = view.GetReplacement(stringB, false);
    // With either value unset, the optionals themselves are compared, so unset and "" differ.
    // "Gold" and "gold" are equal unless caseSensitive is set.
    const bool equal = a && b ? Culture::Device().Compare(*a, *b, !caseSensitive) == 0 : a == b;
    Object().SetActive(equal != invert);
}

} // namespace Quarrow::Vexa
