#pragma once

#include "Lobby/Invites/SocialMediaRewardController.h"

//! The list of channels as its page shows it. Flies the rewards and tells of errors.
class SocialMediaRewardListView : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(SocialMediaRewardController* controller MEMBER controller)
    //! Entries with `id`, `name`, `icon`, `isBuiltIn`, `mainUnit`, `reward`, `claimed` and `date`.
    Q_PROPERTY(QVariantList rows READ rows NOTIFY rowsChanged)
    //! Ids of the rows whose button works.
    Q_PROPERTY(QList<int> followable MEMBER m_followable NOTIFY followableChanged)
    //! Why there are no rows; empty while there are some, or while they load.
    Q_PROPERTY(QString emptyText READ emptyText NOTIFY rowsChanged)

public:
    using SceneComponent::SceneComponent;

    //! A tap on a row's button.
    Q_INVOKABLE void follow(int id);
    //! Where a row's reward flies from; the view tells it when it makes the row.
    Q_INVOKABLE void place(int id, QQuickItem* icon) { m_icons[id] = icon; }

    const QVariantList& rows() const { return m_rows; }
    QString emptyText() const;
    //! "yyyy/MM/dd HH:mm" in the Persian calendar and local time; empty for an unreadable text.
    static QString FormatDate(const QString& isoUtc);

signals:
    void rowsChanged();
    void followableChanged();

protected:
    void onCreated() override;
    void onShown() override { rebuild(); }

private:
    void rebuild();
    void RefreshInteractable();
    void PlayRewardFx(const SocialMediaRewardController::Item& claimed, rewards::RewardClaim* claim);
    void HandleError(int code, const QString& message);

    SocialMediaRewardController* controller = nullptr;
    QVariantList m_rows;
    QList<int> m_followable;
    QHash<int, QPointer<QQuickItem>> m_icons;
};
