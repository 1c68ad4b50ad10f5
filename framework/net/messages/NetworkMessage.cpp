/*
 * Builds a request as an ordered list of names with values already in JSON form, and joins them
 * into one object on sending. The constructor takes a new id and adds the first two parameters
 * through the same path as callers do.
 */
#include "framework/net/messages/NetworkMessage.h"

#include "framework/core/Services.h"
#include "framework/core/device/DeviceInfo.h"

#include <algorithm>
#include <atomic>
#include <fmt/format.h>

namespace Tessane {

namespace {

constexpr std::string_view TaskName = "task";
constexpr std::size_t UsualParameterCount = 12;

// Belongs to the process, not to a service: no id comes twice, whichever thread or connection asks.
std::atomic<int> lastRequestId = 0;

std::string PlatformName() {
    std::string name(NameOf(DeviceInfo::Platform));
    for (char& letter : name) letter = static_cast<char>(std::tolower(letter));
    return name;
}

}  // namespace

NetworkMessage::NetworkMessage(std::string name, std::string_view group)
    : _id(++lastRequestId), _name(std::move(name)), _group(group) {
    _data.reserve(UsualParameterCount);
    Add("req_id", _id);
    Add("platform", PlatformName());
}

void NetworkMessage::AddJson(std::string_view name, std::string json) {
    if (name.empty()) return Services::Log().Warning("empty param addition in " + _name);
    // An empty optional arrives here as "null"; a value added earlier under that name stays.
    if (json == "null") return Services::Log().Warning(fmt::format("empty param {} addition in {}", name, _name));

    if (const auto known = std::ranges::find(_data, name, &Parameter::Name); known != _data.end())
        known->Json = std::move(json);
    else
        _data.push_back({std::string(name), std::move(json)});
}

std::string NetworkMessage::ToJson() const {
    // Group "logged" and name "player/collectgift" give "logged/player/collectgift"; without a
    // group the bare name avoids a leading slash.
    const std::string task = Json::ToText(_group.empty() ? _name : GetFullMessageName());
    std::string json = "{";
    const auto write = [&](std::string_view name, std::string_view value) {
        Json::WriteName(json, name);
        json += value;
    };
    // A parameter that a caller named "task" keeps its place but not its value, so the key is
    // written once.
    for (const auto& [name, value] : _data) write(name, name == TaskName ? task : value);
    if (std::ranges::find(_data, TaskName, &Parameter::Name) == _data.end()) write(TaskName, task);
    return std::move(json) + '}';
}

}  // namespace Tessane
