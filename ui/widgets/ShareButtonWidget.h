// A button that opens the device's share sheet with the configured text for the place where it stands:
//
//     <ShareButtonWidget shareButton="#" onCopied="#Tick.Play" onFailed="#Sorry.Play"/>
#pragma once

#include "app/Names.h"
#include "runtime/controls/Button.h"

namespace VEXA::Profile {
struct InboxMessage;
}

namespace Quarrow::Vexa {

enum class WidgetPlacement { Unassigned, Lobby, Inbox, HomeScreen };

/// The button shares nothing until one of the Init functions has told it where it stands.
class ShareButtonWidget : public Component {
public:
    static void Fields(FieldList& f);

    void InitWidgetOnHomeScreen() { Place(WidgetPlacement::HomeScreen); }
    /// In the lobby, the button disables itself shortly before the game starts.
    void InitWidgetOnLobby();
    void InitWidgetOnWinnerInbox(const Profile::InboxMessage& message);
    void DisableWidgetButton() { shareButton->SetInteractable(false); }

private:
    void OnCreate() override;
    void Update() override;

    void Place(WidgetPlacement placement);
    void OnShareButtonClicked();
    Routine ShowShareDialog();
    RoutineHandle OpenShareSheet() const;
    void ShowOutcome(std::string_view outcome) const;

    Ref<Button> shareButton;
    WidgetPlacement widgetPlacement = WidgetPlacement::Unassigned;
    float disableLobbyButtonTime = 45; // seconds
    std::shared_ptr<const Profile::InboxMessage> inboxMessage;
    /// These let the template tell the player the result. A desktop has no share sheet, and silently copies the text
    /// instead.
    Call onCopied, onFailed;
};

} // namespace Quarrow::Vexa
