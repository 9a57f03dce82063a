#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Lobby/Leaderboard/LeaderboardSession.h"

//! The rankings of the season and of levels, over all games or of one.
class LeaderboardPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! All games first; entries with `name` and `icon`.
    Q_PROPERTY(QVariantList scopes READ scopes NOTIFY changed)
    Q_PROPERTY(int scope READ scope NOTIFY changed)
    Q_PROPERTY(bool showsLevel READ showsLevel NOTIFY changed)
    //! Entries with `user`, `name`, `username`, `position`, `value`, `move` and `isOwn`. Between two that are
    //! not neighbours there is one with `isGap`.
    Q_PROPERTY(QVariantList rows READ rows NOTIFY changed)
    //! The user's own row; without a place, `position` is 0, and without a board it is missing.
    Q_PROPERTY(QVariantMap own READ own NOTIFY changed)
    Q_PROPERTY(QString season READ season NOTIFY changed)
    Q_PROPERTY(bool isLoading READ isLoading NOTIFY changed)
    //! Why there is nothing to show; empty while there is.
    Q_PROPERTY(QString message READ message NOTIFY changed)

public:
    using SceneComponent::SceneComponent;

    Q_INVOKABLE void selectScope(int index);
    Q_INVOKABLE void showLevel(bool level);
    Q_INVOKABLE void reload();

    QVariantList scopes() const;
    int scope() const { return m_scope; }
    bool showsLevel() const { return m_showsLevel; }
    QVariantList rows() const;
    QVariantMap own() const;
    QString season() const;
    bool isLoading() const { return m_isLoading; }
    QString message() const;

signals:
    void changed();

protected:
    void onCreated() override;
    void onShown() override;

private:
    using Entry = Velk::Model::Leaderboard::LeaderboardEntry;

    QCoro::Task<> load();
    const Velk::Model::Leaderboard::LeaderboardBoard* board() const;
    QVariantMap row(const Entry& entry) const;

    std::unique_ptr<LeaderboardSession> m_session;
    int m_scope = 0;
    bool m_showsLevel = false, m_isLoading = false, m_hasFailed = false;
};
