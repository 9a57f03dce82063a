#include "platform/Accounts/Logins.h"

#include "Core/Records/Utility.h"

#include <QCryptographicHash>

#include <cstdio>

#include <openssl/evp.h>

using namespace Qt::StringLiterals;

namespace platform {

static constexpr double CodeCooldownSeconds = 120;
static constexpr double CodeLifeSeconds = 600;
//! A used refresh token or code still works this long, in case the answer to its use was lost.
static constexpr double GraceSeconds = 60;

static QString hashOf(const QByteArray& token) {
    return QString::fromLatin1(QCryptographicHash::hash(token, QCryptographicHash::Sha256).toHex());
}

static QString randomText() {
    QByteArray bytes(32, Qt::Uninitialized);
    QRandomGenerator::system()->fillRange(reinterpret_cast<quint32*>(bytes.data()), bytes.size() / 4);
    return QString::fromLatin1(
        bytes.toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals));
}

//! Slow on purpose, but not so slow that a crowd of guesses holds up everybody else.
static QString passwordHash(const QString& password, const QString& salt) {
    const QByteArray secret = password.toUtf8(), salted = salt.toUtf8();
    QByteArray hash(32, Qt::Uninitialized);
    PKCS5_PBKDF2_HMAC(secret.constData(), int(secret.size()),
                      reinterpret_cast<const unsigned char*>(salted.constData()), int(salted.size()), 50000,
                      EVP_sha256(), int(hash.size()), reinterpret_cast<unsigned char*>(hash.data()));
    return QString::fromLatin1(hash.toHex());
}

Logins::Logins(Server& server, Accounts& accounts) : m_server(server), m_accounts(accounts) {
    server.store.keep(u"logins"_s, m_state);
    server.routes.setLogin([this](const QByteArray& token) {
        const Login* login = find(token);
        return login ? login->userId : 0;
    });

    const QString auth = u"/api/v2/auth"_s;
    server.routes.post(auth + u"/authenticate"_s, this, &Logins::authenticate, Access::Anyone);
    server.routes.post(auth + u"/refresh"_s, this, &Logins::refresh, Access::Anyone);
    server.routes.post(auth + u"/login/email"_s, this, &Logins::switchByEmail, Access::Anyone);
    server.routes.post(auth + u"/login/sms"_s, this, &Logins::switchBySms, Access::Anyone);
    server.routes.post(auth + u"/login/user"_s, this, &Logins::switchByPassword, Access::Anyone);
    server.routes.post(auth + u"/otp/send/email"_s, this, &Logins::sendEmailCode);
    server.routes.post(auth + u"/otp/send/phone"_s, this, &Logins::sendPhoneCode);
    server.routes.post(auth + u"/otp/verify/email"_s, this, &Logins::verifyEmailCode);
    server.routes.post(auth + u"/otp/verify/phone"_s, this, &Logins::verifyPhoneCode);
    server.routes.post(auth + u"/password/change"_s, this, &Logins::changePassword);
    server.routes.get(auth + u"/devices"_s, this, &Logins::getDevices);
    server.routes.post(auth + u"/devices/{id}/unmap"_s, this, &Logins::unmapDevice);
}

const Login* Logins::find(const QByteArray& accessToken) {
    if (accessToken.isEmpty()) return nullptr;
    const QString hash = hashOf(accessToken);
    const DateTime now = m_server.clock.now();
    for (const Login& login : m_state.logins) {
        if (login.access != hash || login.accessEnds <= now) continue;
        Account* account = m_accounts.find(login.userId);
        if (!account) return nullptr;
        account->lastSeen = now;
        return &login;
    }
    return nullptr;
}

static void checkGuid(const QString& guid) {
    if (guid.trimmed().isEmpty())
        throw Refusal{400, AuthV2ErrorCodes::DeviceGuidRequired, u"شناسه دستگاه نامعتبر است."_s};
}

bool Logins::isKnown(const QString& guid, int account) const {
    return std::any_of(m_state.devices.begin(), m_state.devices.end(), [&](const Device& device) {
        return device.guid == guid && (device.userId == account || device.knownTo.contains(account));
    });
}

