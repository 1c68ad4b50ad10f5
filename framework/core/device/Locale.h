#pragma once
#include "engine/base/Namespaces.h"

#include <memory>
#include <optional>
#include <string>

namespace Tessane {

// Where the player is and what they speak, as far as it is known.
class ILocale {
public:
    virtual ~ILocale() = default;
    virtual std::optional<std::string> CountryCode() const = 0;   // "PL"
    virtual std::optional<std::string> LanguageCode() const = 0;  // "pl"
    virtual std::optional<std::string> TimeZoneName() const = 0;  // "(GMT+01:00) Local Time"

    std::string ToString() const;  // a line for each of the three
};

// The locale of the platform that this build counts as, read once from the environment. Codes that are not set there
// are empty; the time zone is named by its offset without daylight saving.
class AndroidLocale final : public ILocale {
public:
    AndroidLocale();

    std::optional<std::string> CountryCode() const override { return Country; }
    std::optional<std::string> LanguageCode() const override { return Language; }
    std::optional<std::string> TimeZoneName() const override { return Zone; }

    std::string Country, Language, Zone;
};

// Knows nothing in this build.
class IOSLocale final : public ILocale {
public:
    std::optional<std::string> CountryCode() const override { return std::nullopt; }
    std::optional<std::string> LanguageCode() const override { return std::nullopt; }
    std::optional<std::string> TimeZoneName() const override { return std::nullopt; }
};

class FakeLocale final : public ILocale {
public:
    std::optional<std::string> CountryCode() const override { return "PL"; }
    std::optional<std::string> LanguageCode() const override { return "pl"; }
    std::optional<std::string> TimeZoneName() const override { return "(GMT+01:00) Local Time"; }
};

// The device's own locale: what the platform's says, and the system's name for the time zone where that has none.
class DeviceLocale final : public ILocale {
public:
    explicit DeviceLocale(std::unique_ptr<ILocale> platform = std::make_unique<AndroidLocale>())
        : _platform(std::move(platform)) {}

    std::optional<std::string> CountryCode() const override { return _platform->CountryCode(); }
    std::optional<std::string> LanguageCode() const override { return _platform->LanguageCode(); }
    std::optional<std::string> TimeZoneName() const override;

private:
    std::unique_ptr<ILocale> _platform;
};

struct TimeZone {
    std::string Id, Name;
    std::string ToString() const { return "Time Zone: Id:" + Id + " Name:" + Name; }
};

}  // namespace Tessane
