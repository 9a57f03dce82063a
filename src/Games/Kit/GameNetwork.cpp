#include "Games/Kit/GameNetwork.h"

#include "Core/App/VelkManager.h"
#include "Games/Kit/Table.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/CurrentRoomCheck.h"
#include "Network/Api/WebApiClient/RoomApi.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketService.h"
#include "UI/Popups/PopupManager.h"

#include <QMetaEnum>

#include <algorithm>

static const QColor gold(255, 215, 0);
//! In seconds. What a shorter one has held back comes by itself.
static constexpr double longCut = 5;

static QString codeName(const ObjectForSend& message) {
    const char* name = QMetaEnum::fromType<ObjectForSend::TodoEnum>().valueToKey(message.todo);
    return name ? QString::fromLatin1(name) : QString::number(message.todo);
}

void GameNetwork::onCreated() {
    Network::MessageIntake::addTo(this, &GameNetwork::ProcessMessage)->waitWhile([this] { return isBusy(); });
}

void GameNetwork::onShown() {
    if (!Network::SocketService::IsInitialized()) return;
    auto& service = Network::SocketService::Instance();
    connect(&service, &Network::SocketService::OnReliableMessagesDropped, this, &GameNetwork::onRequestsLost);
    connect(&service.State(), &Network::SocketState::OnStateChanged, this, &GameNetwork::onConnectionChanged);
    onConnectionChanged(); // it may be away already
}

void GameNetwork::onHidden() {
    if (!Network::SocketService::IsInitialized()) return;
    Network::SocketService::Instance().disconnect(this);
    Network::SocketService::Instance().State().disconnect(this);
}

void GameNetwork::onConnectionChanged() {
    const auto room = Table::room();
    if (!room || !Table::isOnline(*room)) return;
    const double now = host::FrameLoop::instance()->clock().monotonicSeconds();
    const bool isOnline = Network::SocketService::Instance().State().IsAuthenticated();
    if (!isOnline && m_awaySince < 0) m_awaySince = now;
    if (!isOnline || m_awaySince < 0 || m_isOver) return;
    const bool wasLong = now - std::exchange(m_awaySince, -1) > longCut;
    if (std::exchange(m_isOutdated, false) || wasLong) askForState();
    Table::joinVoice(); // it is given up sooner than the connection
    host::detach(findGame(), QStringLiteral("game after a lost connection"));
}

void GameNetwork::onRequestsLost(const Network::ReliableDropReport& report) {
    using Reason = Network::ReliableDropReason;
    const auto room = Table::room();
    // The last two come with an end that the user sees anyway
    if (!room || !Table::isOnline(*room) || m_isOver || report.Reason == Reason::Logout ||
        report.Reason == Reason::FinalReconnectFailure)
        return;
    const bool isOnline = Network::SocketService::Instance().State().IsAuthenticated();
    // Of many that wait for a connection one after the other may be given up
    if (!std::exchange(m_isOutdated, !isOnline))
        PopupManager::Instance()->ShowWarningToast(
            QStringLiteral("بخشی از پیام‌ها به سرور نرسید"));
    if (isOnline) askForState();
}

QCoro::Task<> GameNetwork::findGame() {
    using Decision = CurrentRoomCheck::Decision;
    for (int left = 5; left > 0; --left) {
        const auto api = VelkManager::Instance()->roomApi;
        const auto answer = co_await whileAlive(this, api->GetCurrentAsync());
        const auto room = Table::room();
        if (!isShown() || m_isOver || !room || m_awaySince >= 0) co_return;
        const auto& here = answer.Value();
        const Decision decision = CurrentRoomCheck::Decide(answer);
        if (decision == Decision::Leave || (here && here->Room && here->Room->Id != room->Id)) {
            // It may have ended meanwhile, and its results be on their way
            co_await whileAlive(this, host::delay(std::chrono::seconds(2)));
            if (!isShown() || m_isOver) co_return;
            PopupManager::Instance()->ShowErrorToast(QStringLiteral("این بازی دیگر روی سرور نیست"));
            Table::leave(this);
            co_return;
        }
        if (decision != Decision::Retry) co_return;
        co_await whileAlive(this, host::delay(std::chrono::seconds(2)));
    }
}

