#pragma once

#include "UI/Panels/PanelType.h"

#include <memory>

//! Settings that ship with the app as a whole. Nothing goes by them yet.
struct ApplicationSetting {
    int CurrentLanguage = 0; //!< an index of VelkLocalization
    PanelType ActivePanel = PanelType::PanelFirstLoading10;
    bool isOnlineBuild = true;

    //! The one instance, a settings asset.
    static std::shared_ptr<ApplicationSetting> Shipped();
};
