#pragma once

#include "Core/Records/Support.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Pages/Neighbours.h"

//! Takes the report of a problem in three steps: the game, the kind of problem, and the words. It also works
//! over a game that is being played.
class ReportBugPanel : public host::SceneComponent, public ReportBugHooks {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)
    //! 0 the game, 1 the kind, 2 the words.
    Q_PROPERTY(int step MEMBER m_step NOTIFY changed)
    //! For each game: id, name, icon (the server's path), picture (of the app's own).
    Q_PROPERTY(QVariantList games MEMBER m_games NOTIFY gamesChanged)
    //! For each kind of problem of the chosen game: id, text.
    Q_PROPERTY(QVariantList categories MEMBER m_categories NOTIFY changed)
    //! Of the chosen game, for a Picture.
    Q_PROPERTY(QString gameIcon MEMBER m_gameIcon NOTIFY changed)
    Q_PROPERTY(QString category MEMBER m_category NOTIFY changed)
    Q_PROPERTY(QString descriptionInputField MEMBER descriptionInputField NOTIFY changed)
    Q_PROPERTY(QString contactInputField MEMBER contactInputField NOTIFY changed)
    Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)
    //! What lies over the sheet. The steps show none of them: they tell the outcome by a notification.
    Q_PROPERTY(PopUp popUp MEMBER m_popUp NOTIFY changed)

public:
    enum PopUp { NoPopUp, SuccessPopUp, FailPopUp };
    Q_ENUM(PopUp)

    using SceneComponent::SceneComponent;
    static ReportBugPanel* Instance();

    void ShowPanel() override;
    Q_INVOKABLE void HidePanel() { setOpen(false); }
    void setOpen(bool isOpen);
    //! Any button of a popup but the one that tries again.
    Q_INVOKABLE void closePopUp();
    Q_INVOKABLE void retry();
    Q_INVOKABLE void ReportBugCategoryButtonClick(int gameId);
    Q_INVOKABLE void ReportBugCategoryDescriptionButtonClick(int categoryId);
    //! To the step before; out of the first one.
    Q_INVOKABLE void previous();
    Q_INVOKABLE void CenterPanel03DescriptionSendButtonClick();

signals:
    void changed();
    void gamesChanged();

protected:
    void onCreated() override;

private:
    void CreateReportBugCategoryButton();
    QCoro::Task<> send();
    static void SendReportBugToGoftino(const ReportBug& report);

    int m_categoryId = 0;
    int m_openings = 0;
    bool m_isOpen = false, m_isSending = false;
    int m_step = 0;
    PopUp m_popUp = NoPopUp;
    QVariantList m_games, m_categories;
    QString m_gameIcon, m_category, descriptionInputField, contactInputField;
};
