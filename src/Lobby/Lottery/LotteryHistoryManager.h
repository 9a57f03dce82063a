#pragma once

#include "Core/Records/Lottery.h"
#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>
#include <QVariantList>

//! The lotteries that are over, and who won their prizes. It is read once; after a failure, the next time
//! that it is shown.
class LotteryHistoryManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isLoading READ isLoading NOTIFY changed)
    //! The server has answered, and no lottery is over yet.
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed)
    //! Events with `title`, `ticketCount`, `startDate`, `endDate`, `gameIcon` and up to five `prizes`, each
    //! with `name`, `picture` and `winner`, a user or null.
    Q_PROPERTY(QVariantList blocks READ blocks NOTIFY changed)

public:
    using SceneComponent::SceneComponent;

    const QList<LotteryHistoryDto>& Lotteries() const { return _lotteries; }
    bool isLoading() const { return m_isLoading; }
    bool isEmpty() const { return !_lotteries.isNull() && _lotteries.isEmpty(); }
    QVariantList blocks() const { return m_blocks; }

    //! Who won the prize at this place; null for nobody.
    static const LotteryWinnerItemDto* FindWinnerForPrize(const LotteryHistoryDto& lottery, int prizeIndex);
    //! A date of the server in the Persian calendar; what is none stays as it is.
    static QString FormatDate(const QString& rawDate);

signals:
    void changed();

protected:
    void onShown() override;

private:
    QCoro::Task<> LoadAndBuildLotteryHistory();
    static QVariantMap block(const LotteryHistoryDto& lottery);

    List<LotteryHistoryDto> _lotteries;
    QVariantList m_blocks;
    bool m_isLoading = false;
};
