/*
 * Follows an error from a log line to the server. The logger hears each line, VerificationUtils
 * cleans it and forms a checksum, and a report is stored as a file. The sender works through that
 * folder and deletes a file once the server has accepted it, so reports outlive a restart.
 * FreezeWatch writes its reports to a folder of its own, from which the logger of the next run
 * fetches them. The tests step the framework and look at the files, the log and what a local
 * server received.
 */
#include "engine/base/Files.h"
#include "engine/text/Utf8.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/utils/Base64.h"
#include "framework/core/utils/Crypto.h"
#include "framework/core/utils/JsonText.h"
#include "framework/errors/ErrorLogger.h"
#include "framework/errors/ErrorLoggerSettings.h"
#include "framework/errors/ErrorSender.h"
#include "framework/errors/FreezeWatch.h"
#include "localserver/LocalServer.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/RecordingLogger.h"

#include <thread>

namespace Tessane {
namespace {

using namespace testing;

// Gives a copy, so a test can change its settings without touching the loaded ones.
ErrorLoggerSettings ShippedSettings() {
    return *Resources::Current().LoadSettings<ErrorLoggerSettings>("Tessane/ErrorLoggerSettings");
}

struct ErrorReportsTest : FrameworkTest {
    // Members are destroyed in reverse order, which would take Url away before the sender whose
    // callback reads it. Stopping here ends the sender first.
    ~ErrorReportsTest() override { Stop(); }

    void StartLogger() {
        Logger = std::make_shared<ErrorLogger>(Core(), Settings);
        Core().Logger.LogAdded.Subscribe<IErrorLogger>(Logger, &IErrorLogger::OnLogAdded);
    }
    void StartSender() {
        // Url is read at each send, so a test can point a running sender to another server.
        Sender.emplace(Core().FileStorage, 0, [this](ErrorInfo info, Callback<bool> onFinish) {
            Sender->RestClientSend(Url, info, onFinish);
        });
    }
    void Stop() {
        Sender.reset();
        Logger.reset();
    }

    std::vector<std::string> Files(std::string_view folder = ErrorReportsFolder) {
        return Core().FileStorage.GetAllFilesInDirectory(folder).value();
    }
    bool AwaitFiles(std::size_t count) {
        // The number alone could be right for a moment while another write is still going on.
        return StepUntil([&] { return Files().size() == count && !IsAnythingUnderWay(); }, 30);
    }
    ErrorInfo Read(const std::string& path) {
        return Json::FromText<ErrorInfo>(Core().FileStorage.LoadFile(path).value());
    }
    bool AwaitLine(const std::string& piece) {
        return StepUntil([&] { return testing::Value(TakeLog(), Contains(HasSubstr(piece))); });
    }

