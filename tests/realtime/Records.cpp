// What the records of the battle link can do beyond holding their fields.
#include "realtime/ClientMessagePayload.h"
#include "realtime/GestureMetadata.h"
#include "realtime/RealTimePlayer.h"

#include <gtest/gtest.h>

namespace VEXA::Protocol::RealTime {
namespace {

// A payload takes its number from the provider it is given, and has -1 without one. NextMessageId
// returns 100 so that a mix-up of the two counters would show.
TEST(ClientMessagePayload, IsNumberedByItsProvider) {
    struct : Quarrow::Vexa::IConnectionMessageIdProvider {
        std::int32_t payloads = 0;
        std::int32_t NextMessageId() override { return 100; }
        std::int32_t NextPayloadId() override { return ++payloads; }
    } ids;
    const Config::DateTimeUTC now(1'700'000'000);
    EXPECT_EQ(CreateClientMessagePayload(ClientEventType::Play, now, &ids).payloadId, 1);
    EXPECT_EQ(CreateClientMessagePayload(ClientEventType::Ping, now).payloadId, -1);

    const ClientMessagePayload play = CreateClientMessagePayload(ClientEventType::Play, now, &ids);
    // The ping without a provider used up no number, so this is 2 and not 3.
    EXPECT_EQ(play.payloadId, 2);
    EXPECT_EQ(play.eventType, ClientEventType::Play);
    EXPECT_EQ(play.timestamp->epochSeconds, now.epochSeconds);
}

// Samples keep their order and values. 2.5 and 640.25 are exact in binary and compare equal as
// doubles, whereas 0.1 and 12.3 are not and need the f.
TEST(GestureMetadata, KeepsSamplesAsTheyCome) {
    DravixGesture::GestureMetadata metadata;
    AddSample(metadata, {0.1f, -1, 2.5f}, {320, 640.25f}, 12.3f, 0);
    AddSample(metadata, {}, {321, 641}, 12.4f, 7.5f);

    ASSERT_EQ(metadata.samples.size(), 2u);
    const DravixGesture::GestureMetadataSample& first = metadata.samples[0];
    EXPECT_EQ(first.accelerometer->x, 0.1f);
    EXPECT_EQ(first.accelerometer->y, -1);
    EXPECT_EQ(first.accelerometer->z, 2.5);
    EXPECT_EQ(first.position->x, 320);
    EXPECT_EQ(first.position->y, 640.25);
    EXPECT_EQ(first.time, 12.3f);
    EXPECT_EQ(first.touchRadius, 0);
    EXPECT_EQ(metadata.samples[1].touchRadius, 7.5);
}

TEST(RealTimePlayer, IsLocalWhenTheIdIsTheProfilesOwn) {
    Profile::Player profile;
    // A profile without basic info has no id, so no player counts as local, and the comparison
    // must not fail on it.
    EXPECT_FALSE(IsLocalPlayer(RealTimePlayer("ada", 0), profile));
    profile.basicInfo.emplace().gamerId = "ada";
    EXPECT_TRUE(IsLocalPlayer(RealTimePlayer("ada", 0), profile));
    // Ids are compared with regard to case.
    EXPECT_FALSE(IsLocalPlayer(RealTimePlayer("Ada", 0), profile));
}

} // namespace
} // namespace VEXA::Protocol::RealTime