void GameNetwork::ProcessMessage(const ObjectForSend& message) {
    // Who has asked how the game stands just before its end is told of that twice
    if (m_isOver) return;
    try {
        HandelData(message);
    } catch (const BadMessage& error) {
        VelkLog::Error(QStringLiteral("[%1] %2: %3")
                           .arg(QLatin1String(metaObject()->className()), codeName(message),
                                QString::fromUtf8(error.what())));
    }
}

void GameNetwork::logDeserializeError(const ObjectForSend& packet, const std::exception& error) {
    VelkLog::LogColor(QStringLiteral("[Network] Deserialize failed. Todo=%1, Error=%2")
                          .arg(codeName(packet), QString::fromUtf8(error.what())),
                      gold);
}

bool GameNetwork::IsOwnRoom(const ObjectForSend& packet, qint64 roomId) const {
    const auto room = Table::room();
    if (!room) {
        VelkLog::LogColor(QStringLiteral("[%1] Skip message: ActiveRoom / ActiveGame.room is null. Todo=%2")
                              .arg(QLatin1String(metaObject()->className()), codeName(packet)),
                          gold);
        return false;
    }
    if (room->Id == roomId) return true;
    VelkLog::LogColor(QStringLiteral("%1Server RoomID<___>Velk RoomID%2").arg(roomId).arg(room->Id), gold);
    return false;
}

//! In the words of the user, who has won, lost or watched.
static QString whoHasLeft(const QList<GameResult>& results) {
    const auto room = Table::room();
    const auto user = Table::ownUser();
    const auto own = user ? Table::presentOf(room.get(), user->Id) : nullptr;
    const auto mine = std::ranges::find_if(results, [&](const GameResult& result) {
        return own && own->IsSeat == true && result.ChairNumber == own->ChairNumber;
    });
    const bool isViewer = mine == results.end();
    const bool hasWon = !isViewer && mine->GameState == GameResult::State::Win;
    const bool isForTeams = std::ranges::count(results, GameResult::State::Win, &GameResult::GameState) > 1;
    // Who plays alone against several wins only when all of them have left
    if (!isForTeams && results.size() > 2 && (hasWon || isViewer))
        return QStringLiteral("بقیه‌ی بازیکن‌ها بازی را ترک کردند");
    if (isViewer) return QStringLiteral("یکی از بازیکن‌ها بازی را ترک کرد");
    if (isForTeams)
        return hasWon
                   ? QStringLiteral("یکی از حریف‌ها بازی را ترک کرد")
                   : QStringLiteral("یکی از بازیکن‌های تیمت بازی را ترک کرد");
    return hasWon ? QStringLiteral("حریف بازی را ترک کرد") : QStringLiteral("بازی را ترک کردی");
}

QList<GameResult> GameNetwork::takeResults(const ObjectForSend& message, Ending ending) {
    m_isOver = true;
    QList<GameResult> results;
    if (message.objectData.size() > 2) {
        const auto read = Serializer::TryDeserialize<QList<GameResult>>(message.objectData[2]);
        if (read) VelkManager::Instance()->userData->SetGameResult(*read);
        results = read.value_or(results);
    }
    if (ending == Ending::Abandoned) m_endReason = whoHasLeft(results);
    emit over();
    return results;
}

void GameNetwork::sendReady(TodoEnum code, StateEnum state) const {
    const auto room = Table::room();
    const auto user = Table::ownUser();
    if (room && user)
        send(code, state, Room{.Id = room->Id, .AdminUserId = room->AdminUserId}, User{.Id = user->Id});
}

void GameNetwork::post(const ObjectForSend& message) const {
    if (peer)
        peer(message);
    else if (Network::SocketService::IsInitialized())
        Network::SocketService::Instance().Send(message);
    else
        VelkLog::Warning(QStringLiteral("There is no connection to the server"));
}