    ErrorLoggerSettings Settings = ShippedSettings();
    RecordingLogger Notes;
    std::shared_ptr<ErrorLogger> Logger;
    std::optional<ErrorSender> Sender;
    std::string Url;
};

TEST_F(ErrorReportsTest, MessagesAreCleanedAndThoseThatDifferInDetailsShareTheirCrc) {
    const auto clear = [](const char* pattern, const char* replacement, int times) {
        ClearRegex regex;
        regex.Pattern = pattern, regex.Replacement = replacement, regex.ExecuteMultipleTimes = times;
        return regex;
    };
    // The first pattern does not compile. The second halves "<<<<<<<<" twice, to four and then
    // two. The third needs a huge number of attempts on a long row of x without a y.
    Settings.ClearRegexes = {clear("(", "", 1), clear("<<", "<", 2), clear("^(x+x+)+y", "", 0)};
    VerificationUtils verification(Notes, Settings);
    EXPECT_THAT(Notes.TakeLines(), ElementsAre(StartsWith("Info: leaving out the clear regex (")));

    const std::string megabyte(1 << 20, 'a');
    // Up to three leading number brackets and the level tags are cut from the message, so "[4]"
    // stays as the fourth. A single "[5]" is no such prefix. The essence also loses digits, file
    // names and the rest of a line after "m__", and its MD5 is the checksum.
    const struct {
        std::string Line, Message, Essence;
    } cases[] = {
        {"[1.25] [1700000000] [-7] [ERROR] [NET] guild 12 is lost\n", "[NET] guild 12 is lost", "[NET] guild  is lost"},
        {"[1,5] [2] [3] [4] x [WARNING][EXCEPTION]", "[4] x", "[] x"},
        {"[5]x", "[5]x", "[]x"},
        {"No such file or directory: a/ui-x_f3.b.client3d!", "No such file or directory: a/ui-x_f3.b.client3d!",
         "No such file or directory: a/<removed>.clientd!"},
        {"broken: ui.client3d", "broken: ui.client3d", "broken: ui.clientd"},
        {"at m__a b\nm__\nc", "at m__a b\nm__\nc", "at \nm__\nc"},
        {"<<<<<<<<", "<<", "<<"},
        {"No such file or directory " + megabyte, "No such file or directory " + megabyte,
         "No such file or directory " + megabyte},
    };
    for (const auto& c : cases) {
        const VerifiedError error = verification.Verify(c.Line).value();
        EXPECT_TRUE(error.Message == c.Message) << error.Message.substr(0, 80);
        EXPECT_EQ(error.Crc, Crypto::GenerateMd5(c.Essence)) << c.Line.substr(0, 80);
    }
    // Nothing is left after cleaning, so the checksum is empty and not the digest of an empty
    // text.
    EXPECT_EQ(verification.Verify("[ERROR] ").value().Crc, "");
    EXPECT_THAT(Notes.TakeLines(), IsEmpty());

    // The matcher gives up on this line. The pattern is then left out, but the error itself is
    // still accepted.
    EXPECT_TRUE(verification.Verify(std::string(2000, 'x')));
    EXPECT_THAT(Notes.TakeLines(), ElementsAre(StartsWith("Info: leaving out the clear regex ^(x+x+)+y")));
    EXPECT_FALSE(verification.Verify(""));
    EXPECT_FALSE(verification.Verify("curl: Could not resolve host"));
    EXPECT_THAT(Notes.TakeLines(),
                ElementsAre("Info: neglecting empty error", "Info: neglecting next error:\n",
                            StartsWith("Info: neglecting ignored error:\ncurl"), StartsWith("Info: neglecting next")));

    Settings.LogSameErrorsInSingleSession = false;
    VerificationUtils strict(Notes, Settings);
    EXPECT_TRUE(strict.Verify("guild 1"));
    // Both lines come down to "guild " without the digit, so the second is a repetition.
    EXPECT_FALSE(strict.Verify("guild 2"));
}

TEST_F(ErrorReportsTest, EachErrorOfARunIsKeptUntilTheServerHasIt) {
    Settings.ErrorLogMaxSizeBytes = 20'000;
    StartLogger();
    Logger->SetUserId("1001");
    Logger->SetUserData("mood", "good");
    std::string umlauts;
    // Each letter takes two bytes, so a log cut by bytes would show in the character count below
    // or begin with half a letter.
    for (int count = 0; count < 20'000; ++count) umlauts += "ü";
    Core().Logger.Info(umlauts);
    Core().Logger.Error("guild 1 is lost");
    Core().Logger.Error("guild 22 is lost");
    // The two errors differ only in a number and share their checksum, so a single file is
    // written, with the first of them.
    ASSERT_TRUE(AwaitFiles(1));
    const ErrorInfo first = Read(Files()[0]);
    EXPECT_EQ(Files()[0], fmt::format("tessane/error_logs/{}_{}", first.Timestamp, first.Crc));
    EXPECT_THAT(first.Logs.value(),
                AllOf(StartsWith("ü"), HasSubstr("Stacktrace"), HasSubstr("[ERROR] guild 1 is lost")));
    EXPECT_EQ(CharacterCount(*first.Logs), 20'000);
    EXPECT_THAT(first.UserData, ElementsAre(Pair("mood", "good")));

    Stop();
    Restart();
    StartLogger();
    // Same checksum as before the restart, but a new run starts counting afresh. The timestamp in
    // the name keeps the two files apart.
    Core().Logger.Error("guild 3 is lost");
    Core().Logger.Warning("odd");
    ASSERT_TRUE(AwaitFiles(3));
    // Each line counts as a problem, even where it made no file: guild 1, 22 and 3, and the
    // warning.
    EXPECT_THAT(Problems(), SizeIs(4));
    _data.Write("tessane/error_logs/0_broken", "{ broken");

    Url = "http://127.0.0.1:1/";  // nobody listens there
    StartSender();
    ASSERT_TRUE(AwaitLine("network error: True"));
    const TemporaryFolder serverData;
    Server::LocalServer server({.DataFolder = serverData.Path()});
    server.Control("reports 503");
    Url = server.HttpUrl() + "unity/logerror/";
    ASSERT_TRUE(AwaitLine("status code: 503"));
    // Neither the dead address nor the 503 has cost a report. Only the broken file is gone.
    EXPECT_THAT(Files(), SizeIs(3));
    server.Control("reports 0");
    // Now the server accepts, and each report is deleted once it has arrived.
    ASSERT_TRUE(AwaitFiles(0));

    const auto arrived = serverData.Path() / "localserver/reports/errors";
    EXPECT_THAT(
        ReadWholeFile(arrived / "0001/report.json").value(),
        AllOf(StartsWith(fmt::format(R"({{"player_id":"1001","crc":"{}","timestamp":"{}","message":"guild 1 is lost",)"
                                     R"("severity":"4","platform":"android",)",
                                     first.Crc, first.Timestamp)),
              EndsWith(R"("files":{"1.zip":"log_data.zip"}})")));
    const std::string zip = ReadWholeFile(arrived / "0001/1.zip").value();
    EXPECT_THAT(zip, AllOf(StartsWith("PK"), HasSubstr("log.txt")));
    EXPECT_EQ(Base64::Encode(zip), first.FullLogsCompressed);
    // Three reports in all: the broken file was not sent, and the failed attempts left no
    // duplicates.
    EXPECT_TRUE(exists(arrived / "0003") && !exists(arrived / "0004"));
}

TEST_F(ErrorReportsTest, WithSendingOffAReportIsLoggedAndDeleted) {
    // Valid JSON, but no report, so it is removed like a broken one.
    _data.Write("tessane/error_logs/1_a", "null");
    _data.Write("tessane/error_logs/2_b", R"({"Timestamp":"2","Message":"boom","Logs":"long","UserToken":"secret"})");
    StartSender();
    // Set before the first step, so no file is handled with sending still on.
    Sender->SendErrors = false;
    ASSERT_TRUE(AwaitFiles(0));
    EXPECT_THAT(Problems(), ElementsAre("[ERROR_SENDER] cannot deserialize error file, removing it"));
    // The log shows the report without its token and with its long logs replaced.
    EXPECT_THAT(Log(),
                Contains(AllOf(HasSubstr("skipping error send, file: tessane/error_logs/2_b\n"), HasSubstr("\"boom\""),
                               HasSubstr(R"("Logs": "<removed>")"), Not(HasSubstr("secret")))));
    EXPECT_THAT(Log(), Contains(HasSubstr("Error Sender")).Times(1)) << "a line for each turn floods the log";
}

TEST_F(ErrorReportsTest, ManyThreadsLeaveOneFileForEachErrorEvenAtTheQuit) {
    StartLogger();
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([] {
            // The lines must differ in letters, because digits do not count for the checksum and
            // would make them all one error.
            for (const char letter : std::string("abcdef")) Services::Log().Warning(std::string("odd ") + letter);
        });
    // Joins the threads, so all 24 lines are logged before the quit.
    threads.clear();
    ASSERT_TRUE(Core().Join());
    EXPECT_THAT(Files(), SizeIs(6));
    EXPECT_THAT(Problems(), SizeIs(24));
}

TEST_F(ErrorReportsTest, AReportThatCannotBeWrittenMakesNoFurtherOne) {
    // A file where the folder belongs makes each write of a report fail.
    _data.Write("tessane/error_logs", "a file in the folder's place");
    StartLogger();
    Core().Logger.Error("boom");
    // The failed write is logged too. If that line made a report of its own, the frames given here
    // would let it fail and repeat.
    StepFrames(30);
    ASSERT_TRUE(StepUntil([&] { return !IsAnythingUnderWay(); }));
    EXPECT_THAT(Log(), Contains(HasSubstr("store error info: ")).Times(1));
    Problems();
}

TEST_F(ErrorReportsTest, AFreezeHasAReportOnlyWhileItLasts) {
    // f: a frame; a point: half a second; p, r: pause and resume. The threshold is two seconds.
    const struct {
        std::string_view Story;
        std::size_t Reports;
    } cases[] = {{"f.f.f.f.f.f.", 0}, {"f...", 0},     {"f....", 1},       {"f.........", 1},
                 {"f.....f", 0},      {"f...f...", 0}, {"fp.......", 0},   {"fp....r...", 0},
                 {"fp....r....", 1},  {"f....p", 0},   {"f....f.....", 0}, {"f....", 1}};
    // Four points make the two seconds. Points during a pause do not count, and a frame or a pause
    // takes the report back. After a freeze that has ended, a second one under the same watch
    // makes no report. The last story leaves its report in place for the logger below.
    for (const auto& c : cases) {
        Core().FileStorage.RemoveDirectory(AnrReportsFolder, true);
        FreezeWatch watch(2000, std::make_shared<ErrorLogger>(Core(), Settings), Core().FileStorage);
        for (const char step : c.Story)
            step == 'f' ? watch.Reset() : step == 'p' ? watch.Pause() : step == 'r' ? watch.Resume() : watch.Step();
        EXPECT_THAT(Files(AnrReportsFolder), SizeIs(c.Reports)) << c.Story;
    }

    StartLogger();  // as the next run does
    // The start of the logger has moved the report into the folder of the ordinary errors, from
    // where a sender would take it.
    EXPECT_THAT(Files(AnrReportsFolder), IsEmpty());
    const ErrorInfo report = Read(Files().at(0));
    EXPECT_TRUE(report.IsAnr && report.Message == "ANR" && report.Priority == 5);
}

}  // namespace
}  // namespace Tessane
