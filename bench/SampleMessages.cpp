/*
 * Builds a full player profile and a batch of battle inputs out of constants and simple formulas
 * of an index. Neither a clock nor a random source has a part in it, so each call gives the same
 * values and measurements of different runs can be compared. The helpers each make one repeated
 * part, and the two public functions call them in loops. The index goes into ids, times and
 * numbers, so that the entries of a list or map differ from each other.
 */
#include "SampleMessages.h"

namespace VEXA {

namespace {

// Hour 0 is 1,700,000,000 and hour 2 is 7,200 more; negative hours lie before it. The sum is
// computed in int, which with 32 bits has room for hours up to 124,300.
Config::DateTimeUTC Moment(int hour) {
    return Config::DateTimeUTC(1'700'000'000 + 3600 * hour);
}

Profile::AnalyticsInfo MakeAnalyticsInfo() {
    Profile::AnalyticsInfo info;
    info.previousSoloGameId = "0c9a3d54-6a0e-4f0b-b0c7-3d1e5a9f2b11";
    info.previousSoloGameLevel = 14;
    info.previousSoloGameScore = 182'340;
    info.previousVantorGameId = "7f1be0c2-53d4-4d1a-9a54-8f2f6f2d90aa";
    info.previousVantorGameLevel = 9;
    info.previousVantorGameScore = 96'120;
    info.vantorGameCount = 211;
    info.soloGameCount = 640;
    info.zentideGameCount = 18;
    return info;
}

Profile::InboxMessage MakeInboxMessage(int number) {
    Profile::InboxMessage message("inbox-message-" + std::to_string(number), "The weekend cup is open",
                                  "Play your best game before Sunday evening and win one of a thousand prizes.", number,
                                  true, number % 3 == 0, "cup", "weekend-cup-" + std::to_string(number));
    message.timestamp = Moment(number);
    message.previewBody = "Play your best game before Sunday evening";
    message.zentideEventId = "weekend-cup";
    message.zentideGameStartTime = Moment(number + 24);
    // Only even numbers get the prize fields, so 24 of the player's 48 messages carry them and the
    // others leave them as they were made.
    if (number % 2 == 0) {
        message.prizeDisplay = "500 coins";
        message.prizeDrawId = "weekend-draw";
        message.formCompleted = false;
    }
    return message;
}

Profile::Leaderboard MakeLeaderboard(const std::string& id, int place) {
    // A worse place has a lower score: place 300 gets 1,249,700. The same score goes into the
    // leaderboard and into its stats, so that the two agree.
    const int score = 1'250'000 - place;
    Profile::Leaderboard leaderboard(id, 25'000, place, true, score);
    leaderboard.zentStats = Profile::ZentideStatsField("Lisbon", 20, 17, score, place, 12,
                                                       Profile::DravixStats(40, 12, 31, 77, 3, 9, 5, 1), "cup");
    return leaderboard;
}

DravixGesture::GestureMetadata MakeGesture(int touch) {
    DravixGesture::GestureMetadata gesture;
    gesture.touchId = touch;
    for (int i = 0; i < 20; ++i) {
        // Runs from touch to touch + 0.95 in 20 steps, and the next touch goes on from there. For
        // touch 2 the x of the second point goes from 555 to 562.125.
        const double way = touch + i / 20.0;
        DravixGesture::GestureMetadataSample sample(
            DravixGesture::GestureMetadataPoint3(0.01 * way, -0.98, 0.1),
            DravixGesture::GestureMetadataPoint2(540 + 7.5 * way, 1200 - 2.25 * way), 60 + way / 4);
        sample.touchRadius = 21.5;
        gesture.samples.push_back(std::move(sample));
    }
    return gesture;
}

} // namespace

Profile::Player MakePlayer() {
    Profile::Player player;
    player.basicInfo = Profile::BasicInfo("5d0e7f1c-2b1f-4d55-8f6e-0a4b7c9d1e23", "Stacker", Moment(0), 48'211, 12,
                                          Profile::BanState::NonBanned, "Lisbon");
    player.playerPreferences = Profile::PlayerPreferences(true, true, false, true, "harbour", 3, true, "fox");
    player.analyticsInfo = MakeAnalyticsInfo();
    player.gdprPreferences = Profile::GdprPreferences(true, false);
    for (int i = 0; i < 48; ++i)
        player.inboxMessages.push_back(MakeInboxMessage(i));
    for (int i = 0; i < 12; ++i) {
        // The numbers have no leading zeros, so the keys aren't added in the order of their text:
        // "currency-10" comes after "currency-9" here, but sorts before "currency-2".
        const std::string number = std::to_string(i);
        player.currencies["currency-" + number] = Profile::CurrencyInfo("currency-" + number, 250 * i);
        player.boosters["booster-" + number] = Profile::BoosterInfo("booster-" + number, i);
        player.inboxCampaignClaims["campaign-" + number] =
            Profile::InboxCampaignClaimInfo("campaign-" + number, i, Moment(i), Moment(-i));
        player.testBuckets.insert("bucket-" + number);
        player.leaderboards["season-" + number] = MakeLeaderboard("season-" + number, 100 * i);
        player.pollTags["tag-" + number] = "revision " + number;
    }
    player.rateUsConfig = Profile::RateUs(false, false, {{"games", 12}, {"wins", 3}}, true);
    player.location = Profile::Location("Portugal", "Lisbon", "Lisbon", "pt-lisbon", Profile::LocationType::IP);
    player.zentideInfo = Profile::ZentideInfo("iberia", "Iberia", true, true, true, "portugal");
    return player;
}

Protocol::RealTime::ClientMessage MakeBattleBatch() {
    using namespace Protocol::RealTime;
    ClientMessage batch;
    batch.correlativeId = 314;
    for (int i = 0; i < 12; ++i) {
        ClientMessagePayload payload(ClientEventType::Play, Moment(i), 2000 + i);
        payload.playEventPayload = PlayEventPayload(7200 + 5 * i, DravixEventType::MoveLeft, 17);
        // Is reached through the payload, which therefore has to be set on the line before. Twelve
        // messages with 20 samples each make 240 samples.
        payload.playEventPayload->gestureMetadata = MakeGesture(i);
        batch.messages.push_back(std::move(payload));
    }
    return batch;
}

} // namespace VEXA
