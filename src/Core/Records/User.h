#pragma once

#include "Core/Records/Field.h"

enum class TypeUser : int { LoginedUser = 0, GuestUser = 1, Bot = 2 };
//! The channel of a pending one-time code.
enum class GetOtpType : int { None = 0, PhoneNumber = 1, EmailAddress = 2, guid = 3 };

//! An achievement. It has no members yet.
struct Achivement {
    Q_GADGET
};

//! A relation between two users, with what a list shows of the other one.
struct Friend {
    Q_GADGET
    FIELD(int, UserId) = 0; //!< owner of the relation
    FIELD(int, FriendId) = 0;
    FIELD(std::optional<quint8>,
          FriendStatusId); //!< 0 none, 1 friends, 2 request sent, 4 request received, 8 blocked
    FIELD(std::optional<DateTime>, StatusChangeDateTime);
    FIELD(std::optional<bool>, Mute);
    FIELD(std::optional<bool>, Favorite);
    FIELD(QString, Username);
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(QString, Avatar); //!< relative server path
    FIELD(bool, IsOnline) = false;
    FIELD(DateTime, LastOnlineDateTime);
};

struct FriendStatus {
    Q_GADGET
    FIELD(quint8, Id) = 0;
    FIELD(QString, Description);
};

//! A user's progress in one game.
struct UserGameLevel {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, UserId) = 0;
    FIELD(int, GameId) = 0;
    FIELD(std::optional<qint64>, GameLevel); //!< experience points; GetScore() makes the level shown of them
    FIELD(std::optional<int>, Played);
    FIELD(std::optional<int>, Winner);
    FIELD(std::optional<int>, GameRank);
    FIELD(std::optional<qint64>, GameScore);

    //! The level that a row's experience amounts to: its whole part is shown, the rest is the progress to the
    //! next.
    static double GetScore(const ::UserGameLevel& level);
    //! The part of a level after the decimal point.
    static float GetProgressValue(double value);
    //! Counts further games; a row that doesn't count them stays so.
    void AddPlayerdGame(int value = 1);
};

//! The signed-in user and all others. Shared and changed in place: hold it by std::shared_ptr.
struct User {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Username);
    FIELD(QString, PhoneNumber);             //!< confirmed
    FIELD(QString, PhoneNumberNotConfirmed); //!< waiting for its one-time code
    FIELD(QString, PhoneNumberOtp);
    FIELD(std::optional<DateTime>, PhoneNumberOtpExp);
    FIELD(QString, Email);             //!< confirmed
    FIELD(QString, EmailNotConfirmed); //!< waiting for its one-time code
    FIELD(QString, EmailOtp);
    FIELD(std::optional<DateTime>, EmailOtpExp);
    FIELD(DateTime, RegisterDateTime);
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(std::optional<DateTime>, BirthDate);
    FIELD(std::optional<quint8>, Gender); //!< 1 man, 2 woman
    FIELD(QString, Avatar);               //!< relative server path
    FIELD(QString, Language);
    FIELD(QString, TimeZone);
    FIELD(std::optional<bool>, SoundEffect);
    FIELD(std::optional<bool>, Music);
    FIELD(QString, ReferralCode);
    FIELD(std::optional<qint64>, UserScore);
    FIELD(std::optional<qint64>, UserCoin);
    FIELD(std::optional<qint64>, UserGem);
    FIELD(std::optional<qint64>, UserLevel);
    FIELD(std::optional<bool>, IsOnline);
    FIELD(std::optional<DateTime>, LastOnlineDateTime);
    FIELD(std::optional<bool>, IsBlocked);
    FIELD(std::optional<DateTime>, BlockDateTime);
    FIELD(std::optional<DateTime>, UnblockDateTime);
    FIELD(std::optional<bool>, IsDisable);
    FIELD(std::optional<DateTime>, DisableDateTime);
    FIELD(std::optional<bool>, IsDelete);
    FIELD(std::optional<DateTime>, DeleteDateTime);
    FIELD(QString, DeviceGuid);
    FIELD(std::optional<int>, BundleVersionCode); //!< version number of the user's app
    FIELD(DateTime, StartDateTime);
    FIELD(bool, IsActiveAccount) = false;
    FIELD(List<::Friend>, FavoriteFriends);
    FIELD(List<::Friend>, BlockedFriends);
    FIELD(List<::Friend>, Friends);
    FIELD(List<::Friend>, RequestFriends);
    FIELD(List<::Friend>, ResultFriendList); //!< result of the last friend search
    FIELD(List<::Friend>, MutedFriends);
    FIELD(List<::UserGameLevel>, UserGameLevel);
    FIELD(QString, UserIp);
    FIELD(QString, UserMacAddress);
    FIELD(QString, userHost);
    FIELD(List<::Achivement>, achivements);
    FIELD(::TypeUser, typeUser) = ::TypeUser::LoginedUser;
    FIELD(::GetOtpType, getOtpType) = ::GetOtpType::None;

    //! A user's progress in all games, as `users`, a UserApi, fetches it; null when that fails.
    template <class Api>
    static auto GetGameLevel(Api& users, int id) {
        return users.GetUserGameLevels(id);
    }
    //! A copy to edit and send; it shares nothing with this user.
    std::shared_ptr<::User> Clone() const { return std::make_shared<::User>(*this); }
};

//! A player of the server that takes empty seats.
struct Bot {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(int, UserId) = 0;
    FIELD(quint8, DifficultyGrade) = 0;
    FIELD(std::optional<quint8>, BotType);
    FIELD(std::shared_ptr<::User>, user);
    FIELD(bool, IsEnable) = false;
};
