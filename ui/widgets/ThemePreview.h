// A tile that shows the picture, the cells and the name of a board theme.
#pragma once

#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"
#include "themes/framework/DravixThemeSelector.h"

namespace Quarrow::Vexa {

using ThemeEntry = Theme::DravixThemeSelector::Theme;

/// A template may leave out any of its parts.
class ThemePreview : public Component {
public:
    using Callback = std::function<void(const ThemeEntry&)>;

    static void Fields(FieldList& f);

    const std::string& ThemeId() const { return previewData.id; }
    /// A picture that is missing or broken is left out, so that the theme can still be chosen by its name.
    void SetTheme(ThemeEntry theme, Callback whenClicked = {});
    void EnableHighlight(bool enable);

private:
    void OnCreate() override;
    void OnClick();

    Ref<Button> themeButton;
    Ref<Image> themeImage, themeThumbnail;
    Ref<Text> themeNameText;
    Ref<SceneObject> highLightContainer;
    Callback onClick;
    ThemeEntry previewData;
};

} // namespace Quarrow::Vexa
