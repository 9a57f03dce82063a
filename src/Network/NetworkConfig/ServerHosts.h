#pragma once

#include <QLatin1StringView>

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
//! connections.
inline constexpr int LocalPlatformPort = 27800;
} // namespace ServerHosts
