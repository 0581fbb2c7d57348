// The part of BundleManager that asks the player for consent to a download.
#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIDLCConsentPopupController.h"
#include "backend/content/BundleManager.h"
#include "config/LocalizedText.h"
#include "protocol/config.h"
#include "runtime/device/Preferences.h"
#include "runtime/format/FormatException.h"

namespace Quarrow::Vexa {

namespace {
// Writes to the preferences only on a change, so `held` must mirror the stored value, or a choice
// could go unsaved.
void Choose(std::string_view key, bool& held, bool value) {
    if (std::exchange(held, value) != value)
        Preferences::SetInt(key, value);
}
} // namespace

/// What the dialogs of one window share.
struct BundleManager::Question {
    using Wording = std::optional<Config::LocalizedString>;

    /// A text that is no format is shown as it stands.
    std::string Body(const Wording& format) const {
        const std::string text = Config::LocalizedValue(format);
        try {
            // In the configured text, {0} stands for size and {1} for totalSize.
            return Format(text, size, totalSize);
        } catch (const FormatException&) {
            return text;
        }
    }

    void Ask(const Wording& title, const Wording& body, const Wording& button, const Wording& switchLabel,
             bool switchedOn, Action accept, Action cancel) const {
        App().UIManager()->ShowAlert<UIDLCConsentPopupController>(
            ViewModelID::UIDLCConsentPopupView, requester, Config::LocalizedValue(title), Body(body),
            Config::LocalizedValue(button), Config::LocalizedValue(switchLabel), switchedOn, std::move(accept),
            std::move(cancel), [](bool value) { Instance().SetAutomaticDownload(value); });
    }

