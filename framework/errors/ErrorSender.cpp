/*
 * Delivers stored reports one at a time. A routine on the main thread wakes a background thread
 * after each pause; that reads one file and hands the result back to the main thread, which sends
 * it. _isBusy marks a turn in progress and is touched on the main thread only. The turn ends when
 * there is nothing to send, when the report is delivered and its file deleted, or when the sending
 * fails and the file stays.
 */
#include "framework/errors/ErrorSender.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/utils/Base64.h"
#include "framework/core/utils/JsonText.h"
#include "framework/errors/LogsReader.h"
#include "framework/net/Http.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

// An upload that hangs ends as a failure after this time.
constexpr int UploadTimeoutSeconds = 60;

// Works on its own copy. The text goes into the log, so it leaves out the logs in the report, and
// the user's token too.
std::string DescribeForLog(ErrorInfo info) {
    info.Logs = "<removed>";
    info.FullLogsCompressed.reset();
    std::string text;
    ErrorInfo::List([&](std::string_view name, auto member) {
        if (name != "UserToken")
            text += fmt::format("{}\n  \"{}\": {}", text.empty() ? "{" : ",", name, Json::ToText(info.*member));
    });
    return text + "\n}";
}

std::vector<FormPart> FormOf(const ErrorInfo& info) {
    std::vector<FormPart> form{{"player_id", info.UserId},
                               {"crc", info.Crc},
                               {"timestamp", info.Timestamp},
                               {"message", info.Message},
                               {"severity", std::to_string(info.Priority)},
                               {"platform", info.Platform},
                               {"device_type", info.DeviceType},
                               {"game_version", info.GameVersion},
                               {"token", info.UserToken},
                               {"logs", info.Logs.value_or("")}};
    // The report holds the zip as Base64 because JSON is text; the form carries the bytes
    // themselves.
    if (info.FullLogsCompressed) form.push_back({"files", Base64::Decode(*info.FullLogsCompressed), ZippedLogName});
    return form;
}

// A failure is either an answer with an HTTP error or a network error. Only the first has a status
// and a server message.
std::string DescribeFailure(const HttpAnswer& answer) {
    const bool isHttp = answer.IsHttpError();
    return fmt::format(
        "http error: {}\nnetwork error: {}\nresponse: {}\nstatus code: {}\nserver message: {}\nexception: {}",
        isHttp ? "True" : "False", isHttp ? "False" : "True", answer.Body, isHttp ? std::to_string(answer.Status) : "",
        isHttp ? answer.Error : "", answer.Error);
}

}  // namespace

ErrorSender::ErrorSender(FileStorage& fileStorage, int pauseSeconds, ErrorLoggerSendDelegate send)
    : _fileStorage(fileStorage), _send(std::move(send)) {
    // One action for the whole run, because the log tells of each that begins.
    const Callback<std::optional<Stored>> onRead = Late([this](std::optional<Stored> report) {
        // Without a report the turn is over at once.
        _isBusy = report.has_value();
        if (report) Send(std::move(*report));
    });
    // The thread gets the storage, a logger and the callback, and does not use the sender's
    // members itself.
    _reading = Services::Core()->BackgroundWorker.TryExecuteOnBackgroundThread(
        [&fileStorage, logger = _logger, onRead](Dispatcher& dispatcher, ThreadRun& run) {
            // The capture runs ReadOldest here, on the background thread, before the main thread
            // is asked; only the finished report crosses over.
            while (run.Wait("waiting for the next turn"))
                dispatcher.TryExecuteOnMainThreadAsync(
                    [onRead, report = ReadOldest(fileStorage, logger)]() mutable { onRead(std::move(report)); });
        },
        "Error Sender");
    // Without the thread there is nothing to wake, so the routine does not start. The lower limit
    // keeps a pause of 0 from sending without rest.
    if (_reading) Run(SendForever(std::max(pauseSeconds, 1)));
}

ErrorSender::~ErrorSender() {
    if (_reading) _reading->Shutdown();
}

Routine ErrorSender::SendForever(int pauseSeconds) {
    for (;;) {
        // The pause counts from the end of a turn: with 2 seconds and an upload of 5, turns begin
        // about 7 seconds apart.
        co_await RealSeconds(pauseSeconds);
        _isBusy = true;
        _reading->Resume("next turn");
        // Each way out of a turn must clear the flag, or no further report goes out.
        co_await Until([this] { return !_isBusy; });
    }
}

std::optional<ErrorSender::Stored> ErrorSender::ReadOldest(FileStorage& fileStorage, const ILogger& logger) {
    std::string path, text;
    try {
        const auto paths = fileStorage.GetAllFilesInDirectory(ErrorReportsFolder);
        if (!paths || paths->empty()) return std::nullopt;
        path = paths->front();
        if (const auto stream = fileStorage.OpenStream(path, FileMode::Open, FileAccess::Read))
            text = stream->ReadBytes().value_or("");
    } catch (const std::exception& error) {
        logger.Info(fmt::format("Cannot load file in ErrorSender, possible lock, trying in next time. Message: {}",
                                error.what()));
        // The file stays for the next turn, unlike one whose content is of no use.
        return std::nullopt;
    }

    try {
        auto info = Converter::Trim(text).empty() ? std::nullopt : Json::FromText<std::optional<ErrorInfo>>(text);
        // Prepare in ErrorLogger fills in the time, so without one this is no report.
        if (info && !info->Timestamp.empty()) return Stored{path, std::move(*info)};
        logger.Warning("cannot deserialize error file, removing it");
    } catch (const std::exception&) {  // no JSON: nothing to learn from
    }
    // It has to go, or it could be picked again at each turn and hold up the others.
    fileStorage.RemoveFile(path);
    return std::nullopt;
}

void ErrorSender::Send(Stored report) {
    if (!SendErrors) {
        _logger.Info(fmt::format("[ERROR LOGGER] skipping error send, file: {}\n{}", report.Path,
                                 DescribeForLog(std::move(report.Info))));
        // Only Info has been moved from; the path is still whole.
        return Finish(report.Path);
    }
    // The delegate must call back on failure too, because the turn lasts until then. The path is
    // copied, as the report is gone by that time.
    _send(std::move(report.Info), Late([this, path = report.Path](bool hasArrived) {
              _logger.Info(hasArrived ? "error info sent with custom delegate" : "error while sending error info\n");
              if (hasArrived) return Finish(path);
              _isBusy = false;
          }));
}

void ErrorSender::Finish(const std::string& path) {
    // Deleted before the turn ends, so the next one cannot send it again.
    _fileStorage.RemoveFile(path);
    _isBusy = false;
}

// Leaves the file and _isBusy alone: the outcome goes to onFinish, and Send's callback does the
// rest when a delegate passes it on.
void ErrorSender::RestClientSend(const std::string& url, const ErrorInfo& info, Callback<bool> onFinish) {
    _logger.Info(fmt::format("sending to: {}\ncrc: {}\nerror: {}", url, info.Crc, info.Message));
    SendHttp({.Url = url, .Post = true, .Form = FormOf(info), .TimeoutSeconds = UploadTimeoutSeconds},
             Late([this, crc = info.Crc, message = info.Message, onFinish](const HttpAnswer& answer) {
                 if (!answer.IsOk())
                     _logger.Info(fmt::format("error while sending error info\ncrc: {}\nmessage: {}\n{}", crc, message,
                                              DescribeFailure(answer)));
                 onFinish(answer.IsOk());
             }));
}

}  // namespace Tessane
