#include "client/shell/players/PictureQueue.h"

#include "engine/canvas/EncodePng.h"
#include "engine/scene/Time.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/threading/RunAside.h"
#include "framework/ui/settings/DeviceMemoryProfile.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr double MissingSeconds = 600;

// The picture is shown even if it cannot be kept.
void Save(const PictureQueue::Order& order, const Picture& picture) {
    try {
        FileStorage& storage = Services::Core()->FileStorage;
        if (!order.OlderFiles.empty()) {
            const std::string folder = std::filesystem::path(order.File).parent_path();
            const auto older = storage.GetAllFilesInDirectory(folder, false, order.OlderFiles);
            for (const std::string& file : older.value_or(FileStorage::Paths{})) storage.RemoveFile(file);
        }
        storage.SaveFile(order.File, EncodePng(picture.ToPixels()));
    } catch (const std::exception& error) {
        Services::Log().Warning(fmt::format("cannot save {}", order.File), {error.what()});
    }
}

}  // namespace

void PictureQueue::Get(Order order, Callback<Sprite> onPicture) {
    if (const Sprite picture = _cache.TryGet(order.Key)) return onPicture(picture);
    std::erase_if(_missing, [](const auto& entry) { return entry.second + MissingSeconds < Time::Real(); });
    if (_missing.contains(order.Key)) return onPicture(nullptr);

    auto request = std::ranges::find_if(_requests, [&](const Request& one) { return one.Order.Key == order.Key; });
    if (request == _requests.end()) request = _requests.insert(request, {std::move(order)});
    // Widgets ask again at each redraw, which ends their former question.
    std::erase_if(request->Waiting, [](const Callback<Sprite>& waiting) { return !waiting.IsLive(); });
    request->Waiting.push_back(std::move(onPicture));
    if (!_serving.IsRunning()) Run(_serving, Serve());
}

void PictureQueue::RemoveFiles(std::string folder, const std::string& jobName) {
    Services::Core()->BackgroundWorker.TryExecuteOnBackgroundThread(
        [storage = &Services::Core()->FileStorage, folder = std::move(folder)](Dispatcher&, ThreadRun&) {
            for (const std::string& file : storage->GetAllFilesInDirectory(folder).value_or(FileStorage::Paths{}))
                storage->RemoveFile(file);
        },
        jobName);
}

Routine PictureQueue::Serve() {
    while (!_requests.empty()) {
        const Request& next = _requests.front();
        if (std::ranges::any_of(next.Waiting, &Callback<Sprite>::IsLive)) co_await Fetch(next.Order);
        HandOut(std::exchange(_made, {}));
    }
}

Routine PictureQueue::Fetch(Order order) {
    co_await Until([this, key = order.Key] { return !_unsaved.contains(key); });  // then its file can be read
    if (!order.File.empty() && Services::Core()->FileStorage.FileExists(order.File)) {
        co_await Read(order);
        if (_made.Picture) co_return;
        Services::Core()->FileStorage.RemoveFile(order.File);
    }
    try {
        co_await order.Make(Late(_question, [this](const Made& made) { _made = made; }));
    } catch (...) {
        Services::Log().Exception(std::current_exception());
    }
    if (!_made.Picture || !_made.MayBeStored || order.File.empty()) co_return;
    order.Make = nullptr;  // the pool thread gets values only
    const auto save = [order, picture = _made.Picture] {
        Save(order, *picture);
        return order.Key;
    };
    _unsaved.insert(order.Key);
    RunAside(fmt::format("saving {} {}", _name, order.Key), save,
             Late([this](const std::string& key) { _unsaved.erase(key); }));
}

Routine PictureQueue::Read(Order order) {
    Services::Log().Info(fmt::format("{}: loading from file: {}", _name, order.Key));
    const auto read = [storage = &Services::Core()->FileStorage, file = order.File]() -> Sprite {
        try {
            return DecodePng(storage->LoadFile(file).value_or(""));
        } catch (const std::exception&) {
            return nullptr;  // without an answer the queue would stand still
        }
    };
    RunAside(fmt::format("loading {} {}", _name, order.Key), read,
             Late(_question, [this](const Sprite& picture) { _made.Picture = picture; }));
    co_await Until([this] { return !_question.IsRunning(); });
}

void PictureQueue::HandOut(const Made& made) {
    const Request request = std::move(_requests.front());
    _requests.pop_front();
    const bool isScarce = DeviceMemoryProfile::DeviceMemoryQuality() == DeviceGraphicsQuality::Quality50;
    if (made.Picture && made.MayBeStored && (_memory == Memory::Always || !isScarce))
        _cache.Add(request.Order.Key, made.Picture);
    if (made.IsMissing) _missing[request.Order.Key] = Time::Real();

    for (const Callback<Sprite>& onPicture : request.Waiting) {
        try {
            onPicture(made.Picture);
        } catch (...) {
            Services::Log().Exception(std::current_exception());
        }
    }
}

}  // namespace Velmora
