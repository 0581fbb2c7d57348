/*
 * Checks what an image shows while its sprite loads, once it is there, and when its object is
 * inactive, reset or destroyed. The fixture builds one object with both components and keeps the
 * image's first colour, to which a finished fade must return. Tests ask for an avatar, then run
 * the stage until a request is done or for a set time, and read the sprite and colour. Requests of
 * their own for the same asset tell them when loading has ended and who still holds a reference.
 */
#include "ui/widgets/AsyncImage.h"

#include "backend/content/BundleManager.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LoadConfig.h"

namespace Quarrow::Vexa {
namespace {

class AsyncImageTest : public Testing::GameTest {
protected:
    AsyncImageTest() {
        Testing::LoadConfig(*this);
        MakeImage();
    }
    // Can be called again: it replaces all four members, so a test can start over with, say, an
    // object that is inactive from birth.
    void MakeImage(const std::string& attributes = "") {
        object = Make("<Object " + attributes + "> <Image color='sun'/> <AsyncImage/> </Object>");
        image = object->GetComponent<Image>();
        // Must be read before the first Setup, which turns the image clear white.
        sun = image->color;
        async = object->GetComponent<AsyncImage>();
    }

    // Names the same bundle, path and type as Ask, so that both share one asset and its reference
    // count.
    static auto Request(const std::string& avatar) {
        return BundleManager::Instance().GetAsset<Sprite>("rankings", "avatars/" + avatar,
                                                          Config::AssetType::ImageSmall);
    }
    void Ask(const std::string& avatar) const {
        async->Setup("rankings", "avatars/" + avatar, Config::AssetType::ImageSmall);
    }
    /// The avatar that the image shows.
    std::string Shown() const {
        const std::string name = image->Sprite() ? image->Sprite()->Name() : "";
        // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name is kept.
        return name.substr(name.rfind('/') + 1);
    }
    bool IsClear() const { return !image->Sprite() && image->color == Color::White().WithAlpha(0); }
    // Waits on its own request, not on the widget, so it also ends for inactive objects and for an
    // avatar without a sprite.
    void PlayUntilLoaded(const std::string& avatar) {
        const auto request = Request(avatar);
        PlayUntil([&] { return request->Done(); });
        request->Release(true);
    }

    Ref<SceneObject> object;
    Ref<Image> image;
    Ref<AsyncImage> async;
    Color sun;
};

TEST_F(AsyncImageTest, ASpriteFadesInOnceItIsLoaded) {
    Ask("owl");
    EXPECT_TRUE(IsClear());
    PlayUntil([&] { return bool(image->Sprite()); });
    EXPECT_EQ(Shown(), "owl");
    // The wait stops as soon as the sprite appears, so the fade has hardly begun. It takes about
    // 0.2 s: halfway, alpha is near 0.5 and blue lies midway between white's 1 and the sun's.
    EXPECT_LT(image->color.a, 0.2f);
    Play(0.1);
    EXPECT_NEAR(image->color.a, 0.5f, 0.1f);
    EXPECT_NEAR(image->color.b, (1 + sun.b) / 2, 0.1f);
    Play(0.1);
    EXPECT_EQ(image->color, sun);

    // Keeps fox loaded after the helper below releases its own reference, so that Ask shows it at
    // once in full colour.
    const auto fox = Request("fox");
    PlayUntilLoaded("fox");
    Ask("fox");
    EXPECT_EQ(Shown(), "fox");
    EXPECT_EQ(image->color, sun);

    Ask("unicorn");
    EXPECT_TRUE(IsClear());
    PlayUntilLoaded("unicorn");
    Play(0.3);
    // A load that ends without a sprite still gives the image its colour back.
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(image->color, sun);
}

TEST_F(AsyncImageTest, ItAsksOnceForASpriteAndLetsGoOfIt) {
    const auto owl = Request("owl");
    const auto setUpTwice = [&] {
        for (int time = 0; time < 2; ++time)
            Ask("owl");
        // One reference is the test's and one the widget's; the repeated Ask adds none.
        EXPECT_EQ(owl->ReferenceCount(), 2);
    };
    // Destroying comes last, since the other endings still need the object.
    const std::function<void()> ends[] = {[&] { Ask("fox"); }, [&] { async->Setup("rankings", "", {}); },
                                          [&] { async->Setup(nullptr); }, [&] { async->Reset(); },
                                          [&] {
                                              object->Destroy();
                                              Frame();
                                          }};
    // Counts while the sprite is still loading; the rounds in the loop count with it loaded.
    setUpTwice();
    PlayUntilLoaded("owl");
    for (const auto& end : ends) {
        setUpTwice();
        end();
        EXPECT_EQ(owl->ReferenceCount(), 1);
    }
}

TEST_F(AsyncImageTest, AnInactiveObjectLoadsTheLatestOnceItIsActivated) {
    const auto expectFox = [&] {
        Ask("owl");
        Ask("fox");
        // Reset on an inactive object does not forget the request: fox still appears on
        // activation.
        async->Reset();
        Play(1);
        EXPECT_EQ(Shown(), "");
        object->SetActive(true);
        PlayUntil([&] { return Shown() == "fox"; });
    };
    object->SetActive(false);
    expectFox();
    MakeImage("active='false'");
    expectFox();
    // The wait ends when fox appears, so a fade would be caught here with a colour near clear.
    EXPECT_EQ(image->color, sun) << "the sprite was there already";
}

TEST_F(AsyncImageTest, WhatWasLoadedMeanwhileIsShownWithoutAFade) {
    Ask("owl");
    object->SetActive(false);
    PlayUntilLoaded("owl");
    EXPECT_TRUE(IsClear());
    object->SetActive(true);
    EXPECT_EQ(Shown(), "owl");
    EXPECT_EQ(image->color, sun);

    async->SetStartingColor(Color::Black());
    EXPECT_EQ(image->color, Color::Black());
    async->Reset();
    // With no sprite shown, the new colour is only kept for later and the image stays clear.
    async->SetStartingColor(sun);
    EXPECT_TRUE(IsClear());
}

TEST_F(AsyncImageTest, AnUnknownBundleIsNotTakenForShown) {
    // The second round repeats the same request, which must fail again rather than pass as already
    // made.
    for (int time = 0; time < 2; ++time) {
        EXPECT_ANY_THROW(async->Setup("unknown", "avatars/owl", {}));
        EXPECT_TRUE(IsClear());
    }
}

} // namespace
} // namespace Quarrow::Vexa
