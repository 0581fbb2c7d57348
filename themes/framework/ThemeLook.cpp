/*
 * Applies a theme's sprites and colours to the marked parts of an object, and can bring the looks
 * of the template back. Dress stores what a part wears before the first change, then hands Wear
 * either the theme's entry or that stored look. Words take one more step: ShowWords mixes their
 * theme colour with the stored one, by the share that ShowOnDark sets.
 */
#include "themes/framework/ThemeLook.h"

#include "runtime/canvas/Image.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/WorldText.h"

namespace Quarrow::Vexa::Theme {

namespace {
const Registered<ThemedPart> registeredThemedPart;
} // namespace

void ThemeLook::Fields(FieldList& f) {
    f("part", &ThemeLook::part)("sprite", &ThemeLook::sprite)("color", &ThemeLook::color);
}

void ThemedPart::Fields(FieldList& f) {
    f("part", &ThemedPart::part);
}

void ThemedPart::Dress(const SceneObject& root, std::span<const ThemeLook> look) {
    for (const Ref<ThemedPart>& themed : root.GetComponentsInChildren<ThemedPart>(Inactive::Include)) {
        if (!themed->Enabled())
            continue;
        // Read only once, before the first Wear. A second reading would take an earlier theme's
        // look for the template's.
        if (!themed->own)
            themed->own = themed->Worn();
        const auto found = std::ranges::find(look, themed->part, &ThemeLook::part);
        themed->Wear(found == look.end() ? *themed->own : *found);
    }
}

void ThemedPart::ShowOnDark(const SceneObject& board, float share) {
    // A part that was never dressed has no stored colour to blend to, so it is left out.
    for (const Ref<ThemedPart>& themed : board.GetComponentsInChildren<ThemedPart>(Inactive::Include))
        if (themed->own && (themed->part == LookPart::Title || themed->part == LookPart::Level)) {
            themed->shareOnDark = share;
            themed->ShowWords();
        }
}

void ThemedPart::ShowWords() const {
    Object().GetComponent<WorldText>()->color = Lerp(themeColor, *own->color, shareOnDark);
}

// Always fills in a colour, which ShowWords and Wear rely on when they read the stored look. An
// object with neither a sprite renderer nor a text must have a Graphic.
ThemeLook ThemedPart::Worn() const {
    if (const auto renderer = Object().GetComponent<SpriteRenderer>())
        return {part, renderer->sprite, renderer->color};
    if (const auto text = Object().GetComponent<WorldText>())
        return {part, nullptr, text->color};
    const auto image = Object().GetComponent<Image>();
    return {part, image ? image->Sprite() : nullptr, Object().GetComponent<Graphic>()->color};
}

/// A sprite of the theme's own has its colours in it, unless the theme says otherwise.
void ThemedPart::Wear(const ThemeLook& look) {
    const std::shared_ptr<Sprite> sprite = look.sprite ? look.sprite : own->sprite;
    // With neither a sprite nor a colour in the look, the template's colour stays. The result is
    // kept because ShowWords needs it again whenever the share changes.
    const Color color = themeColor = look.color.value_or(look.sprite ? Color::White() : *own->color);
    if (const auto renderer = Object().GetComponent<SpriteRenderer>()) {
        renderer->sprite = sprite;
        renderer->color = color;
    } else if (Object().GetComponent<WorldText>())
        ShowWords();
    else {
        Object().GetComponent<Graphic>()->color = color;
        if (const auto image = Object().GetComponent<Image>())
            image->SetSprite(sprite);
    }
}

} // namespace Quarrow::Vexa::Theme
