#include "UserProfileEditPanel.h"

#include "Analytics/AnalyticsManager.h"
#include "ContactPanels.h"
#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Core/Records/PersianDate.h"
#include "Core/Records/Utility.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "OnboardingPanels.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Panels/UiManager.h"
#include "UI/Popups/LoadingScope.h"
#include "UI/Popups/PopupManager.h"

#include <QDateTime>

static const std::shared_ptr<User>& signedInUser() { return VelkManager::Instance()->userData->user; }

void UserProfileEditPanel::onShown() {
    AnalyticsManager::LogEvent(QStringLiteral("UserProfileEditPanel:Start"));
    SetData(true);
}

void UserProfileEditPanel::BackButtonClick() {
    AnalyticsManager::LogEvent(QStringLiteral("UserProfileEditPanel:End"));
    uiManager->ShowPanel(PanelType::PanelUserProfile200);
}

void UserProfileEditPanel::SetData(bool anew) {
    const auto& user = signedInUser();
    if (!user) return;
    if (currentUser && currentUser->Id != user->Id) { // nothing of the last account goes into this one
        name.clear();
        bio.clear();
        m_filledName.clear();
        m_filledBio.clear();
        m_filledDate.reset();
    }
    currentUser = user;
    const auto fill = [anew](QString& field, QString& last, const QString& value) {
        if (value.isNull() || (!anew && field != last)) return;
        field = last = value;
    };
    fill(name, m_filledName, user->Name);
    fill(bio, m_filledBio, user->Description);
    // Where no date is stored, one that was chosen stays until it is saved
    const bool isDateChosen = persianDatePicker && persianDatePicker->SelectedDate() != m_filledDate;
    if (persianDatePicker && (!m_filledDate || (user->BirthDate && (anew || !isDateChosen)))) {
        persianDatePicker->SetFromGregorianDate(user->BirthDate.value_or(Utility::GetUtcNow()));
        m_filledDate = persianDatePicker->SelectedDate();
    }
    gender = user->Gender == 1 || user->Gender == 2 ? *user->Gender : 0;
    emit filled();
    emit edited();
}

// What leads elsewhere

template <class Panel, class Callback>
void UserProfileEditPanel::openOnTop(PanelType type, Callback Panel::*callback) {
    if (!neighbours::showOnTop(type)) return;
    if (auto* panel = uiManager->panel<Panel>(type))
        panel->*callback = [self = host::Ref<UserProfileEditPanel>(this)] {
            if (self) self->SetData();
        };
}

void UserProfileEditPanel::EditProfileImageButtonClick() {
    openOnTop(PanelType::PanelUserProfilePicChoice203,
              &UserProfilePicChoicePanel::avatarButtonSelectClickCallback);
}

void UserProfileEditPanel::EditProfilePhoneNumberButtonClick() {
    openOnTop(PanelType::PanelProfileUpdatePhoneNumber205, &AddressPanel::VerifyOtpButtonCallBack);
}

void UserProfileEditPanel::EditProfileEmailButtonClick() {
    openOnTop(PanelType::PanelProfileUpdateEmail206, &AddressPanel::VerifyOtpButtonCallBack);
}

void UserProfileEditPanel::UsernameButtonClick() {
    if (!currentUser) return;
    PopupManager::Instance()->ShowToast(QStringLiteral("شناسه کاربری کپی شد"), 1);
    appDevice().clipboard->setText(currentUser->Username);
}

void UserProfileEditPanel::NameInputFieldChanged() {
    name.truncate(MaxName);
    emit edited();
}

void UserProfileEditPanel::BioInputFieldChanged() {
    bio.truncate(MaxBio);
    emit edited();
}

// Saving

void UserProfileEditPanel::chooseGender(int wanted) {
    if (m_busy || !currentUser || wanted == gender || (wanted != 1 && wanted != 2)) return;
    gender = wanted;
    m_busy = true;
    emit filled();
    host::detach(saveGender(wanted), QStringLiteral("man or woman"));
}

