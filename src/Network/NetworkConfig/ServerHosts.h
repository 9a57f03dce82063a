#pragma once

#include <QLatin1StringView>

#include <unistd.h>

//! Where the product's servers are. These are settings of the build: a release sets its own.
namespace ServerHosts {
inline constexpr QLatin1StringView OnlineWebApi("https://api.velk.example");
inline constexpr QLatin1StringView OnlineSocket("wss://socket.velk.example");
inline constexpr QLatin1StringView OnlineAssets("https://assets.velk.example");
inline constexpr QLatin1StringView StagingWebApi("https://api.staging.velk.example");
inline constexpr QLatin1StringView StagingSocket("wss://socket.staging.velk.example");
inline constexpr QLatin1StringView StagingAssets("https://assets.staging.velk.example");
inline constexpr QLatin1StringView Analytics("https://events.velk.example");

//! The local platform serves everything at one port, below those that the system gives to outgoing
//! connections. Each of the machine's users has one of their own; people's ids begin at 1000.
inline int LocalPlatformPort(uint user = getuid()) { return 27800 + int((user + 3000) % 4000); }
} // namespace ServerHosts
