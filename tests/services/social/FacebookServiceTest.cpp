/*
 * Follows one player through the social service, from questions asked before it has started,
 * through login, friends and queries, to a restart and a logout. Answers arrive in later frames
 * and are gathered as flags in the order of their arrival, which takeFlags hands over and clears.
 * A second test feeds raw answers to the reader of friend ids and counts its warnings.
 */
#include "services/social/FacebookService.h"

#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/RecordingLogger.h"

namespace Tessane {
namespace {

using namespace testing;
using Ids = std::vector<std::string>;
using FacebookServiceTest = FrameworkTest;

TEST_F(FacebookServiceTest, EveryQuestionIsAnsweredFromBeforeTheStartToTheLogout) {
    FacebookService network;
    std::vector<bool> flags;
    Ids friends;
    const Callback<bool> note = _owner.Late([&](bool flag) { flags.push_back(flag); });
    const OnFriendsReceived noteFriends = _owner.Late([&](bool changed, const Ids& ids) {
        flags.push_back(changed);
        friends = ids;
    });
    // Two frames let outstanding answers arrive. The exchange leaves an empty list behind, so each
    // check sees only the answers since the one before.
    const auto takeFlags = [&] {
        StepFrames(2);
        return std::exchange(flags, {});
    };

    // No frame has run since Initialize, so the service has not started: the login and the query
    // are both refused, yet both get an answer. The tracking choice is kept and passed on once the
    // start is through, which is why the log is checked before and after takeFlags.
    network.Initialize();
    network.SetAdvertiserTrackingEnabled(true);
    network.LoginWithFriends(note);
    network.GetQuery("/me", note);
    EXPECT_THAT(TakeLog(), Not(Contains(HasSubstr("advertiser tracking"))));
    EXPECT_THAT(takeFlags(), ElementsAre(false, false));
    EXPECT_THAT(Problems(), ElementsAre("[FACEBOOK] not initialized", "[FACEBOOK] not logged in"));
    EXPECT_THAT(TakeLog(), Contains("[SOCIAL_NETWORK] advertiser tracking: true"));

    network.LoginWithFriends(note);
    EXPECT_THAT(takeFlags(), ElementsAre(true));
    // Both questions fall into one refresh. One is answered with false while the list is still
    // empty, the other with true when the friends have arrived.
    network.GetFriends(/*forceRefresh=*/false, noteFriends);
    network.GetFriends(/*forceRefresh=*/false, noteFriends);
    EXPECT_THAT(friends, IsEmpty()) << "the refresh is running";
    EXPECT_THAT(takeFlags(), ElementsAre(false, true));
    EXPECT_THAT(friends, Contains("social-102"));
    // The forced refresh brings the same friends, hence "changed" is false. The query and the
    // picture succeed.
    network.GetFriends(/*forceRefresh=*/true, noteFriends);
    network.GetQuery("/me", note);
    network.GetProfilePicture(_owner.Late([&](Sprite picture) { note(picture != nullptr); }),
                              ProfilePictureType::Album);
    EXPECT_THAT(takeFlags(), ElementsAre(false, true, true));
    EXPECT_THAT(Log(),
                AllOf(Contains("[FACEBOOK] query: /me/picture?type=album"), Not(Contains(HasSubstr(network.Token())))));

    // The new service has its user back after Initialize alone, without a login.
    Restart();
    FacebookService later;
    later.Initialize();
    StepFrames(2);
    EXPECT_EQ(later.UserId(), "local-social-user");
    later.GetFriends(/*forceRefresh=*/false, noteFriends);
    EXPECT_THAT(takeFlags(), ElementsAre(true));
    later.LogOut();
    EXPECT_FALSE(later.IsLoggedIn());
    later.LoginWithFriends(note);
    // Lets the login finish and throws its flag away, so that the next check sees only the answer
    // about friends.
    takeFlags();
    later.GetFriends(/*forceRefresh=*/false, noteFriends);
    // Had the list outlived the logout, the same ids would come back as unchanged, that is, false.
    EXPECT_THAT(takeFlags(), ElementsAre(true)) << "the next player has friends of their own";
}

TEST(FriendIdsTest, NamesCountInAnyCaseAndWhatIsUnreadableIsAWarning) {
    // Empty text and null data mean no friends and are no reason to warn. One unreadable entry
    // spoils the whole answer: with the 5 in the list, "a" is not returned either.
    const struct {
        const char* Answer;
        Ids Expected;
        std::size_t Warnings;
    } cases[] = {{R"({"DATA": [{"id": "a", "name": "Ann"}, {"ID": 7}], "paging": {}})", {"a", "7"}, 0},
                 {"", {}, 0},
                 {R"({"data": null})", {}, 0},
                 {R"({"data": [{"id": "a"}, 5]})", {}, 1},
                 {"<html>", {}, 1}};
    for (const auto& c : cases) {
        RecordingLogger logger;
        EXPECT_EQ(ReadFriendIds(c.Answer, logger), c.Expected) << c.Answer;
        EXPECT_THAT(logger.Lines(), AllOf(SizeIs(c.Warnings), Each(HasSubstr("cannot parse graph result"))))
            << c.Answer;
    }
}

}  // namespace
}  // namespace Tessane
