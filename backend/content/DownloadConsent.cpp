/*
 * A view's requests are enclosed by a begin and an end call. In between, the window is open:
 * `isNeeded` holds new bundles back, and their sizes add up. The end call either accepts at once
 * or shows the initial or the ongoing dialog, whose answers lead to Accept or Refuse. Several
 * questions can be open together; they share one token through `unanswered`, and CloseWindow does
 * nothing until the last of them has dropped it. Closing clears `isNeeded` first and then calls
 * `updateBundles`, which can start what was waiting.
 */
#include "backend/content/DownloadConsent.h"

#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIDLCConsentPopupController.h"
#include "backend/ConfigManager.h"
#include "config/LocalizedText.h"
#include "protocol/config.h"
#include "runtime/device/Preferences.h"
#include "runtime/format/FormatException.h"

namespace Quarrow::Vexa {

namespace {

constexpr std::string_view logGroup = "BundleManager";

/// Null without a configuration, or when that has none.
const Config::ContentDownloadSettings* Settings() {
    // The result points into the configuration, so the methods here fetch it anew instead of
    // storing it.
    const Config::Data* data = ConfigManager::Data();
    return data && data->androidDownloadSettings ? &*data->androidDownloadSettings : nullptr;
}

// Updates the held value and writes to the device only on a change, so choosing the same value
// twice costs one write.
void Choose(std::string_view key, bool& held, bool value) {
    if (std::exchange(held, value) != value)
        Preferences::SetInt(key, value);
}

} // namespace

/// What the dialogs of one window share.
struct DownloadConsent::Question {
    using Wording = std::optional<Config::LocalizedString>;

    /// A text that is no format is shown as it stands.
    std::string Body(const Wording& format) const {
        const std::string text = Config::LocalizedValue(format);
        try {
            // In the configured text, {0} is the size of this download and {1} that of all
            // content.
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
            std::move(cancel), onSwitched);
    }

