#pragma once

#include "UI/Panels/PanelBase.h"

#include <QVariantList>

//! The active game's tutorial, a short book whose pages the user turns. It lies over the panel that opened
//! it.
class TutorialPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString gameName READ gameName NOTIFY opened)
    Q_PROPERTY(QVariantMap page READ page NOTIFY pageChanged)
    Q_PROPERTY(int currentPage READ currentPage NOTIFY pageChanged)
    Q_PROPERTY(int pageCount READ pageCount NOTIFY pageChanged)
    Q_PROPERTY(QString tutorialPageCounter READ tutorialPageCounter NOTIFY pageChanged) //!< "1/4"

public:
    //! The tutorial of one game.
    struct TutorialData {
        int gameId = 0;
        //! Maps with `title`, `text`, and for TutorialDrawing `canvas` and `items`.
        QVariantList pages;
    };

    using PanelBase::PanelBase;

    Q_INVOKABLE void NextButtonClick() { turnTo(m_currentPage + 1); }
    Q_INVOKABLE void PrevButtonClick() { turnTo(m_currentPage - 1); }
    Q_INVOKABLE void FirstButtonClick() { turnTo(0); }
    Q_INVOKABLE void LastButtonClick() { turnTo(pageCount() - 1); }
    void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }

    const QString& gameName() const { return m_gameName; }
    QVariantMap page() const;
    int currentPage() const { return m_currentPage; }
    int pageCount() const;
    QString tutorialPageCounter() const;

    QList<TutorialData> tutorialData; //!< those that the app ships, unless set before the panel is shown

signals:
    void opened();
    void pageChanged();

protected:
    void onShown() override;

private:
    void turnTo(int page);
    void tell(const char* what) const;

    QString m_gameName;
    int m_selectedGameIndex = 0;
    int m_currentPage = 0;
};
