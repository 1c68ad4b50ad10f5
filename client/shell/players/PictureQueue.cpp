#include "client/shell/players/PictureQueue.h"

#include "engine/canvas/EncodePng.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/threading/RunAside.h"
#include "framework/ui/settings/DeviceMemoryProfile.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

// The picture is shown even if it cannot be kept.
void Save(const PictureQueue::Order& order, const Picture& picture) {
    FileStorage& storage = Services::Core()->FileStorage;
    if (!order.OlderFiles.empty()) {
        const std::string folder = std::filesystem::path(order.File).parent_path();
        const auto older = storage.GetAllFilesInDirectory(folder, false, order.OlderFiles);
        for (const std::string& file : older.value_or(FileStorage::Paths{})) storage.RemoveFile(file);
    }
    try {
        storage.SaveFile(order.File, EncodePng(picture.ToPixels()));
    } catch (const std::exception& error) {
        Services::Log().Warning(fmt::format("cannot save {}", order.File), {error.what()});
    }
}

// As when the maker's routine has ended with an exception.
Routine FailWhenDropped(std::weak_ptr<const void> heldByMaker, Callback<PictureQueue::Made> answer) {
    co_await Until([&] { return heldByMaker.expired() || !answer.IsLive(); });
    answer({});
}

}  // namespace

void PictureQueue::Get(Order order, Callback<Sprite> onPicture) {
    if (const Sprite picture = _cache.TryGet(order.Key)) return onPicture(picture);

    auto request = std::ranges::find_if(_requests, [&](const Request& one) { return one.Order.Key == order.Key; });
    if (request == _requests.end()) request = _requests.insert(request, {std::move(order)});
    // Widgets ask again at each redraw, which ends their former question.
    std::erase_if(request->Waiting, [](const Callback<Sprite>& waiting) { return !waiting.IsLive(); });
    request->Waiting.push_back(std::move(onPicture));
    Serve();
}

void PictureQueue::RemoveFiles(std::string folder, const std::string& jobName) {
    Services::Core()->BackgroundWorker.TryExecuteOnBackgroundThread(
        [storage = &Services::Core()->FileStorage, folder = std::move(folder)](Dispatcher&, ThreadRun&) {
            for (const std::string& file : storage->GetAllFilesInDirectory(folder).value_or(FileStorage::Paths{}))
                storage->RemoveFile(file);
        },
        jobName);
}

void PictureQueue::Serve() {
    if (_isLoading) return;
    while (!_requests.empty() && std::ranges::none_of(_requests.front().Waiting, &Callback<Sprite>::IsLive))
        _requests.pop_front();
    if (_requests.empty()) return;
    _isLoading = true;
    const Order& order = _requests.front().Order;
    if (!order.File.empty() && Services::Core()->FileStorage.FileExists(order.File))
        Read(order);
    else
        Make(order);
}

void PictureQueue::Read(const Order& order) {
    Services::Log().Info(fmt::format("{}: loading from file: {}", _name, order.Key));
    const auto read = [storage = &Services::Core()->FileStorage, file = order.File]() -> Sprite {
        try {
            return DecodePng(storage->LoadFile(file).value_or(""));
        } catch (const std::exception&) {
            return nullptr;  // without an answer the queue would stand still
        }
    };
    RunAside(fmt::format("loading {} {}", _name, order.Key), read, Late([this, order](const Sprite& picture) {
                 if (picture) return Finish({picture});
                 Services::Core()->FileStorage.RemoveFile(order.File);
                 Make(order);
             }));
}

// By value: a maker that answers at once ends the request while it runs.
void PictureQueue::Make(Order order) {
    const auto answer = std::make_shared<const Callback<Made>>(Late(_making, [this, order](const Made& made) {
        _making.Stop();
        if (made.Picture && made.MayBeStored && !order.File.empty()) Save(order, *made.Picture);
        Finish(made);
    }));
    Run(FailWhenDropped(answer, *answer));
    try {
        order.Make(Late([answer](const Made& made) { (*answer)(made); }));
    } catch (...) {
        Services::Log().Exception(std::current_exception());
        (*answer)({});
    }
}

void PictureQueue::Finish(const Made& made) {
    const Request request = std::move(_requests.front());
    _requests.pop_front();
    const bool isScarce = DeviceMemoryProfile::DeviceMemoryQuality() == DeviceGraphicsQuality::Quality50;
    if (made.Picture && made.MayBeStored && (_memory == Memory::Always || !isScarce))
        _cache.Add(request.Order.Key, made.Picture);

    for (const Callback<Sprite>& onPicture : request.Waiting) {
        try {
            onPicture(made.Picture);
        } catch (...) {
            Services::Log().Exception(std::current_exception());
        }
    }
    _isLoading = false;
    Serve();
}

}  // namespace Velmora