    Action onAccept, onRefuse;
    std::string requester, size, totalSize;
    // Questions open at the same time share this object, and the manager keeps only a weak pointer
    // to it, so it expires with the last of them.
    std::shared_ptr<const void> unanswered; // null after the answer
};

void BundleManager::BeginSceneTransitionRequests() {
    if (!contentDownloadSettings)
        return L::Error("Content Download Settings unavailable");
    if (!IsInitialDialogDue() && !IsOngoingDialogDue())
        return;
    userConsentNeeded = true;
    userConsentBytes = 0;
}

void BundleManager::EndSceneTransitionRequests(Action onAccept, Action onRefuse, std::string dlcRequesterID) {
    const auto& settings = contentDownloadSettings;
    // A download of exactly the threshold is accepted unasked: with a limit of 1000 bytes, 1000
    // pass and 1001 go on to the question.
    if (!userConsentNeeded || !settings || userConsentBytes <= settings->ongoingThresholdBytes)
        return Accept(onAccept);
    std::shared_ptr<const void> open = unanswered.lock();
    if (!open)
        unanswered = open = std::make_shared<char>();
    // Moving `open` into the question leaves no local reference. ShowOngoingDialog may accept at
    // once, and CloseWindow would then still take the question for an open one.
    const auto question = std::make_shared<Question>(
        Question{std::move(onAccept), std::move(onRefuse), std::move(dlcRequesterID),
                 FormatSizeString(userConsentBytes), FormatSizeString(settings->totalDownloadBytes), std::move(open)});
    if (IsInitialDialogDue())
        ShowInitialDialog(question);
    else
        ShowOngoingDialog(question);
}

bool BundleManager::IsInitialDialogDue() {
    // InitialDialogShown comes first and loads the stored choices, so the first use throws if
    // there is no player profile yet.
    return !InitialDialogShown() && contentDownloadSettings && contentDownloadSettings->showInitialDialog;
}

bool BundleManager::IsOngoingDialogDue() {
    return !AutomaticDownload() && contentDownloadSettings && contentDownloadSettings->showOngoingDialog;
}

void BundleManager::ShowInitialDialog(const std::shared_ptr<Question>& question) {
    L::Group(ClassName, "Show initial DLC consent request.");
    // Either answer marks this dialog as shown. Accepting leads on to the second dialog with the
    // same question, which stays unanswered in between.
    const auto accept = [this, question] {
        SetInitialDialogShown(true);
        ShowOngoingDialog(question);
    };
    const auto cancel = [this, question] {
        SetInitialDialogShown(true);
        Refuse(*question);
    };
    const Config::ContentDownloadSettings& texts = *contentDownloadSettings;
    question->Ask(texts.initialTitle, texts.initialBody, texts.initialButton, texts.initialAutomaticDisplay, true,
                  accept, cancel);
}

void BundleManager::ShowOngoingDialog(const std::shared_ptr<Question>& question) {
    const auto accept = [this, question] {
        // Cleared before Accept, since CloseWindow checks whether a question is still open.
        question->unanswered = nullptr;
        Accept(question->onAccept);
    };
    // The switch in the first dialog may have turned automatic downloads on, and then the second
    // dialog is skipped. Past this check, contentDownloadSettings is known to exist.
    if (!IsOngoingDialogDue())
        return accept();
    L::Group(ClassName, "Show ongoing DLC Consent request");
    const auto cancel = [this, question] { Refuse(*question); };
    const Config::ContentDownloadSettings& texts = *contentDownloadSettings;
    question->Ask(texts.ongoingTitle, texts.ongoingBody, texts.ongoingButton, texts.ongoingAutomaticDisplay, false,
                  accept, cancel);
}

void BundleManager::Accept(const Action& onAccept) {
    // With questions A and B open, accepting A sets this flag, but the window stays open for B.
    // Refusing B then closes it, and A's bundles can start. When no question is left open,
    // CloseWindow clears the flag again.
    hasAccepted = true;
    CloseWindow();
    if (onAccept)
        onAccept();
}

/// The window stays open, unless something else has been accepted while the question was open.
void BundleManager::Refuse(Question& question) {
    L::Group(ClassName, "DLC was refused. Invoking cancel method.");
    question.unanswered = nullptr;
    // The callback runs before any update, so that the references it gives up are already gone
    // when the lists are swept.
    if (question.onRefuse)
        question.onRefuse();
    if (hasAccepted) {
        DoUpdate(); // drops what the refused view has asked for, before anything can start
        CloseWindow();
    }
    // If nothing was accepted, this later update drops the refused requests, while the open window
    // still keeps other bundles from starting.
    NeedUpdate();
}

/// An open question keeps the window open, or its bundles would be loaded unasked.
void BundleManager::CloseWindow() {
    if (!unanswered.expired())
        return;
    userConsentNeeded = hasAccepted = false;
    // Starts the bundles that were held back for consent, without waiting for the end of the
    // frame.
    DoUpdate();
}

void BundleManager::ReadContentChoices() {
    if (!ProfileManager::Player())
        throw VexaException(
            "Attempt to use ReadContentChoices before profile is loaded (profile influences default values)");
    // One key alone doesn't count. With the first dialog stored as shown but no automatic choice
    // stored, both become 0, and the first dialog can come up again.
    if (!Preferences::Has(InitialDialogShownKey) || !Preferences::Has(AutomaticDownloadKey)) {
        Preferences::SetInt(InitialDialogShownKey, 0);
        Preferences::SetInt(AutomaticDownloadKey, 0);
    }
    initialDialogShown = Preferences::GetInt(InitialDialogShownKey) > 0;
    automaticDownload = Preferences::GetInt(AutomaticDownloadKey) > 0;
    // Set last, so that after an exception the next call tries to read again.
    readContentChoices = true;
}

void BundleManager::ForgetContentChoices() {
    Preferences::Delete(InitialDialogShownKey);
    Preferences::Delete(AutomaticDownloadKey);
}

bool BundleManager::AutomaticDownload() {
    if (!readContentChoices)
        ReadContentChoices();
    return automaticDownload;
}

void BundleManager::SetAutomaticDownload(bool value) {
    Choose(AutomaticDownloadKey, automaticDownload, value);
}

bool BundleManager::InitialDialogShown() {
    if (!readContentChoices)
        ReadContentChoices();
    return initialDialogShown;
}

void BundleManager::SetInitialDialogShown(bool value) {
    Choose(InitialDialogShownKey, initialDialogShown, value);
}

std::string BundleManager::FormatSizeString(std::int64_t bytes) {
    // Each unit is 1024 of the one below, and the cast to float keeps the fraction: 1610612736
    // bytes give 1.5GB.
    constexpr int kilo = 1 << 10, mega = 1 << 20, giga = 1 << 30;
    if (bytes > giga)
        return Format("{0:N1}GB", float(bytes) / giga);
    if (bytes > 124 * kilo)
        return Format("{0:N1}MB", float(bytes) / mega);
    return Format("{0:N1}KB", float(bytes) / kilo);
}

} // namespace Quarrow::Vexa
