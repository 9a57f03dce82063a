#pragma once

#include "Core/Records/User.h"
#include "ProfilePicturesController.h"

//! The gallery's page: its tiles, the one that was touched last as a preview, and the button that takes or
//! buys that one. It only reads the controller beside it, and calls it.
class ProfilePicturesListView : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ProfilePicturesController* controller MEMBER controller NOTIFY changed)
    //! For each picture: id, name, user (who wears it), owned, equipped, price, unit.
    Q_PROPERTY(QVariantList tiles MEMBER m_tiles NOTIFY changed)
    Q_PROPERTY(int selectedId MEMBER m_selected NOTIFY changed)
    //! Somebody with the touched picture; without one, with the user's own.
    Q_PROPERTY(std::shared_ptr<User> preview MEMBER m_preview NOTIFY previewed)
    Q_PROPERTY(QString userName MEMBER m_userName NOTIFY changed)
    //! "6/12": those that the user owns, of all.
    Q_PROPERTY(QString countText MEMBER m_count NOTIFY changed)
    Q_PROPERTY(bool canConfirm READ canConfirm NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void select(int id);
    Q_INVOKABLE void confirm();
    bool canConfirm() const { return m_selected && !_isProcessing; }

    ProfilePicturesController* controller = nullptr;

signals:
    void changed();
    void previewed();

protected:
    void onShown() override;
    void onHidden() override;

private:
    QString CurrentAvatar() const;
    void rebuild();
    void resetSelection();
    void show(const QString& avatar);
    void take(int id);
    QCoro::Task<> process(int id);

    QVariantList m_tiles;
    int m_selected = 0;
    std::shared_ptr<User> m_preview;
    QString m_userName, m_count;
    bool _isProcessing = false;
};