Device& Logins::device(const QString& guid, const QString& userAgent) {
    checkGuid(guid);
    const DateTime now = m_server.clock.now();
    auto found = std::find_if(m_state.devices.begin(), m_state.devices.end(),
                              [&](const Device& device) { return device.guid == guid; });
    if (found == m_state.devices.end()) {
        m_state.devices.append({.id = ++m_state.lastDeviceId, .guid = guid, .created = now});
        found = m_state.devices.end() - 1;
    }
    found->lastUse = now;
    if (!userAgent.isNull()) found->userAgent = userAgent;
    return *found;
}

LoginResponseV2 Logins::logIn(Account& account, Device& device) {
    device.userId = account.id;
    device.knownTo.removeAll(account.id);
    device.knownTo.append(account.id);
    if (device.knownTo.size() > limits::AccountsOfDevice) device.knownTo.removeFirst();
    const DateTime now = m_server.clock.now();
    m_state.logins.removeIf([&](const Login& login) { return login.refreshEnds <= now; });
    const auto isOfUser = [&](const Login& login) { return login.userId == account.id; };
    if (std::count_if(m_state.logins.begin(), m_state.logins.end(), isOfUser) >= limits::LoginsOfUser)
        m_state.logins.erase(std::find_if(m_state.logins.begin(), m_state.logins.end(), isOfUser));

    LoginResponseV2 answer;
    answer.userId = account.id;
    answer.accessToken = randomText();
    answer.accessTokenExpiration = now.addSeconds(double(m_server.settings.accessTokenLife.count()));
    answer.refreshToken = randomText();
    answer.refreshTokenExpiration = now.addSeconds(double(m_server.settings.refreshTokenLife.count()));
    answer.user = std::make_shared<User>(m_accounts.ownView(account.id));
    answer.canEnterReferralCode = m_accounts.mayEnterReferralCode(account);
    m_state.logins.append({.userId = account.id,
                           .deviceId = device.id,
                           .access = hashOf(answer.accessToken.toLatin1()),
                           .refresh = hashOf(answer.refreshToken.toLatin1()),
                           .accessEnds = answer.accessTokenExpiration,
                           .refreshEnds = answer.refreshTokenExpiration});
    forgetSurplusDevices(account.id, device.id);
    return answer;
}

void Logins::forgetDevice(int id) {
    m_state.devices.removeIf([&](const Device& device) { return device.id == id; });
    m_state.logins.removeIf([&](const Login& login) { return login.deviceId == id; });
    m_unmapped(id);
}

void Logins::forgetSurplusDevices(int account, int inUse) {
    std::vector<std::pair<DateTime, int>> others; // last use and id
    for (const Device& device : std::as_const(m_state.devices))
        if (device.userId == account && device.id != inUse) others.emplace_back(device.lastUse, device.id);
    std::ranges::sort(others, [](const auto& a, const auto& b) { return a.first > b.first; });
    for (; others.size() >= limits::DevicesOfUser; others.pop_back())
        forgetDevice(others.back().second);
}

LoginResponseV2 Logins::authenticate(const Call& call, const AuthenticateV2Request& body) {
    checkGuid(body.deviceGuid);
    const bool isNew = std::ranges::none_of(
        std::as_const(m_state.devices), [&](const Device& device) { return device.guid == body.deviceGuid; });
    if (const int wait = isNew ? m_newGuests.take(call.address, m_server.clock.seconds()) : 0)
        throw Refusal{429, AuthV2ErrorCodes::OperationFailed, u"انجام این عملیات ممکن نشد."_s, wait};
    Device& device = this->device(body.deviceGuid, {});
    Account* account = m_accounts.find(device.userId);
    if (!account) {
        const Account* inviter = m_accounts.findIf([&](const Account& other) {
            return !body.referralCode.isEmpty() && other.user.ReferralCode == body.referralCode;
        });
        // Adding moves the accounts
        const int inviterId = inviter ? inviter->id : 0;
        account = &m_accounts.add();
        account->invitedBy = inviterId;
    }
    if (body.bundleVersionCode) account->user.BundleVersionCode = body.bundleVersionCode;
    return logIn(*account, device);
}

