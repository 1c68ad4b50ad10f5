#include "framework/core/ServiceLocator.h"

#include "engine/base/Names.h"

namespace Tessane {

std::unique_ptr<ServiceLocator> ServiceLocator::Create(Setup setup) {
    std::unique_ptr<ServiceLocator> locator(new ServiceLocator(std::move(setup)));
    Services::SetServiceLocator(locator.get());
    return locator;
}

ServiceLocator::ServiceLocator(Setup setup)
    : UnixTimeProvider(setup.UnixTimeProvider),
      TimestampGenerator(setup.TimestampGenerator),
      ApplicationController(setup.ApplicationController),
      FileStorage(setup.FileStorage),
      GameVersion(std::move(setup.GameVersion)),
      Logger(UnixTimeProvider, TimestampGenerator, FrameCountProvider, FileStorage, setup.LogViewer),
      Dispatcher(ApplicationController.QuitEvent),
      ThreadPool(Logger, TimestampGenerator, setup.MonitorThreads),
      ThreadPoolMonitor(Logger, ApplicationController, ThreadPool),
      BackgroundWorker(ThreadPool, Dispatcher, Logger),
      LogReader(Logger.Initialize(BackgroundWorker)),
      LogFilesCleaner(LogReader),
      EventsHub(Logger, Dispatcher),
      DeviceInfo(Logger, DevTools.Enabled),
      CallDelayer(Dispatcher, Logger),
      _tickers{&Dispatcher, &ThreadPool, &FrameCountProvider} {
    Listen(ApplicationController.QuitEvent, [this] { ThreadPool.Shutdown(); });
    EventsHub.LoggingEnabled = DevTools.Enabled;
    Logger.Info("Tessane Core Service Locator created");
}

ServiceLocator::~ServiceLocator() { Services::SetServiceLocator(nullptr); }

bool ServiceLocator::Join() {
    ApplicationController.NotifyApplicationQuitting();
    return ThreadPool.Join(std::chrono::milliseconds(1500));
}

void ServiceLocator::AddTicker(IMainThreadTicker* ticker) {
    if (ticker) _tickers.push_back(ticker);
}

void ServiceLocator::RemoveTicker(IMainThreadTicker* ticker) {
    if (const auto first = std::ranges::find(_tickers, ticker); first != _tickers.end()) _tickers.erase(first);
}

void ServiceLocator::Tick() {
    for (std::size_t i = 0; i < _tickers.size(); ++i) _tickers[i]->Tick();  // by index: tickers change the list
}

void ServiceLocator::Add(CustomService entry) {
    if (!entry.Service) return Logger.Warning("not adding null service");
    const std::type_index type = typeid(*entry.Service.Get());
    const std::string name = FullNameOf(type) + (type == entry.Key ? "" : " as " + FullNameOf(entry.Key));
    if (Find(entry.Key)) return Logger.Error("service already added, skipping: " + name);
    std::erase_if(_customServices, [](const CustomService& other) { return !other.Service; });
    _customServices.push_back(std::move(entry));
    Logger.Info("added custom service: " + name);
}

const ServiceLocator::CustomService* ServiceLocator::Find(std::type_index key) const {
    const auto found = std::ranges::find(_customServices, key, &CustomService::Key);
    return found != _customServices.end() && found->Service ? &*found : nullptr;
}

bool ServiceLocator::Remove(std::type_index key) {
    const bool isPresent = Find(key) != nullptr;
    std::erase_if(_customServices, [&](const CustomService& entry) { return entry.Key == key; });
    if (!isPresent) Logger.Warning("custom service not found: " + FullNameOf(key));
    return isPresent;
}

void ServiceLocator::LogMissing(std::type_index key) const { Logger.Error("cannot find service: " + FullNameOf(key)); }
void ServiceLocator::LogRemoved(std::type_index key) const {
    Logger.Info("custom service removed: " + FullNameOf(key));
}

std::vector<Ref<Owner>> ServiceLocator::GetAllCustomServices() const {
    std::vector<Ref<Owner>> services;
    for (const CustomService& entry : _customServices)
        if (entry.Service) services.push_back(entry.Service);
    return services;
}

}  // namespace Tessane
