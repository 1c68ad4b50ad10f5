/*
 * Packs a tester's report into a form and posts it. The screenshot does not travel in the Report:
 * TakeScreenshot saves it in the file storage under a fixed name, and SendBugReport picks it up
 * there. RemoveScreenshot must therefore come before a new picture is taken, or an older one could
 * go along when the new one fails. Saving and packing run through RunAside, and their results come
 * back in Late callbacks.
 */
#include "devtools/bugreport/BugReporter.h"

#include "engine/canvas/EncodePng.h"
#include "engine/canvas/Window.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/threading/RunAside.h"
#include "framework/errors/LogsReader.h"
#include "framework/net/Http.h"

namespace Velmora {

namespace {

constexpr char ScreenshotFile[] = "screenshot.png";
constexpr int LogFilesToSend = 2, UploadTimeoutSeconds = 60;

// An empty PNG, a failed save and an exception all end as false, so TakeScreenshot has just one
// kind of failure to handle.
bool SaveScreenshot(FileStorage& storage, const Sprite& picture) {
    try {
        const std::string png = EncodePng(picture->ToPixels());
        return !png.empty() && storage.SaveFile(ScreenshotFile, png);
    } catch (const std::exception&) {  // the report goes without it
        return false;
    }
}

// The log and the picture are both sent under the field name "files" and differ by their file
// names. The log part is there even if the picture is not.
std::vector<FormPart> FormOf(FileStorage& storage, BugReporter::Report report) {
    std::vector<FormPart> form{{"reporter", report.Reporter},
                               {"title", report.Title},
                               {"description", report.Description},
                               {"files", ZipLog(std::move(report.Logs)), ZippedLogName}};
    try {
        if (auto png = storage.FileExists(ScreenshotFile) ? storage.LoadFile(ScreenshotFile) : std::nullopt)
            form.push_back({"files", std::move(*png), ScreenshotFile});
    } catch (const std::exception&) {  // the report goes without it
    }
    return form;
}

}  // namespace

std::string BugReporter::CollectLogs() const {
    const LogIo& logReader = Services::Core()->LogReader;
    const std::vector<std::string> paths = logReader.GetLogFilePaths();
    std::string logs;
    // The minimum keeps the start inside the list: with five paths reading starts at index 3, with
    // one at index 0, and with none the loop does not run. A log that cannot be read still leaves
    // its heading, followed by no text.
    for (auto path = paths.end() - std::min<std::size_t>(paths.size(), LogFilesToSend); path != paths.end(); ++path)
        logs += "----------------------- NEXT LOG -----------------------\n" + logReader.Read(*path).value_or("");
    return logs;
}

void BugReporter::RemoveScreenshot() { Services::Core()->FileStorage.RemoveFile(ScreenshotFile); }

void BugReporter::TakeScreenshot(Callback<Sprite> onTaken) {
    FileStorage& storage = Services::Core()->FileStorage;
    if (!storage.GetAbsolutePath({ScreenshotFile})) {
        _logger.Error("cannot generate screenshot, null or empty path");
        // Here the callback runs before TakeScreenshot returns, unlike on the way through
        // RunAside.
        return onTaken(nullptr);
    }
    // The window is captured at once, before the work is handed over, so the picture shows the
    // moment of the call however long encoding takes.
    const Sprite picture = MakeSprite(Window::Current().Capture());
    RunAside(
        "save screenshot", [&storage, picture] { return SaveScreenshot(storage, picture); },
        Late([this, picture, onTaken](bool isSaved) {
            isSaved ? _logger.Info("screenshot created") : _logger.Warning("screenshot not created created");
            onTaken(isSaved ? picture : nullptr);
        }));
}

void BugReporter::SendBugReport(const std::string& url, Report report, Callback<bool> onFinish) {
    // The caller learns only whether the report arrived. The reason for a failure goes to the log.
    const Callback<HttpAnswer> onAnswer = Late([this, onFinish](const HttpAnswer& answer) {
        answer.IsOk() ? _logger.Info("Bug report sent") : _logger.Error(answer.Error);
        onFinish(answer.IsOk());
    });
    // The work owns the report, and is mutable so that it can move the long log text on to FormOf
    // instead of copying it.
    RunAside(
        "pack bug report",
        [&storage = Services::Core()->FileStorage, report = std::move(report)]() mutable {
            return FormOf(storage, std::move(report));
        },
        Late([this, url, onAnswer](const std::vector<FormPart>& form) {
            _logger.Info("sending bug request: " + url);
            SendHttp({.Url = url, .Post = true, .Form = form, .TimeoutSeconds = UploadTimeoutSeconds}, onAnswer);
        }));
}

}  // namespace Velmora
