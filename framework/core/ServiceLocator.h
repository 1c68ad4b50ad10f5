#pragma once
#include "framework/core/ApplicationController.h"
#include "framework/core/DevTools.h"
#include "framework/core/Services.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/events/EventsHub.h"
#include "framework/core/log/LogIo.h"
#include "framework/core/log/Logger.h"
#include "framework/core/routines/CallDelayer.h"
#include "framework/core/threading/Dispatcher.h"
#include "framework/core/threading/ThreadPool.h"
#include "framework/core/threading/ThreadPoolMonitor.h"
#include "framework/core/time/Clocks.h"

namespace Tessane {

// Owns the core services, knows the custom ones, and runs the tickers. Reached as Services::Core().
// Its functions are for the main thread; each core service says for itself which threads may use it.
class ServiceLocator final : public Owner, public IMainThreadTicker {
public:
    // What it is given. All that it refers to must outlive the locator.
    struct Setup {
        const IUnixTimeProvider& UnixTimeProvider;
        const ITimestampGenerator& TimestampGenerator;
        const EngineConsoleLogViewer& LogViewer;
        Tessane::FileStorage& FileStorage;
        Tessane::ApplicationController& ApplicationController;
        bool MonitorThreads = false;  // keep each pool thread's status history
        std::string GameVersion;
    };

    // The new locator is that of Services until it ends. End it only after a Join that answered true.
    static std::unique_ptr<ServiceLocator> Create(Setup setup);
    ~ServiceLocator() override;

    // Quits, unless the application has, and waits 1.5 seconds at most for the pool's threads. False when one goes on.
    bool Join();

    // ---- Tickers, in the order they were added. Remove one before it ends.

    void AddTicker(IMainThreadTicker* ticker);
    void RemoveTicker(IMainThreadTicker* ticker);
    void Tick() override;  // one that is added meanwhile runs too; an exception reaches the caller

    // ---- Custom services: any Owner, kept by somebody else. One that is destroyed counts as absent.

    // Under its own type, or with AddService<ILocalization>(this) under any of its bases. The first one stays.
    template <class Key = void, class Service>
    void AddService(Service* service) {
        using KeyType = std::conditional_t<std::is_void_v<Key>, Service, Key>;
        KeyType* asKey = service;
        Add({typeid(KeyType), asKey, service});
    }
    template <class Key>  // for one that has nobody else to keep it: it lives as long as the locator
    void KeepService(std::unique_ptr<Key> service) {
        AddService(service.get());
        _keptServices.push_back(std::move(service));
    }
    template <class T>  // a missing one is an Error
    ServiceHandle<T> GetService() const {
        const ServiceHandle<T> service = TryGetService<T>();
        if (!service) LogMissing(typeid(T));
        return service;
    }
    template <class T>
    ServiceHandle<T> TryGetService() const {
        const CustomService* entry = Find(typeid(T));
        return entry ? ServiceHandle(static_cast<T*>(entry->AsKey), entry->Service) : ServiceHandle<T>();
    }
    template <class T>
    bool HasService() const {
        return Find(typeid(T)) != nullptr;
    }
    template <class T>
    void RemoveService() {
        if (Remove(typeid(T))) LogRemoved(typeid(T));
    }
    template <class T>  // removes whatever is kept under T, without a line in the log
    void RemoveService(const T* service) {
        if (!service) return Logger.Warning("trying to remove null service");
        Remove(typeid(T));
    }
    std::vector<Ref<Owner>> GetAllCustomServices() const;

    // ---- The core services, in the order of their making. They end in reverse.

    const IUnixTimeProvider& UnixTimeProvider;
    const ITimestampGenerator& TimestampGenerator;
    Tessane::FrameCountProvider FrameCountProvider;
    Tessane::DevTools DevTools;
    Tessane::ApplicationController& ApplicationController;
    Tessane::FileStorage& FileStorage;
    const std::string GameVersion;
    Tessane::Logger Logger;
    Tessane::Dispatcher Dispatcher;
    Tessane::ThreadPool ThreadPool;
    Tessane::ThreadPoolMonitor ThreadPoolMonitor;
    Tessane::BackgroundWorker BackgroundWorker;
    LogIo& LogReader;
    Tessane::LogFilesCleaner LogFilesCleaner;
    Tessane::EventsHub EventsHub;
    Tessane::DeviceInfo DeviceInfo;
    Tessane::CallDelayer CallDelayer;

private:
    struct CustomService {
        std::type_index Key;
        void* AsKey;
        Ref<Owner> Service;
    };

    explicit ServiceLocator(Setup setup);
    void Add(CustomService entry);
    const CustomService* Find(std::type_index key) const;
    bool Remove(std::type_index key);
    void LogMissing(std::type_index key) const;
    void LogRemoved(std::type_index key) const;

    std::vector<IMainThreadTicker*> _tickers;
    std::vector<CustomService> _customServices;
    std::vector<std::unique_ptr<Owner>> _keptServices;
};

}  // namespace Tessane