LoginResponseV2 Logins::refresh(const Call& call) {
    const QString hash = hashOf(call.bearer);
    const DateTime now = m_server.clock.now();
    for (Login& login : m_state.logins) {
        if (call.bearer.isEmpty() || login.refresh != hash || login.refreshEnds <= now) continue;
        login.refreshEnds = std::min(login.refreshEnds, now.addSeconds(GraceSeconds));
        const auto device = std::find_if(m_state.devices.begin(), m_state.devices.end(),
                                         [&](const Device& device) { return device.id == login.deviceId; });
        Account* account = m_accounts.find(login.userId);
        if (device == m_state.devices.end() || !account) break;
        device->lastUse = now;
        return logIn(*account, *device);
    }
    throw Refusal{401, 0, u"نشست شما منقضی شده. دوباره وارد شوید."_s};
}

OtpSendResponse Logins::sendCode(const QString& purpose, const QString& address) {
    const DateTime now = m_server.clock.steadyNow();
    m_codes.removeIf([&](const auto& old) { return (now - old->sent).totalSeconds() > CodeLifeSeconds; });
    if (const auto last = m_codes.constFind(purpose); last != m_codes.constEnd() && !last->used) {
        const double wait = CodeCooldownSeconds - (now - last->sent).totalSeconds();
        if (wait > 0)
            throw Refusal{429, AuthV2ErrorCodes::OtpCooldown,
                          u"کد قبلاً ارسال شده؛ تا پایان زمان انتظار صبر کنید."_s, int(wait) + 1};
    }
    const int value = int(QRandomGenerator::system()->bounded(1000, 10000));
    m_codes[purpose] = {.address = address, .value = value, .sent = now};
    const QString line = u"One-time code for %1: %2"_s.arg(address).arg(value);
    if (m_server.settings.console) {
        m_server.settings.console(line);
    } else {
        // Stands out among whatever else the terminal shows
        std::printf("\n  >>>  %s  <<<\n\n", qPrintable(line));
        std::fflush(stdout);
    }
    OtpSendResponse answer;
    answer.otpRetryAt = now.addSeconds(CodeCooldownSeconds);
    return answer;
}

OtpSendResponse Logins::sendCodeToStranger(RateLimitBy<QString>& codes, const QString& who,
                                           const QString& purpose, const QString& address) {
    const double now = m_server.clock.seconds();
    if (const int wait = codes.wait(who, now))
        throw Refusal{429, AuthV2ErrorCodes::OtpCooldown, u"امروز کدهای زیادی فرستاده شده است."_s, wait};
    const OtpSendResponse answer = sendCode(purpose, address);
    codes.count(who, now);
    return answer;
}

QString Logins::useCode(const QString& purpose, int otp) {
    const DateTime now = m_server.clock.steadyNow();
    const auto code = m_codes.find(purpose);
    if (code == m_codes.end() || (now - code->sent).totalSeconds() > CodeLifeSeconds ||
        (code->used && (now - *code->used).totalSeconds() > GraceSeconds) || code->triesLeft == 0)
        throw Refusal{400, AuthV2ErrorCodes::OtpNotSent, u"ابتدا درخواست ارسال کد بدهید."_s};
    if (code->value != otp) {
        --code->triesLeft;
        throw Refusal{400, AuthV2ErrorCodes::OtpWrong, u"کد واردشده اشتباه است."_s};
    }
    if (!code->used) code->used = now;
    return code->address;
}

int Logins::codeSentTo(const QString& address) const {
    const Code* latest = nullptr;
    for (const Code& code : m_codes)
        if (code.address == address && !code.used && (!latest || code.sent > latest->sent)) latest = &code;
    return latest ? latest->value : 0;
}

