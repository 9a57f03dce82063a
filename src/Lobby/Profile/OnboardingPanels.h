#pragma once

#include "ProfilePicturesListView.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Panels/PanelBase.h"

//! The first name and picture of a brand-new account. The picture also tells man or woman.
class UserProfileFirstUpdatePanel : public PanelBase, public AwaitedPanel {
    Q_OBJECT
    QML_ELEMENT
    //! The pictures to choose from, by the server's paths; men and women in turn.
    Q_PROPERTY(QStringList pictures MEMBER pictures NOTIFY changed)
    //! For each of them, somebody who wears it.
    Q_PROPERTY(QVariantList faces READ faces NOTIFY changed)
    //! Who the user is with the choice so far.
    Q_PROPERTY(std::shared_ptr<User> preview READ preview NOTIFY changed)
    Q_PROPERTY(QString name MEMBER name NOTIFY changed)
    Q_PROPERTY(int chosen MEMBER chosen NOTIFY changed)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed)

public:
    using PanelBase::PanelBase;
    Q_INVOKABLE void AvatarButtonSelect(int selectionIndex);
    Q_INVOKABLE void SetButtonClick();
    Q_INVOKABLE void CloseButtonClick();
    //! For who has an account already. The start begins anew with it.
    Q_INVOKABLE void SignInButtonClick() { neighbours::show(PanelType::PanelGetOtpCode12); }
    void BackButtonClick() override { CloseButtonClick(); }
    bool AllowHardwareBack() const override { return true; }
    void SetButtonClickSetCallback(std::function<void()> callback) {
        ButtonClickCallback = std::move(callback);
    }
    void setDoneCallback(std::function<void()> callback) override {
        ButtonClickCallback = std::move(callback);
    }
    QVariantList faces() const;
    std::shared_ptr<User> preview() const;

    std::function<void()> ButtonClickCallback;
    QStringList pictures;
    QString name;
    int chosen = -1;

signals:
    void changed();

protected:
    void onShown() override { emit changed(); }

private:
    QCoro::Task<> save();
    bool m_busy = false;
};

//! The name by which others find the user: Latin letters and digits.
class UserProfileUpdateUsernamePanel : public PanelBase, public AwaitedPanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString username READ username WRITE UsernameInputFieldChanged NOTIFY changed)
    //! What is wrong with the name, once the server has refused it.
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed)

public:
    using PanelBase::PanelBase;
    //! Keeps the characters that a name may have.
    void UsernameInputFieldChanged(const QString& value);
    QString username() const { return m_username; }
    Q_INVOKABLE void SetButtonClick();
    Q_INVOKABLE void CancelButtonClick();
    void BackButtonClick() override { CancelButtonClick(); }
    bool AllowHardwareBack() const override { return true; }
    void setDoneCallback(std::function<void()> callback) override {
        setButtonClickCallback = std::move(callback);
    }

    std::function<void()> setButtonClickCallback;

signals:
    void changed();

protected:
    void onShown() override;

private:
    QCoro::Task<> save();
    QString m_username, m_error;
    bool m_busy = false;
};

//! The frame of the picture gallery: it closes when a picture has been put on.
class UserProfilePicChoicePanel : public PanelBase, public AwaitedPanel {
    Q_OBJECT
    QML_ELEMENT
    //! The gallery on the same object.
    Q_PROPERTY(ProfilePicturesListView* gallery READ gallery CONSTANT)

public:
    using PanelBase::PanelBase;
    Q_INVOKABLE void CloseButtonClick();
    void BackButtonClick() override { CloseButtonClick(); }
    bool AllowHardwareBack() const override { return true; }
    void setDoneCallback(std::function<void()> callback) override {
        avatarButtonSelectClickCallback = std::move(callback);
    }

    ProfilePicturesListView* gallery() const;

    std::function<void()> avatarButtonSelectClickCallback;

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    void HandleEquipped();
    ProfilePicturesController* controller = nullptr;
};
