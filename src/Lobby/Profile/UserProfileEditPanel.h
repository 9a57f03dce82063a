#pragma once

#include "Core/Records/Text.h"
#include "Core/Records/User.h"
#include "UI/DatePicker/PersianDatePicker.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

//! The signed-in user's own profile as a form. Name, text and birth date are saved together; man or woman,
//! picture and addresses each on their own.
class UserProfileEditPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(std::shared_ptr<User> user MEMBER currentUser NOTIFY filled)
    Q_PROPERTY(QString username READ username NOTIFY filled)
    Q_PROPERTY(QString phone READ phone NOTIFY filled)
    Q_PROPERTY(QString email READ email NOTIFY filled)
    Q_PROPERTY(QString name MEMBER name NOTIFY edited)
    Q_PROPERTY(QString bio MEMBER bio NOTIFY edited)
    //! 1 man, 2 woman, 0 not told.
    Q_PROPERTY(int gender MEMBER gender NOTIFY filled)
    Q_PROPERTY(PersianDatePicker* datePicker MEMBER persianDatePicker)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY filled)

public:
    using PanelBase::PanelBase;
    static constexpr int MaxName = records::LongestName, MaxBio = records::LongestBio;

    Q_INVOKABLE void refill() { SetData(true); }
    //! Takes over the signed-in user. What has been typed since the last time stays, unless `anew`.
    void SetData(bool anew = false);

    void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }
    Q_INVOKABLE void EditProfileImageButtonClick();
    Q_INVOKABLE void UsernameButtonClick();
    Q_INVOKABLE void EditProfilePhoneNumberButtonClick();
    Q_INVOKABLE void EditProfileEmailButtonClick();
    //! The fields have lost the focus.
    Q_INVOKABLE void NameInputFieldChanged();
    Q_INVOKABLE void BioInputFieldChanged();
    //! Saved at once.
    Q_INVOKABLE void chooseGender(int wanted);
    Q_INVOKABLE void editProfileSaveButtonClick();

    QString username() const { return currentUser ? currentUser->Username : QString(); }
    QString phone() const { return currentUser ? currentUser->PhoneNumber : QString(); }
    QString email() const { return currentUser ? currentUser->Email : QString(); }

    //! Year, month and day in the Persian calendar.
    static QList<int> ConvertDateTimeTo_Shamsi(const DateTime& date);
    //! Midnight of a Persian date.
    static DateTime ConvertToMiladi(int year, int month, int day);

signals:
    void filled();
    void edited();

protected:
    void onShown() override;

private:
    QCoro::Task<> saveGender(int wanted);
    QCoro::Task<> save();
    void SendToGoftino();
    template <class Panel, class Callback>
    void openOnTop(PanelType type, Callback Panel::*callback);

    std::shared_ptr<User> currentUser;
    PersianDatePicker* persianDatePicker = nullptr;
    QString name, bio;
    QString m_filledName, m_filledBio;
    std::optional<std::tuple<int, int, int>> m_filledDate;
    int gender = 0;
    bool m_busy = false;
};
