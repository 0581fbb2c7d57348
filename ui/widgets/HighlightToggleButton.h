// A button with two backgrounds, and a label with the placeholder {label} in its text:
//
//     <Button/> <HighlightToggleButton regularBackground="#Regular" highlightedBackground="#Highlighted"/>
//     <Object name="Regular"> <Text>Play {label}</Text> </Object> <Object name="Highlighted" active="false"> ...
#pragma once

#include "app/Names.h"
#include "runtime/text/Lettering.h"

namespace Quarrow::Vexa {

class HighlightToggleButton : public Component {
public:
    enum class ButtonState { Regular, Highlighted };

    /// Template fields: regularBackground, highlightedBackground. Operations: SetLabel(text), SetButtonState(state)
    static void Fields(FieldList& f);

    /// Writes the text of the last label, with `labelString` in its placeholder, into all labels below the object.
    void SetLabel(const std::string& labelString);
    void SetButtonState(ButtonState newState);

protected:
    void OnCreate() override;

private:
    Ref<SceneObject> regularBackground, highlightedBackground;
    ButtonState buttonState = ButtonState::Regular;
    std::vector<Ref<Lettering>> texts;
    std::string textFormat;
};

} // namespace Quarrow::Vexa