Reply Logins::switchAccount(const QString& guid, const QString& userAgent, const QString& address,
                            QString User::*member, std::optional<int> otp) {
    checkGuid(guid);
    Account* account = m_accounts.findIf(
        [&](const Account& other) { return !address.isEmpty() && other.user.*member == address; });
    if (!account) throw Refusal{404, AuthV2ErrorCodes::UserNotFound, u"حسابی با این مشخصات پیدا نشد."_s};
    const QString purpose = u"login %1 as %2 from %3"_s.arg(address, QString::number(account->id), guid);
    if (otp) {
        useCode(purpose, *otp);
        return Reply::json(logIn(*account, device(guid, userAgent)));
    }
    return Reply::json(
        isKnown(guid, account->id)
            ? sendCode(purpose, address)
            : sendCodeToStranger(m_codesForStrangers, QString::number(account->id), purpose, address));
}

Reply Logins::switchByEmail(const Call&, const SwitchEmailRequest& body) {
    return switchAccount(body.deviceGuid, body.userAgent, body.email.toLower(), &User::Email, body.otp);
}

Reply Logins::switchBySms(const Call&, const SwitchSmsRequest& body) {
    return switchAccount(body.deviceGuid, body.userAgent, Utility::IsValidPhone(body.phone),
                         &User::PhoneNumber, body.otp);
}

static bool isPasswordOf(const Account& account, const QString& password) {
    return passwordHash(password, account.passwordSalt) == account.passwordHash;
}

static Refusal tooManyGuesses(int wait) {
    return {429, AuthV2ErrorCodes::OperationFailed, u"انجام این عملیات ممکن نشد."_s, wait};
}

void Logins::countHashing(RateLimit& tries, int account) {
    if (const int wait = tries.take(account, m_server.clock.seconds())) throw tooManyGuesses(wait);
}

LoginResponseV2 Logins::switchByPassword(const Call& call, const SwitchUserPassRequest& body) {
    checkGuid(body.deviceGuid);
    Account* account = m_accounts.findIf([&](const Account& other) {
        return other.user.Username.compare(body.user, Qt::CaseInsensitive) == 0;
    });
    if (!account) throw Refusal{404, AuthV2ErrorCodes::UserNotFound, u"حسابی با این مشخصات پیدا نشد."_s};
    if (account->passwordSalt.isNull())
        throw Refusal{400, AuthV2ErrorCodes::PasswordNotSet, u"برای این حساب رمز تعریف نشده است."_s};

    const double now = m_server.clock.seconds();
    const QString who = QString::number(account->id);
    const int wait =
        std::max(m_guessesAtAccount.wait(who, now), m_guessesFromAddress.wait(call.address, now));
    // Whatever others have tried, the owner's own devices get in
    const bool isOwn = isKnown(body.deviceGuid, account->id);
    if (wait && !isOwn) throw tooManyGuesses(wait);
    countHashing(isOwn ? m_ownPasswords : m_strangersPasswords, account->id);
    if (isPasswordOf(*account, body.pass)) {
        m_guessesAtAccount.forgive(who);
        return logIn(*account, device(body.deviceGuid, body.userAgent));
    }
    if (wait) throw tooManyGuesses(wait);
    m_guessesAtAccount.fail(who, now);
    m_guessesFromAddress.fail(call.address, now);
    throw Refusal{400, AuthV2ErrorCodes::PasswordIncorrect, u"رمز ورود اشتباه است."_s};
}

QString Logins::bindingOf(const Call& call, const QString& kind) {
    return u"%1 of %2 from %3"_s.arg(kind).arg(call.user).arg(find(call.bearer)->deviceId);
}

bool Logins::isTaken(const Call& call, QString User::*member, const QString& address) {
    return m_accounts.findIf(
        [&](const Account& other) { return other.id != call.user && other.user.*member == address; });
}

OtpSendResponse Logins::sendEmailCode(const Call& call, const BindEmailRequest& body) {
    const QString email = Utility::IsValidEmail(body.email).toLower();
    if (email.isEmpty()) throw Refusal{400, AuthV2ErrorCodes::OperationFailed, u"ایمیل نامعتبر است."_s};
    if (isTaken(call, &User::Email, email))
        throw Refusal{409, AuthV2ErrorCodes::EmailInUse, u"این ایمیل قبلاً ثبت شده است."_s};
    const OtpSendResponse answer =
        sendCodeToStranger(m_codesForBinding, email, bindingOf(call, u"email"_s), email);
    m_accounts.get(call.user).user.EmailNotConfirmed = email;
    return answer;
}

