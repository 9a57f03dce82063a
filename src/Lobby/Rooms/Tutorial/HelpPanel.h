#pragma once

#include "Core/Records/Game.h"
#include "UI/Panels/PanelBase.h"

#include <QVariantList>

//! The help pages of all games: a list that leads to each game's tutorial.
class HelpPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    //! For each its `name`, and `icon`, the server's path.
    Q_PROPERTY(QVariantList games READ games NOTIFY changed)

public:
    using PanelBase::PanelBase;

    Q_INVOKABLE void ShowTutorial(int index);
    //! To the settings, which lead here.
    void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }
    QVariantList games() const;

signals:
    void changed();

protected:
    void onShown() override;

private:
    QList<std::shared_ptr<Game>> m_games; //!< one record of each
};
