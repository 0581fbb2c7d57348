// The elements of templated views. Each fills in one aspect of its object, from settings that may name a symbol:
//
//     <Text>Place {lb.position}</Text> <TemplateAssetText/>
//     <Image/> <AsyncImage/> <TemplateAssetAsyncImage imageAssetId="{lb.player.avatar.image}"/>
//     <TemplateAssetVisibilityFlag flag="{lb.loading}" invert="true"/>
//
// TemplateAssetSubview.h has the element that shows another templated view.
#pragma once

#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Vexa {

/// Replaces the symbols in the text of its object's label. The text that the label has at first is the template of all
/// later ones.
class TemplateAssetText : public Component, public ITemplateAssetElement {
public:
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;

private:
    std::optional<std::string> originalText;
};

/// Shows a sprite that the screen has loaded, or nothing for an empty id.
class TemplateAssetImage : public Component, public ITemplateAssetElement {
public:
    static void Fields(FieldList& f);
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;

private:
    TemplateSetting imageAssetId;
};

/// Loads a sprite by itself, and shows it once it is there.
class TemplateAssetAsyncImage : public Component, public ITemplateAssetElement {
public:
    static void Fields(FieldList& f);
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;

private:
    TemplateSetting imageAssetId;
};

/// Shows the icon of a currency. Its object needs an AsyncImage.
class TemplateCurrencyAsyncImage : public Component, public ITemplateAssetElement {
public:
    static void Fields(FieldList& f);
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;

private:
    virtual const VEXA::Text& IconOf(const Config::Currency& currency) const = 0;

    TemplateSetting currencyId;
};
class TemplateCurrencyAsyncImageLarge : public TemplateCurrencyAsyncImage {
    const VEXA::Text& IconOf(const Config::Currency& currency) const override;
};
class TemplateCurrencyAsyncImageSmall : public TemplateCurrencyAsyncImage {
    const VEXA::Text& IconOf(const Config::Currency& currency) const override;
};

/// Starts the countdown of the CountdownTimerDisplay on its object.
class TemplateAssetCountdownTimer : public Component, public ITemplateAssetElement {
public:
    static void Fields(FieldList& f);
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;

private:
    /// Without a format, the display keeps its own. The time is in milliseconds since 1970.
    TemplateSetting textFormat, dateTimeString;
};

/// Switches its object on unless the flag is empty. An unset flag isn't empty.
class TemplateAssetVisibilityFlag : public Component, public ITemplateAssetElement {
public:
    static void Fields(FieldList& f);
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;

private:
    TemplateSetting flag;
    bool invert = false;
};

/// Switches its object on if two values are the same text to a reader of the device's language. Unset values are equal
/// only to each other.
class TemplateAssetVisibilityStringEqual : public Component, public ITemplateAssetElement {
public:
    static void Fields(FieldList& f);
    void Setup(Ref<IAssetLoader> assetLoader, TemplateSource& view, Ref<Component> source) override;

private:
    TemplateSetting stringA, stringB;
    bool caseSensitive = false, invert = false;
};

} // namespace Quarrow::Vexa
