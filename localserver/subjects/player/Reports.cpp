// The clients' error reports and the testers' bug reports. Each becomes a numbered folder.
#include "engine/base/Files.h"
#include "localserver/wire/Form.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>

namespace Server {

namespace {

namespace fs = std::filesystem;

struct Reports {
    int Refusal = 0;  // the status that all of them get
};

fs::path NextFreeFolderIn(const fs::path& parent) {
    for (int number = 1;; ++number)
        if (fs::path folder = parent / fmt::format("{:04}", number); !fs::exists(folder)) return folder;
}

std::string_view ExtensionOf(std::string_view content) {
    return content.starts_with("\x89PNG") ? "png" : content.starts_with("PK") ? "zip" : "bin";
}

// Nothing that the sender wrote becomes part of a path.
HttpResponse Keep(const HttpCall& call, std::string_view kind) {
    const World& world = call.World;
    if (const int status = world.State<Reports>().Refusal) return {status, "reports are refused\n"};
    const std::vector<FormPart> form = ReadForm(call.Request.Body);
    if (form.empty()) return {400, "this is no form\n"};
    if (world.OwnFolder.empty()) return {};

    const fs::path folder = NextFreeFolderIn(world.OwnFolder / "reports" / kind);
    const auto save = [&](const std::string& name, std::string_view content) {
        Engine::SaveFileSafely(folder / name, content, Engine::ScratchFolderIn(world.OwnFolder));
    };
    Document fields, files;
    for (const FormPart& part : form) {
        if (!part.FileName.empty()) {
            const std::string name = fmt::format("{}.{}", files.size() + 1, ExtensionOf(part.Data));
            save(name, part.Data);
            files[name] = part.FileName;
        } else if (part.Name == "token") {  // a secret: only whose it is goes to the disk
            const Player* const sender = call.World.SenderOf({{"token", part.Data}});
            fields["token_of"] = sender ? sender->Id() : 0;
        } else {
            fields[part.Name] = part.Data;
        }
    }
    fields["files"] = files;
    save("report.json", serialize(fields));
    return {};
}

bool SetRefusal(World& world, std::string_view argument, std::int64_t) {
    const std::int64_t status = ParseNumber(argument).value_or(-1);
    if (status != 0 && (status < 400 || status > 599)) return false;
    world.State<Reports>().Refusal = static_cast<int>(status);
    return true;
}

const Registered registered{
    {.Controls = {{"reports <400 to 599>|0", SetRefusal}},
     .Paths = {{"POST", "/unity/logerror/", [](const HttpCall& call) { return Keep(call, "errors"); }},
               {"POST", "/unity/createjira/", [](const HttpCall& call) { return Keep(call, "bugs"); }}}}};

}  // namespace

}  // namespace Server
