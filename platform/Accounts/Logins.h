#pragma once

#include "Core/Records/Api/Auth.h"
#include "platform/Accounts/Accounts.h"
#include "platform/Accounts/GuessLimit.h"
#include "platform/Server/RateLimit.h"

namespace platform {

//! A device and the account that it logs in to.
struct Device {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(int, userId) = 0;
    FIELD(QList<int>, knownTo); //!< the accounts that it has logged in to
    FIELD(QString, guid);
    FIELD(QString, userAgent);
    FIELD(DateTime, created);
    FIELD(DateTime, lastUse);
};

//! A pair of tokens, of which only the hashes are kept.
struct Login {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, deviceId) = 0;
    FIELD(QString, access);
    FIELD(QString, refresh);
    FIELD(DateTime, accessEnds);
    FIELD(DateTime, refreshEnds);
};

struct LoginsState {
    Q_GADGET
    FIELD(QList<Device>, devices);
    FIELD(QList<Login>, logins);
    FIELD(int, lastDeviceId) = 0;
};

//! Logging in by device, one-time code or password, and the tokens that this gives.
class Logins {
public:
    Logins(Server& server, Accounts& accounts);

    //! The login that has this access token; null when it isn't valid or has ended.
    const Login* find(const QByteArray& accessToken);
    //! Called with each device that is taken from its account.
    void onUnmapped(std::function<void(int device)> listener) { m_unmapped = std::move(listener); }
    //! The unused code last sent to an address, for tests; 0 when there is none.
    int codeSentTo(const QString& address) const;

private:
    //! A one-time code that was sent.
    struct Code {
        QString address;
        int value = 0;
        DateTime sent;
        int triesLeft = 5;
        std::optional<DateTime> used;
    };

    LoginResponseV2 authenticate(const Call& call, const AuthenticateV2Request& body);
    LoginResponseV2 refresh(const Call& call);
    Reply switchByEmail(const Call& call, const SwitchEmailRequest& body);
    Reply switchBySms(const Call& call, const SwitchSmsRequest& body);
    LoginResponseV2 switchByPassword(const Call& call, const SwitchUserPassRequest& body);
    OtpSendResponse sendEmailCode(const Call& call, const BindEmailRequest& body);
    OtpSendResponse sendPhoneCode(const Call& call, const BindPhoneRequest& body);
    void verifyEmailCode(const Call& call, const BindOtpBody& body);
    void verifyPhoneCode(const Call& call, const BindOtpBody& body);
    void changePassword(const Call& call, const ChangePasswordRequest& body);
    QList<UserDeviceDto> getDevices(const Call& call) const;
    void unmapDevice(const Call& call, const std::optional<UnmapDeviceRequest>& body);

    //! The device with this id, made when it is new. It belongs to no account then.
    Device& device(const QString& guid, const QString& userAgent);
    //! Whether the device has logged in to this account before: the guesses of strangers don't hold it up.
    bool isKnown(const QString& guid, int account) const;
    //! Moves the devices.
    LoginResponseV2 logIn(Account& account, Device& device);
    void forgetDevice(int id);
    void forgetSurplusDevices(int account, int inUse);
    //! Refuses when the account has had its passwords for this second.
    void countHashing(RateLimit& tries, int account);
    Reply switchAccount(const QString& guid, const QString& userAgent, const QString& address,
                        QString User::*member, std::optional<int> otp);
    //! `purpose` tells codes for different uses and devices apart.
    OtpSendResponse sendCode(const QString& purpose, const QString& address);
    //! The same, but refuses when `who` has had as many as strangers may ask for.
    OtpSendResponse sendCodeToStranger(RateLimitBy<QString>& codes, const QString& who,
                                       const QString& purpose, const QString& address);
    //! The purpose of a code that binds an address to the caller's account.
    QString bindingOf(const Call& call, const QString& kind);
    //! Whether an address is bound to another account than the caller's.
    bool isTaken(const Call& call, QString User::*member, const QString& address);
    //! The address that the right code was sent to. The code works for a minute more, for the same purpose:
    //! the answer to its use may have been lost.
    QString useCode(const QString& purpose, int otp);

    Server& m_server;
    Accounts& m_accounts;
    LoginsState m_state;
    QHash<QString, Code> m_codes;
    GuessLimit m_guessesAtAccount{5}, m_guessesFromAddress{20}; //!< many people may share an address
    GuessLimit m_guessesAtOwn{5};                               //!< by who is logged in to the account
    RateLimitBy<QString> m_codesForStrangers{limits::CodesForStrangers};                  //!< by account
    RateLimitBy<QString> m_codesForBinding{limits::CodesForStrangers};                    //!< by the address
    RateLimit m_ownPasswords{limits::Passwords}, m_strangersPasswords{limits::Passwords}; //!< by account
    RateLimitBy<QString> m_newGuests{m_server.settings.newGuests}; //!< by their address
    std::function<void(int)> m_unmapped = [](int) {};
};

} // namespace platform