OtpSendResponse Logins::sendPhoneCode(const Call& call, const BindPhoneRequest& body) {
    const QString phone = Utility::IsValidPhone(body.phone);
    if (phone.isEmpty()) throw Refusal{400, AuthV2ErrorCodes::OperationFailed, u"شماره نامعتبر است."_s};
    if (isTaken(call, &User::PhoneNumber, phone))
        throw Refusal{409, AuthV2ErrorCodes::PhoneInUse, u"این شماره قبلاً ثبت شده است."_s};
    const OtpSendResponse answer =
        sendCodeToStranger(m_codesForBinding, phone, bindingOf(call, u"phone"_s), phone);
    m_accounts.get(call.user).user.PhoneNumberNotConfirmed = phone;
    return answer;
}

void Logins::verifyEmailCode(const Call& call, const BindOtpBody& body) {
    User& user = m_accounts.get(call.user).user;
    const QString email = useCode(bindingOf(call, u"email"_s), body.otp);
    if (isTaken(call, &User::Email, email))
        throw Refusal{409, AuthV2ErrorCodes::EmailInUse, u"این ایمیل قبلاً ثبت شده است."_s};
    user.Email = email;
    user.EmailNotConfirmed = {};
}

void Logins::verifyPhoneCode(const Call& call, const BindOtpBody& body) {
    User& user = m_accounts.get(call.user).user;
    const QString phone = useCode(bindingOf(call, u"phone"_s), body.otp);
    if (isTaken(call, &User::PhoneNumber, phone))
        throw Refusal{409, AuthV2ErrorCodes::PhoneInUse, u"این شماره قبلاً ثبت شده است."_s};
    user.PhoneNumber = phone;
    user.PhoneNumberNotConfirmed = {};
}

void Logins::changePassword(const Call& call, const ChangePasswordRequest& body) {
    Account& account = m_accounts.get(call.user);
    if (body.pass.isEmpty()) throw Refusal{400, AuthV2ErrorCodes::OperationFailed, u"رمز خالی است."_s};
    countHashing(m_ownPasswords, account.id);
    if (!account.passwordSalt.isNull()) {
        if (body.oldPass.isEmpty())
            throw Refusal{400, AuthV2ErrorCodes::PasswordAlreadySet,
                          u"رمز قبلاً تنظیم شده؛ رمز فعلی را وارد کنید."_s};
        // Only who is logged in here can use up these tries
        const double now = m_server.clock.seconds();
        const QString who = QString::number(account.id);
        if (const int wait = m_guessesAtOwn.wait(who, now)) throw tooManyGuesses(wait);
        if (!isPasswordOf(account, body.oldPass)) {
            m_guessesAtOwn.fail(who, now);
            throw Refusal{400, AuthV2ErrorCodes::WrongOldPassword, u"رمز فعلی اشتباه است."_s};
        }
        m_guessesAtOwn.forgive(who);
    }
    account.passwordSalt = randomText();
    account.passwordHash = passwordHash(body.pass, account.passwordSalt);
}

QList<UserDeviceDto> Logins::getDevices(const Call& call) const {
    QList<UserDeviceDto> rows;
    for (const Device& device : m_state.devices)
        if (device.userId == call.user)
            rows.append({.id = device.id,
                         .deviceGuid = device.guid,
                         .userAgent = device.userAgent,
                         .createDate = device.created,
                         .lastUseDate = device.lastUse});
    return rows;
}

void Logins::unmapDevice(const Call& call, const std::optional<UnmapDeviceRequest>&) {
    const int id = call.id<int>();
    const auto device = std::find_if(m_state.devices.begin(), m_state.devices.end(),
                                     [&](const Device& device) { return device.id == id; });
    if (device == m_state.devices.end())
        throw Refusal{404, AuthV2ErrorCodes::DeviceNotFound, u"این دستگاه در لیست نیست."_s};
    if (device->userId != call.user)
        throw Refusal{403, AuthV2ErrorCodes::DeviceNotOwned, u"این دستگاه متعلق به این حساب نیست."_s};
    forgetDevice(id);
}

} // namespace platform
