/*
 * Gives the panels fixed numbers and turns a number back into its name. The enum sits in a QObject
 * class so that Qt's meta-object system knows its keys, which serves both QML and the lookup in
 * name(). The alias at the end lets C++ code leave out the class name.
 */
#pragma once

#include <QMetaEnum>
#include <QObject>
#include <QString>
#include <QtQml/qqmlregistration.h>

//! The keys of all full-screen panels. In QML and C++: `PanelType.PanelMainMenu20`,
//! `PanelType::PanelMainMenu20`.
class PanelTypes : public QObject {
    Q_OBJECT
    QML_NAMED_ELEMENT(PanelType)
    QML_UNCREATABLE("only its values are used")

public:
    // Values are written out, so a new key can go anywhere without shifting the others. Up to 208
    // the number at the end of a name repeats its value, and the two should be changed together;
    // the names from 10001 on carry none. No value may be used twice, since UiManager registers
    // one panel for each key.
    enum PanelType : qint32 {
        None = 0,
        PanelFirstLoading10 = 10,
        PanelLogin11 = 11,
        PanelGetOtpCode12 = 12,
        PanelPrivacyAndSecurity13 = 13,
        PanelVerifyOtp14 = 14,
        PanelGuest15 = 15,
        PanelMainMenu20 = 20,
        PanelGameInfo21 = 21,
        PanelContact22 = 22,
        PopupRateUs23 = 23,
        PanelTutorial80 = 80,
        PanelRoom100 = 100,
        PanelCreateRoom101 = 101,
        PanelRoomConfig102 = 102,
        PanelPresentRoom103 = 103,
        PanelPresentList104 = 104,
        PanelRunningGame110 = 110,
        PanelEnterRunningGame111 = 111,
        PanelQuickMatch130 = 130,
        PanelUserProfile200 = 200,
        PanelUserProfileEdit201 = 201,
        PanelMiniUserProfile202 = 202,
        PanelUserProfilePicChoice203 = 203,
        PanelProfileUpdateUsername204 = 204,
        PanelProfileUpdatePhoneNumber205 = 205,
        PanelProfileUpdateEmail206 = 206,
        PanelProfileFirstUpdate207 = 207,
        PanelProfileReferralCode208 = 208,
        PanelViewProfile = 10001,
        PanelLoading = 10002,
        PanelEditProfile = 10003,
        BaseTop = 10004,
        Help = 10005,
        Panel_Setting = 10006,
        Panel_SoundSetting = 10007,
        Panel_LanguageSetting = 10008,
        People = 10009,
        Store = 10010,
        // Stands out of the numeric order: 100111 is this key, while 10011 is the next one.
        ChatRoom = 100111,
        BlockedFriendsList = 10011,
        MuteedFriendsList = 10012,
        GameChoice = 10013,
        ChatSetting = 10014,
        Panel_GetCameraImage = 10015,
        MiniProfile = 10016,
        GameRoom = 10017,
        FavoriteFriendsList = 10018,
        PrivacyChatSetting = 10019,
        Friends = 10021,
        BaseBottom = 10022,
        PnlLogin = 10023,
        Login_ExistAccount = 10024,
        PnlGame = 10025,
        PnlRegister = 10026,
        OTP = 10027,
        PnlSearch = 10028,
        AddFriend = 10029,
        About = 10030,
        ExitAccount_Panel = 10031,
        PnlStore = 10032,
        BasePanel = 10033,
        Game_TicTacToe = 10034,
        Side_Main = 10035,
        PanelContact = 10036,
        Panel_Support = 10037,
        PanelListTicket = 10038,
        PanelCreateTicket = 10039,
        PanelReplyTicket = 10040,
        Achivement = 10041,
    };
    // QMetaEnum::fromType below compiles only for an enum registered this way.
    Q_ENUM(PanelType)

    //! The key's name, or its number when the value has no name.
    static QString name(PanelType type) {
        // valueToKey returns null for a value without a key: 20 gives "PanelMainMenu20", while 99
        // ends up as "99".
        const char* known = QMetaEnum::fromType<PanelType>().valueToKey(type);
        return known ? QString(known) : QString::number(type);
    }
};
using PanelType = PanelTypes::PanelType;
