// The view of a popup for developers, which is filled with buttons and fields while the game runs:
//
//     view->AddTitleButton("Server", {});
//     view->AddActionButton("Forget the session", [](UIDebugButton&) { ... });
//     view->AddGenericInputField("Address", address, [](UIDebugInputField& field) { Use(field.Text()); });
#pragma once

#include "app/views/UIView.h"
#include "ui/screens/debug/UIDebugElements.h"
#include "ui/widgets/FileBrowser.h"

namespace Quarrow::Vexa {

class UIDebugPopupView : public UIView {
public:
    using ButtonCallback = std::function<void(UIDebugButton&)>;
    using InputCallback = std::function<void(UIDebugInputField&)>;

    static void Fields(FieldList& f);

    // Callbacks may be empty. Those of buttons are only called while the buttons are active.
    Ref<UIDebugButton> AddButton(const Ref<UIDebugButton>& original, const std::string& label, bool canBeHided,
                                 ButtonCallback onClick);
    Ref<UIDebugButton> AddActionButton(const std::string& label, ButtonCallback onClick);
    Ref<UIDebugButton> AddGenericButton(const std::string& label, ButtonCallback onClick);
    /// Titles and fields stay when all elements are hidden.
    Ref<UIDebugButton> AddTitleButton(const std::string& label, ButtonCallback onClick);
    Ref<UIDebugInputField> AddGenericInputField(const std::string& label, const std::string& inputDefaultText,
                                                InputCallback onChange);

    void SetButtonsState(bool state) { buttonsActive = state; }
    void SetCloseButtonAction(ButtonCallback onClick);
    void HideAllElements();
    /// Destroys all elements.
    void TearDown();

    void OpenFileBrowser(FilePicker::Callback callback) const { fileBrowser->OpenDialog(std::move(callback)); }

private:
    void Initialize() override;
    template <class T>
    Ref<T> AddElement(const Ref<T>& original, const std::string& label, std::vector<Ref<SceneObject>>& elements);
    void ClickHandler(UIDebugButton& button, const ButtonCallback& onClick) const;

    Ref<SceneObject> root;
    Ref<UIDebugButton> closeButton, genericButton, actionButton, titleButton;
    Ref<UIDebugInputField> genericInputField;
    Ref<FileBrowser> fileBrowser;
    std::vector<Ref<SceneObject>> hidedButtons, staticButtons;
    bool buttonsActive = false;
};

} // namespace Quarrow::Vexa
