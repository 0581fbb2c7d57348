// Asks the player before a view causes a large download, and keeps their choices on the device.
#pragma once

#include "app/Names.h"

#include <cstdint>
#include <memory>

namespace VEXA::Config {
struct ContentDownloadSettings;
}

namespace Quarrow::Vexa {

class DownloadConsent {
public:
    static constexpr std::string_view InitialDialogShownKey = "BUNDLE_MANAGER_INITIAL_DIALOG_SHOWN",
                                      AutomaticDownloadKey = "BUNDLE_MANAGER_AUTOMATIC_DOWNLOAD";

    /// The action drops the bundles that nobody wants any more, and starts the others unless they have to wait.
    explicit DownloadConsent(Action updateBundles) : updateBundles(std::move(updateBundles)) {}

    /// Call this before a view requests its assets. If the player may have to be asked, new bundles are counted from
    /// now on, and wait.
    void BeginSceneTransitionRequests();
    /// Call this when the view has requested its assets. If the counted bundles are larger than the threshold, the
    /// player decides; otherwise the download is accepted at once. After a refusal, bundles wait until the next accept,
    /// and while a question is open, until its answer. Either action may be empty.
    void EndSceneTransitionRequests(Action onAccept, Action onRefuse, std::string dlcRequesterID);
    /// Whether new bundles are counted, and none is started.
    bool IsNeeded() const { return isNeeded; }
    void Count(std::int64_t bytes) { countedBytes += bytes; }

    // The player's choices, which are stored on the device. The first read throws while there is no profile.
    bool AutomaticDownload();
    void SetAutomaticDownload(bool value);
    bool InitialDialogShown();
    void SetInitialDialogShown(bool value);
    void ReadContentChoices();
    static void ForgetContentChoices();
    /// Whether the first large download will bring the player's first question.
    bool IsInitialDialogDue();

    /// Writes a size as "124.0KB", "0.1MB" or "1.5GB".
    static std::string FormatSizeString(std::int64_t bytes);

private:
    struct Question;

    bool IsOngoingDialogDue();
    void ShowInitialDialog(const std::shared_ptr<Question>& question);
    void ShowOngoingDialog(const std::shared_ptr<Question>& question);
    void Accept(const Action& onAccept);
    void Refuse(Question& question);
    void CloseWindow();

    const Action updateBundles;
    bool isNeeded = false;
    std::int64_t countedBytes = 0;
    std::weak_ptr<const void> unanswered; // exists while a question is open
    bool hasAccepted = false;             // since the window was closed
    bool readContentChoices = false, initialDialogShown = false, automaticDownload = false;
};

} // namespace Quarrow::Vexa
