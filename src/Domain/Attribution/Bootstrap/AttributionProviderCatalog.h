#pragma once

#include "Domain/Attribution/VelkAttributionManager.h"

//! The adapters of this build.
struct AttributionProviderCatalog {
    //! One for each enabled provider that there is an adapter for; the log tells of the others.
    static VelkAttributionManager::Providers Create(const AttributionConfig& config,
                                                    std::shared_ptr<IAttributionLogger> logger = {});
    static QString DescribeAvailability();
};