    Action onAccept, onRefuse;
    std::function<void(bool)> onSwitched;
    std::string requester, size, totalSize;
    // Only its lifetime matters. It has to be cleared by hand at the answer, because the callbacks
    // of a dialog may keep the Question itself alive for longer.
    std::shared_ptr<const void> unanswered; // null after the answer
};

void DownloadConsent::BeginSceneTransitionRequests() {
    if (!Settings())
        return L::Error("Content Download Settings unavailable");
    // With no dialog due, nothing is reset: a window that is still open from an earlier view stays
    // open with its count.
    if (!IsInitialDialogDue() && !IsOngoingDialogDue())
        return;
    isNeeded = true;
    // Each view is measured by itself, even if the window was already open.
    countedBytes = 0;
}

void DownloadConsent::EndSceneTransitionRequests(Action onAccept, Action onRefuse, std::string dlcRequesterID) {
    const Config::ContentDownloadSettings* settings = Settings();
    // The threshold itself is still accepted: with a threshold of 1000 bytes, 1000 pass at once
    // and 1001 bring up a question. Accept runs here too, so that a window opened by the begin
    // call is closed again.
    if (!isNeeded || !settings || countedBytes <= settings->ongoingThresholdBytes)
        return Accept(onAccept);
    // If an earlier question is still open, the new one shares its token; otherwise a new token is
    // made. `open` keeps it alive until the Question owns it.
    std::shared_ptr<const void> open = unanswered.lock();
    if (!open)
        unanswered = open = std::make_shared<char>();
    // The sizes are turned into text now, so later counting doesn't change what an open question
    // says.
    const auto question =
        std::make_shared<Question>(Question{.onAccept = std::move(onAccept),
                                            .onRefuse = std::move(onRefuse),
                                            .onSwitched = [this](bool value) { SetAutomaticDownload(value); },
                                            .requester = std::move(dlcRequesterID),
                                            .size = FormatSizeString(countedBytes),
                                            .totalSize = FormatSizeString(settings->totalDownloadBytes),
                                            .unanswered = std::move(open)});
    if (IsInitialDialogDue())
        ShowInitialDialog(question);
    else
        ShowOngoingDialog(question);
}

bool DownloadConsent::IsInitialDialogDue() {
    // The stored choice is read first, so this throws without a profile even if there are no
    // settings.
    return !InitialDialogShown() && Settings() && Settings()->showInitialDialog;
}

bool DownloadConsent::IsOngoingDialogDue() {
    return !AutomaticDownload() && Settings() && Settings()->showOngoingDialog;
}

void DownloadConsent::ShowInitialDialog(const std::shared_ptr<Question>& question) {
    L::Group(logGroup, "Show initial DLC consent request.");
    const auto accept = [this, question] {
        // Either answer marks the dialog as shown, so a refusal doesn't bring it back for the next
        // view.
        SetInitialDialogShown(true);
        // Leads to a second question only if automatic download is off by now; otherwise
        // ShowOngoingDialog accepts directly.
        ShowOngoingDialog(question);
    };
    const auto cancel = [this, question] {
        SetInitialDialogShown(true);
        Refuse(*question);
    };
    // May be dereferenced, because the caller has just found the initial dialog due, which
    // requires settings.
    const Config::ContentDownloadSettings& texts = *Settings();
    question->Ask(texts.initialTitle, texts.initialBody, texts.initialButton, texts.initialAutomaticDisplay, true,
                  accept, cancel);
}

void DownloadConsent::ShowOngoingDialog(const std::shared_ptr<Question>& question) {
    const auto accept = [this, question] {
        // Has to come before Accept, or CloseWindow would take this question for an open one and
        // keep the bundles waiting.
        question->unanswered = nullptr;
        Accept(question->onAccept);
    };
    // The answer to the initial dialog may have settled the matter, so the check is made here and
    // not by the callers.
    if (!IsOngoingDialogDue())
        return accept();
    L::Group(logGroup, "Show ongoing DLC Consent request");
    const auto cancel = [this, question] { Refuse(*question); };
    const Config::ContentDownloadSettings& texts = *Settings();
    question->Ask(texts.ongoingTitle, texts.ongoingBody, texts.ongoingButton, texts.ongoingAutomaticDisplay, false,
                  accept, cancel);
}

void DownloadConsent::Accept(const Action& onAccept) {
    // Set before CloseWindow, which clears it if the window closes. If another question is open,
    // it stays set, and a refusal of that last question then closes the window for what was
    // accepted here.
    hasAccepted = true;
    CloseWindow();
    if (onAccept)
        onAccept();
}

/// The window stays open, unless something else has been accepted while the question was open.
void DownloadConsent::Refuse(Question& question) {
    L::Group(logGroup, "DLC was refused. Invoking cancel method.");
    // Dropped before the callbacks, so that this question no longer counts as open when the window
    // is to be closed.
    question.unanswered = nullptr;
    if (question.onRefuse)
        question.onRefuse();
    updateBundles(); // drops what the refused view has asked for, before anything can start
    if (hasAccepted)
        CloseWindow();
}

/// An open question keeps the window open, or its bundles would be loaded unasked.
void DownloadConsent::CloseWindow() {
    if (!unanswered.expired())
        return;
    // `isNeeded` has to be false before the update, because no bundle is started while it is true.
    isNeeded = hasAccepted = false;
    updateBundles();
}

void DownloadConsent::ReadContentChoices() {
    if (!ProfileManager::Player())
        throw VexaException(
            "Attempt to use ReadContentChoices before profile is loaded (profile influences default values)");
    // If either key is missing, both start again from 0, so a stored choice is kept only together
    // with the other.
    if (!Preferences::Has(InitialDialogShownKey) || !Preferences::Has(AutomaticDownloadKey)) {
        Preferences::SetInt(InitialDialogShownKey, 0);
        Preferences::SetInt(AutomaticDownloadKey, 0);
    }
    initialDialogShown = Preferences::GetInt(InitialDialogShownKey) > 0;
    automaticDownload = Preferences::GetInt(AutomaticDownloadKey) > 0;
    readContentChoices = true;
}

// Deletes only what is on the device. An object that has already read the choices keeps them until
// ReadContentChoices runs again.
void DownloadConsent::ForgetContentChoices() {
    Preferences::Delete(InitialDialogShownKey);
    Preferences::Delete(AutomaticDownloadKey);
}

bool DownloadConsent::AutomaticDownload() {
    // The first use loads both choices; after that, the held copies answer without asking the
    // device.
    if (!readContentChoices)
        ReadContentChoices();
    return automaticDownload;
}

void DownloadConsent::SetAutomaticDownload(bool value) {
    Choose(AutomaticDownloadKey, automaticDownload, value);
}

bool DownloadConsent::InitialDialogShown() {
    if (!readContentChoices)
        ReadContentChoices();
    return initialDialogShown;
}

void DownloadConsent::SetInitialDialogShown(bool value) {
    Choose(InitialDialogShownKey, initialDialogShown, value);
}

std::string DownloadConsent::FormatSizeString(std::int64_t bytes) {
    constexpr int kilo = 1 << 10, mega = 1 << 20, giga = 1 << 30;
    // The comparisons are strict, so a limit itself belongs to the smaller unit: 126976 bytes are
    // 124 * 1024 and give "124.0KB", while one byte more gives "0.1MB". Exactly 1 << 30 bytes are
    // still written in MB.
    if (bytes > giga)
        return Format("{0:N1}GB", float(bytes) / giga);
    if (bytes > 124 * kilo)
        return Format("{0:N1}MB", float(bytes) / mega);
    return Format("{0:N1}KB", float(bytes) / kilo);
}

} // namespace Quarrow::Vexa