QCoro::Task<> UserProfileEditPanel::saveGender(int wanted) {
    const auto edited = signedInUser()->Clone();
    edited->Gender = quint8(wanted);
    co_await whileAlive(this, VelkManager::Instance()->userApi->UpdateUser(edited));
    m_busy = false;
    SetData(); // as the server has it, also after a failure
}

void UserProfileEditPanel::editProfileSaveButtonClick() {
    if (m_busy || !signedInUser()) return;
    m_busy = true;
    emit filled();
    host::detach(save(), QStringLiteral("profile"));
}

QCoro::Task<> UserProfileEditPanel::save() {
    const auto edited = signedInUser()->Clone();
    name.truncate(MaxName);
    bio.truncate(MaxBio);
    // What the user hasn't touched may have changed elsewhere meanwhile
    if (name != m_filledName && !name.trimmed().isEmpty()) edited->Name = name;
    if (bio != m_filledBio) edited->Description = bio;
    if (persianDatePicker && persianDatePicker->SelectedDate() != m_filledDate)
        edited->BirthDate = persianDatePicker->GetSelectedDateAsGregorian();
    const LoadingScope loading(QStringLiteral("Loading..."));
    const bool isSaved = co_await whileAlive(this, VelkManager::Instance()->userApi->UpdateUser(edited));
    if (isSaved) co_await whileAlive(this, AuthSession::RefreshMeAsync(VelkManager::Instance()));
    m_busy = false;
    if (isSaved) {
        SetData(true);
        PopupManager::Instance()->ShowNotification({}, QStringLiteral("اطلاعات شما با موفقیت ذخیره شد"), 3);
        SendToGoftino();
        if (isShown()) BackButtonClick();
    } else {
        emit filled();
        PopupManager::Instance()->ShowNotification({}, QStringLiteral("خطلا در ذخیره اطلاعات"), 3);
    }
}

//! The people of the support chat see with whom they talk.
void UserProfileEditPanel::SendToGoftino() {
    auto* support = neighbours::find<SupportChatHooks>();
    // It would open a conversation for somebody who has never turned to them
    const auto& conversation = VelkManager::Instance()->userData->localData.goftinodata;
    if (!support || !conversation || conversation->chatId.isEmpty()) return;
    const User& user = *signedInUser();
    const QString birthDate = user.BirthDate ? QString::fromStdString(user.BirthDate->toText()) : QString();
    const QString sex = user.Gender ? QString::number(*user.Gender) : QString();
    QString text = QStringLiteral("[Velk]\n");
    const std::pair<const char*, QString> lines[] = {
        {"Id", QString::number(user.Id)},
        {"UserName", user.Username},
        {"PhoneNumber", user.PhoneNumber},
        {"Email", user.Email},
        {"Name", user.Name},
        {"Description", user.Description},
        {"BirthDate", birthDate},
        {"Gender", sex},
        {"Avatar", user.Avatar},
    };
    for (const auto& [title, value] : lines)
        text += QStringLiteral("User.%1:[").arg(QLatin1String(title)) + value + QStringLiteral("]\n");
    support->SendMessage(text + QStringLiteral("BundleVersionCode:[%1]").arg(Utility::GetBundleVersion()));
}

// Calendar

static QString joined(int year, int month, int day) {
    return QStringLiteral("%1/%2/%3").arg(year).arg(month).arg(day);
}

QList<int> UserProfileEditPanel::ConvertDateTimeTo_Shamsi(const DateTime& date) {
    const auto parts = persian::day(date.date());
    VelkLog::Log(joined(parts.year, parts.month, parts.day));
    return {parts.year, parts.month, parts.day};
}

DateTime UserProfileEditPanel::ConvertToMiladi(int year, int month, int day) {
    VelkLog::Log(QStringLiteral("Miladi : ") + joined(year, month, day));
    const QCalendar calendar = persian::calendar();
    month = std::clamp(month, 1, 12);
    const QDate date(year, month, std::clamp(day, 1, calendar.daysInMonth(month, year)), calendar);
    return DateTime(date.year(), date.month(), date.day());
}
