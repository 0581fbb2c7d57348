#include "ui/templates/TemplateElements.h"

#include "app/core/VexaException.h"
#include "app/time/CountdownTimerDisplay.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "protocol/NumberIn.h"
#include "runtime/canvas/Image.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/Text.h"
#include "ui/widgets/AsyncImage.h"

namespace Quarrow::Vexa {

const Registered<TemplateAssetText, TemplateAssetImage, TemplateAssetAsyncImage, TemplateCurrencyAsyncImageLarge,
                 TemplateCurrencyAsyncImageSmall, TemplateAssetCountdownTimer, TemplateAssetVisibilityFlag>
    registeredTemplateElements;

namespace {

bool IsEmpty(const TemplateSetting& setting) {
    return !setting || setting->empty();
}

bool IsSymbolCharacter(char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-' || c == '.';
}

/// The end of the symbol that begins at the brace, or none if it is just a brace.
std::size_t EndOfSymbol(std::string_view text, std::size_t brace) {
    std::size_t end = brace + 1;
    while (end < text.size() && IsSymbolCharacter(text[end]))
        ++end;
    return end > brace + 1 && end < text.size() && text[end] == '}' ? end + 1 : std::string_view::npos;
}

} // namespace

void TemplateAssetText::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    const Ref<Text> label = Object().GetComponent<Text>();
    if (!originalText)
        originalText = label->Content();
    std::string filled;
    for (std::size_t at = 0; at < originalText->size();) {
        const std::size_t end = (*originalText)[at] == '{' ? EndOfSymbol(*originalText, at) : std::string::npos;
        if (end == std::string::npos) {
            filled += (*originalText)[at++];
            continue;
        }
        filled += view.GetReplacement(originalText->substr(at, end - at), true).value_or("");
        at = end;
    }
    label->SetContent(filled);
}

void TemplateAssetImage::Fields(FieldList& f) {
    f("imageAssetId", &TemplateAssetImage::imageAssetId);
}

void TemplateAssetImage::Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component>) {
    const Ref<Image> image = Object().GetComponent<Image>();
    const TemplateSetting id = view.GetReplacement(imageAssetId, false);
    image->SetSprite(IsEmpty(id) ? nullptr : assetLoader->GetAsset<Sprite>(ConfigManager::Active().assets.at(*id)));
    image->SetEnabled(!IsEmpty(id));
}

void TemplateAssetAsyncImage::Fields(FieldList& f) {
    f("imageAssetId", &TemplateAssetAsyncImage::imageAssetId);
}

void TemplateAssetAsyncImage::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    const Ref<AsyncImage> image = Object().GetOrAddComponent<AsyncImage>();
    const TemplateSetting id = view.GetReplacement(imageAssetId, false);
    if (IsEmpty(id))
        image->Reset();
    else
        image->Setup(&ConfigManager::Active().assets.at(*id));
}

void TemplateCurrencyAsyncImage::Fields(FieldList& f) {
    f("currencyId", &TemplateCurrencyAsyncImage::currencyId);
}

void TemplateCurrencyAsyncImage::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    const Config::Data& config = ConfigManager::Active();
    const TemplateSetting id = view.GetReplacement(currencyId, false);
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
    const auto milliseconds = VEXA::NumberIn<std::int64_t>(time);
    if (!milliseconds)
        throw VexaException("A countdown can't end at \"" + time + "\"");
    display->SetupWithTargetDateTime(ServerTimeManager::FromEpoch(*milliseconds));
}

void TemplateAssetVisibilityFlag::Fields(FieldList& f) {
    f("flag", &TemplateAssetVisibilityFlag::flag)("invert", &TemplateAssetVisibilityFlag::invert);
}

void TemplateAssetVisibilityFlag::Setup(Ref<IAssetLoader>, TemplateSource& view, Ref<Component>) {
    Object().SetActive((view.GetReplacement(flag, false) != "") != invert);
}

} // namespace Quarrow::Vexa
