/*
 * Asks the player for a name and has the server accept it. While the player types, the controller
 * cleans the text down to the configured characters; on a submit or a click it trims the name,
 * blocks the button and sends the request. The answer leads to the home screen, to an error label
 * or to a popup, and all three ways free the button again. OnRefresh has to run before any typing,
 * since it supplies the allowed characters.
 */
#include "ui/screens/first-run/UIAskForNameScreenController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/log/L.h"
#include "app/profile/LocalizedButtonStrings.h"
#include "app/util/TextUtil.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "runtime/core/Utf8.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIAskForNameScreenView> registeredUIAskForNameScreenController;

const Config::LocalizedString refusedTitle = Config::Create("NAME_REFUSED_TITLE", "Try another name");
const Config::LocalizedString refusedMessage =
    Config::Create("NAME_REFUSED_BODY", "That name can't be used in Vexa. Please choose a different one.");

/// Both texts are well-formed, so a code point's bytes are found in the other only as that code point.
std::string KeepOnly(std::string_view text, std::string_view allowed) {
    std::string kept;
    while (!text.empty()) {
        // The search for the next start begins at the second byte, so a code point has at least
        // one byte and the loop moves on. A two-byte letter such as "é" is taken whole.
        const std::string_view codePoint(text.begin(), std::find_if(text.begin() + 1, text.end(), StartsCodePoint));
        // The order and repeats of the text are kept: "abca" with "ac" allowed gives "aca". With
        // nothing allowed, nothing is kept.
        if (allowed.find(codePoint) != allowed.npos)
            kept += codePoint;
        text.remove_prefix(codePoint.size());
    }
    return kept;
}

} // namespace

void UIAskForNameScreenView::Fields(FieldList& f) {
    using View = UIAskForNameScreenView;
    f("nameInput", &View::nameInput)("changeNameButton", &View::changeNameButton);
    f("errorLabels", &View::errorLabels)("errorStroke", &View::errorStroke);
    f("allowedLettersLabel", &View::allowedLettersLabel);
    f.Operation("OnInputChanged", &View::OnInputChanged);
}

void UIAskForNameScreenView::Initialize() {
    nameInput->OnSubmit.Add(this, [this](const std::string&) { ChangeNameClicked(); });
    changeNameButton->OnClick.Add(this, &UIAskForNameScreenView::ChangeNameClicked);
}

void UIAskForNameScreenView::ChangeNameClicked() {
    // A submit from the input field doesn't go through the button, so the button's state is
    // checked here. This keeps the Enter key from sending a name while the button is blocked.
    if (changeNameButton->IsUsable())
        OnChangeNameClicked(nameInput->Value());
}

void UIAskForNameScreenView::ShowErrorLabel(NameErrorType type) {
    const bool expected = type <= NameErrorType::NAME_TAKEN;
    if (!expected)
        L::Error("Unexpected name error type");
    // The labels follow the order of the error types, counted from 1, so a type with the value 2
    // lights the second label and turns the others off. An unexpected type lights none and leaves
    // just the stroke.
    for (int index = 0; const Ref<SceneObject>& label : errorLabels)
        label->SetActive(++index == int(type) && expected);
    errorStroke->SetActive(type != NameErrorType::NONE);
    // An error takes the place of the hint about allowed letters. NONE leaves the hint as it is.
    if (type != NameErrorType::NONE)
        allowedLettersLabel->SetActive(false);
}

void UIAskForNameScreenController::OnRefresh() {
    const Config::Settings& settings = ConfigManager::Active().settings.value();
    View()->LimitName(settings.playerNameMaxLength);
    allowedChars = settings.playerNameAllowedCharacters;
}

void UIAskForNameScreenController::OnShowEnd() {
    Listen(View()->OnChangeNameClicked, &UIAskForNameScreenController::NameChanged);
    Listen(View()->OnInputChange, &UIAskForNameScreenController::OnInputChanged);
    View()->SelectInputField();
}

void UIAskForNameScreenController::OnInputChanged(InputField& input) {
    View()->ShowErrorLabel(NameErrorType::NONE); // it was about the earlier text
    // A lone space becomes empty and double spaces become single, so "Ann  Lee" turns into "Ann
    // Lee". This happens before the comparison below, so surplus spaces alone don't bring up the
    // hint about allowed letters.
    const std::string typed = input.Value() == " " ? "" : TextUtil::ReplaceAll(input.Value(), "  ", " ");
    const std::string allowed = KeepOnly(typed, allowedChars);
    if (allowed != typed)
        View()->ShowAllowedLetters();
    input.SetValue(allowed);
}

void UIAskForNameScreenController::NameChanged(const std::string& name) {
    // A space at the end is let through during typing, since another word may follow, and is
    // removed here. A name of nothing but spaces ends up empty and is turned down without a
    // request.
    const std::string trimmed(Trim(name));
    View()->ShowErrorLabel(NameErrorType::NONE);
    if (trimmed.empty())
        return AskAgain(NameErrorType::NAME_EMPTY);
    // Blocked until the server answers, so that a second request can't start meanwhile. A new
    // outcome of ChangeName has to enable the button as well.
    View()->EnableChangeNameButton(false);
    ChangeName(trimmed);
}

void UIAskForNameScreenController::ChangeName(const std::string& playerName) {
    // The answer may come after the controller has gone, so the callbacks test this reference
    // before they use it. The name is captured by value because the parameter is a reference that
    // may no longer be valid by then.
    const Ref self(this);
    App().ServerConnection()->RequestChangeName(
        playerName,
        [self, playerName] {
            if (self)
                self->NameAccepted(playerName);
        },
        [self](Server::AuthError) {
            if (self)
                self->AskAgain(NameErrorType::NAME_TAKEN);
        },
        [self](Protocol::ErrorReason) {
            if (self)
                self->NameRefused();
        });
}

void UIAskForNameScreenController::NameAccepted(const std::string& playerName) {
    App().Analytics()->SetGamerName(playerName);
    ShowHomeScreen();
    // The screen is left by now, but its button would otherwise still be blocked if this view were
    // shown again.
    View()->EnableChangeNameButton(true);
}

void UIAskForNameScreenController::AskAgain(NameErrorType error) {
    View()->ShowErrorLabel(error);
    View()->EnableChangeNameButton(true);
    View()->SelectInputField();
}

void UIAskForNameScreenController::NameRefused() {
    // The stroke marks the field without a label, as the popup carries the explanation. The field
    // is selected when the popup calls back, not at once as in AskAgain.
    View()->ShowErrorStroke();
    View()->EnableChangeNameButton(true);
    App().ErrorManager()->ShowErrorPopup(Config::LocalizedValue(refusedTitle), Config::LocalizedValue(refusedMessage),
                                         Config::LocalizedValue(LocalizedButtonStrings::OK), [self = Ref(this)] {
                                             if (self)
                                                 self->View()->SelectInputField();
                                         });
}

} // namespace Quarrow::Vexa
