/*
 * Feeds WelkoManager, which holds the values that events have in common and queues each event for
 * upload. The setters copy the player's state into the manager's fields, and the manager reads
 * them when an event is logged, so a setter changes only what follows it. The Send methods fill a
 * record and pass it on: main events under the player's id, launch events under an id made for
 * this start. Initialize has to come before the events, and a successful sign-in ends the launch
 * stream.
 */
#include "analytics/WelkoAnalytics.h"

#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "backend/Constants.h"
#include "backend/content/BundleManager.h"
#include "config/LocalizedText.h"
#include "runtime/device/Host.h"

namespace Quarrow::Vexa {

namespace {

const std::string mainSchemaId = "com.quarrow.vexa";

} // namespace

void WelkoAnalytics::Initialize() {
    L::Class("Starting WelkoAnalytics");
    welkoManager->env = Constants::welkoAnalyticsEnvironment;
    welkoManager->aid = mainSchemaId;
    welkoManager->did = Host::Current().Facts().uniqueId;
    welkoManager->Init();

    // Both must be set before the first launch event: the manager drops an event without an id,
    // and SendLaunch drops it while enabled is false.
    appLaunchUid = AnalyticsUtils::CreateGenericInstanceId();
    enabled = true;
    SendLaunch(Events::Launch::AppLaunch());
}

void WelkoAnalytics::SetGamerState(Profile::BanState state) {
    // At most one of the two flags is set. Any other state clears both.
    welkoManager->banned = state == Profile::BanState::Banned;
    welkoManager->blacklist = state == Profile::BanState::Blacklisted;
}

void WelkoAnalytics::SetAnalyticsInfo(const OptionalInfo& info) {
    // Without an info the old values are cleared, so that later events don't repeat an outdated
    // previous game.
    if (!info) {
        App().ErrorManager()->Error("Analytics Info not set from server");
        return ClearAnalyticsInfo();
    }
    welkoManager->soloid_prev = info->previousSoloGameId;
    // A missing level or score is told as 0, just as after ClearAnalyticsInfo.
    welkoManager->solo_prev_lvl = info->previousSoloGameLevel.value_or(0);
    welkoManager->solo_prev_score = info->previousSoloGameScore.value_or(0);
    welkoManager->vantorid_prev = info->previousVantorGameId;
    welkoManager->vantor_prev_lvl = info->previousVantorGameLevel.value_or(0);
    welkoManager->vantor_prev_score = info->previousVantorGameScore.value_or(0);
}

void WelkoAnalytics::ClearAnalyticsInfo() {
    welkoManager->soloid_prev = welkoManager->vantorid_prev = "";
    welkoManager->solo_prev_lvl = welkoManager->solo_prev_score = 0;
    welkoManager->vantor_prev_lvl = welkoManager->vantor_prev_score = 0;
}

void WelkoAnalytics::SetPreferences(const Profile::PlayerPreferences& preferences) {
    welkoManager->sound = preferences.enabledSound;
    welkoManager->music = preferences.enabledMusic;
    welkoManager->notifications = preferences.enabledNotifications;
    welkoManager->ztNotifications = preferences.enabledZTNotifications;
    welkoManager->vibration = preferences.enabledHaptics;
    welkoManager->sensitivity = preferences.touchSensitivity;
}

void WelkoAnalytics::SetLocationType(Profile::LocationType type) {
    // Only GPS counts as location. Any other type turns the flag off.
    welkoManager->location = type == Profile::LocationType::GPS;
}

void WelkoAnalytics::SetZentideInfo(const Profile::ZentideInfo& info) {
    welkoManager->regionid = info.regionId;
    welkoManager->regionlabel = info.regionLabel;
    welkoManager->regiondefid = info.regionDefinitionId;
    welkoManager->iosprize = info.iosEligible;
    welkoManager->androidprize = info.androidEligible;
    welkoManager->eligible = info.eligible;
}

void WelkoAnalytics::LogEvent(VEXA::RecordToWrite newEvent) {
    // While uid is empty, the manager drops the event.
    LogEvent(newEvent, mainSchemaId, welkoManager->uid);
}

void WelkoAnalytics::LogEvent(VEXA::RecordToWrite record, Str schemaAppId, Str uidValue) {
    // The version is read anew for each event, so those logged after a change of configuration
    // carry the new one.
    welkoManager->LogEvent(record, schemaAppId, uidValue, {{"cfgver", std::to_string(ConfigManager::Version())}});
}

void WelkoAnalytics::SendZentidePause(int remainingParticipants, float screentime,
                                      const Analytics::ZentideStaticAnalyticsInfo& statics,
                                      Analytics::ZentideDynamicAnalyticsInfo dynamics) {
    Events::GAMEZtPause record;
    record.ztpartstart = statics.initialParticipants;
    record.ztpartremain = remainingParticipants;
    record.score = dynamics.score;
    record.fscore = dynamics.frenzyScore;
    record.zttgrows = dynamics.garbageRows;
    record.screentime_c = AnalyticsUtils::ToHundredths(screentime);
    record.hdc = dynamics.hardDropCount;
    // The sums go out beside their parts: 7 clockwise and 3 counterclockwise rotations give 10
    // here, and 7 and 3 below.
    record.blockrotates = dynamics.cwRotations + dynamics.ccwRotations;
    record.blockmoves = dynamics.leftMoves + dynamics.rightMoves;
    record.moveright = dynamics.rightMoves;
    record.moveleft = dynamics.leftMoves;
    record.clockwise = dynamics.cwRotations;
    record.counterclockwise = dynamics.ccwRotations;
    record.gridsize = statics.gridSize;
    record.blocks = dynamics.blocks;
    record.gblocks = dynamics.garbageBlocks;
    record.lvl = dynamics.level;
    record.trial = dynamics.trial;
    Send(record);
}

void WelkoAnalytics::SendContentView(Str category, Str id, Str trigger, const std::optional<std::string>& type) {
    Events::APPContentView record;
    record.id = id;
    record.name = category;
    record.details = trigger;
    if (type)
        record.type = *type;
    Send(record);
}

void WelkoAnalytics::SendNetworkError(Str url, Str reason, Str details) {
    Events::ERRORNetwork record;
    record.reason = reason;
    record.details = details;
    record.endpoint = url;
    Send(record);

    // While uid is still empty, the record above is dropped, and this twin alone tells of the
    // error. Once the launch stream has ended, it is the other way round.
    Events::Launch::ERRORNetwork twin;
    twin.reason = reason;
    twin.details = details;
    twin.url = url;
    SendLaunch(twin);
}

void WelkoAnalytics::SendClientError(Str reason, Str details) {
    Events::ERRORClient record;
    record.reason = reason;
    record.details = details;
    Send(record);

    Events::Launch::ERRORClient twin;
    twin.reason = reason;
    twin.details = details;
    SendLaunch(twin);
}

void WelkoAnalytics::SendAppLaunchAuthSuccess() {
    // This has to go out before enabled is cleared, or SendLaunch would drop it.
    SendLaunch(Events::Launch::AppAuthSuccess());
    enabled = false;
}

/// This one event tells the ids of the message's tournament instead of those of a game.
void WelkoAnalytics::SendInboxPrizeClaim(const Profile::InboxMessage& message) {
    // The manager reads these two fields while Send runs, so they must be set before it.
    welkoManager->zentideId = message.zentideInstanceId;
    welkoManager->iid = message.inboxMessageId;
    Events::INBOXPrizeClaimInfo record;
    record.id = message.analyticsId;
    // If the configuration doesn't have the draw, the event goes out without setting a name.
    if (const Config::PrizeDraw* draw = ConfigManager::Active().prizeDraws.Find(message.prizeDrawId))
        record.name = LocalizedValue(draw->objectiveLabel);
    record.itmtyp = "individual";
    Send(record);
    // Send has written the line by now. Without this, later events would carry the message's ids.
    welkoManager->zentideId = welkoManager->iid = VEXA::absent;
}

/// Only a share from the inbox has an id.
void WelkoAnalytics::SendShare(Str details, Str id) {
    Events::APPShare record;
    record.details = details;
    if (!id.empty())
        record.id = id;
    Send(record);
}

void WelkoAnalytics::NoteAutomaticDownload() {
    // MakeLine leaves the member out while autodlc holds no value.
    welkoManager->autodlc = BundleManager::Instance().Consent().AutomaticDownload();
}

} // namespace Quarrow::Vexa
