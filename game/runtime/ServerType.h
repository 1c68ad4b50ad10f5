#pragma once

// The names under which the connection settings list the game's servers.
namespace Velmora::ServerType {

inline constexpr const char* PROD = "prod";
inline constexpr const char* DEV = "dev";
inline constexpr const char* TIME_SHIFT = "timeshift";

}  // namespace Velmora::ServerType
