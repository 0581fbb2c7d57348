// The links that the server gives to players, and the pages behind them.
#include "protocol/VisitTexts.h"
#include "protocol/config.h"
#include "tests/server/ServerTest.h"

#include <regex>
#include <set>

namespace Quarrow::Local {

namespace {

class PageLinks : public ServerTest {
protected:
    /// All web addresses in a text. The places for the client's facts are filled in.
    std::set<std::string> LinksIn(const std::string& text) const {
        // Either a full address matches, up to a quote, an angle bracket or a space, or a local
        // href, whose path alone is in group 1. A path "/support?app={0}" becomes the server's
        // origin with "/support?app=1.0" after it.
        static const std::regex link(R"re(https?://[^"<>\s]+|href="(/[^"]*)")re"), place(R"(\{\d\})");
        std::set<std::string> links;
        for (std::sregex_iterator at(text.begin(), text.end(), link), end; at != end; ++at)
            links.insert(
                std::regex_replace((*at)[1].matched ? server->Origin() + (*at)[1].str() : at->str(), place, "1.0"));
        return links;
    }
};

} // namespace

TEST_F(PageLinks, EveryLinkOpensSomething) {
    SignIn();
    const auto config = VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, Exchange(server->ConfigUrl()).value().body);
    std::set<std::string> links;
    VEXA::VisitTexts(Config::Data::Type, &config, [&](const std::string& name, const std::string& text) {
        const bool isBeginning = name.starts_with("BundlePaths.");
        const bool isFilm = name.starts_with("MainMenuVideos."); // which not every build makes
        if (!isBeginning && !isFilm)
            links.merge(LinksIn(text));
    });
    // Without this the loop below would also pass if hardly any links had been found.
    EXPECT_GT(links.size(), 20u);
    for (const Profile::InboxMessage& message : device.delta.inboxMessages)
        links.merge(LinksIn(message.body));
    EXPECT_TRUE(links.contains(server->Origin() + "/rules")) << "a first message leads there";

    std::set<std::string> opened;
    // This walks through the site: each page that opens adds its own links, and the set of opened
    // ones keeps pages that link to each other from being visited forever.
    while (!links.empty()) {
        const std::string link = links.extract(links.begin()).value();
        if (!opened.insert(link).second || link == server->ServerUrl()) // which is for games
            continue;
        EXPECT_TRUE(link.starts_with(server->Origin())) << link;
        const Reply reply = Exchange(link).value();
        EXPECT_EQ(reply.status, 200) << link;
        if (reply.headers.at("Content-Type").starts_with("text/html")) {
            EXPECT_EQ(reply.body.find("<title> "), std::string::npos) << link << " has no title";
            // Double braces left in a page would be a place that nobody has filled in.
            EXPECT_EQ(reply.body.find("{{"), std::string::npos) << link;
            links.merge(LinksIn(reply.body));
        }
    }
}

TEST_F(PageLinks, ThePagesThatPlayersShareHaveTheLineToJoin) {
    // The bracket at the end of the expected text belongs to the next tag, so nothing may follow
    // the command on the page.
    for (const char* page : {"/play", "/cup"})
        EXPECT_NE(
            Exchange(server->Origin() + page).value().body.find("VEXA_SERVER_URL=" + server->ServerUrl() + " ./play<"),
            std::string::npos)
            << page;
}

TEST_F(PageLinks, TheHelpPageShowsWhatTheLinkSaysOnlyAsText) {
    // Decoded, app is a script tag followed by a double quote, a single quote and an ampersand,
    // and player is the word title in double braces, which looks like a place to fill in.
    const std::string page =
        Exchange(server->Origin() + "/support?app=%3Cscript%3E%22%27%26&player=%7B%7Btitle%7D%7D&config=").value().body;
    EXPECT_NE(page.find("<td>&lt;script&gt;&quot;&#39;&amp;</td>"), std::string::npos);
    EXPECT_NE(page.find("<td>{{title}}</td>"), std::string::npos) << "it isn't filled in again";
    EXPECT_NE(page.find("<td>unknown</td>"), std::string::npos);
    // A page opens only under its exact path: a file name, a shortened name, a dot, a doubled
    // slash or a folder in front finds nothing.
    for (const char* none : {"/", "/frame", "/rules.html", "/rule", "/.", "//rules", "/pages/rules"})
        EXPECT_EQ(Exchange(server->Origin() + none).value().status, 404) << none;
    // These are appended straight to the address for games, where no page may answer. Which status
    // refuses them doesn't matter.
    for (const char* call : {"", "rules", "/rules", "-rules"})
        EXPECT_NE(Exchange(server->ServerUrl() + call).value().status, 200) << call;
}

} // namespace Quarrow::Local
