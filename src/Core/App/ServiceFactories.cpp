#include "Core/App/ServiceFactories.h"

#include "Core/App/VelkLocalization.h"

ServiceFactories ServiceFactories::shipped() {
    ServiceFactories services;
    services.velkLocalization = [](VelkManager&) { return std::make_shared<VelkLocalization>(); };
    return services;
}
