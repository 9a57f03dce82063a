#pragma once

#include "Core/Records/Model/Social.h"
#include "UI/Developer/ApiHarness.h"

class StickerApi;

//! Tries the calls of the sticker API against the server.
class StickerApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString mode MEMBER mode)
    Q_PROPERTY(QString emoji MEMBER emoji)
    Q_PROPERTY(int packId MEMBER packId)
    Q_PROPERTY(bool filterPackDetailByMode MEMBER filterPackDetailByMode)
    Q_PROPERTY(int stickerId MEMBER stickerId)
    Q_PROPERTY(bool sendExpectedPrice MEMBER sendExpectedPrice)
    Q_PROPERTY(qint64 expectedPrice MEMBER expectedPrice)
    Q_PROPERTY(int expectedMainUnitId MEMBER expectedMainUnitId)
    //! With commas between them.
    Q_PROPERTY(QString favoriteStickerIds READ favoriteText WRITE setFavoriteText)
    Q_PROPERTY(bool allowClearFavorites MEMBER allowClearFavorites)
    Q_PROPERTY(qint64 conversationId MEMBER conversationId)
    Q_PROPERTY(qint64 roomId MEMBER roomId)
    Q_PROPERTY(qint64 replyToMessageId MEMBER replyToMessageId)
    Q_PROPERTY(QString roomText MEMBER roomText)

public:
    using ApiHarness::ApiHarness;

    QString mode = QStringLiteral("normal");
    QString emoji; //!< narrows the list of packs; blank for all
    int packId = 1, stickerId = 1;
    bool filterPackDetailByMode = true;

    bool sendExpectedPrice = true;
    qint64 expectedPrice = 100;
    int expectedMainUnitId = 1; //!< 1 coin, 2 gem

    //! Takes the place of all favourites of the mode: at most 30, none twice.
    List<int> favoriteStickerIds;
    //! An empty list would clear them; off unless that is the test.
    bool allowClearFavorites = false;

    qint64 conversationId = 0, roomId = 0;
    qint64 replyToMessageId = 0; //!< sent when above 0
    QString roomText = QStringLiteral("hi");

protected:
    void onCreated() override;

private:
    static QString failure(const QString& label, const ApiOutcome& result);
    QString favoriteText() const;
    void setFavoriteText(const QString& text);
    void addCatalogue();
    void addFavourites();
    void addSends();
    QCoro::Task<> TestPurchase();
    //! Makes the call unless `missing` says what it needs.
    QCoro::Task<> send(const QString& label, const QString& missing,
                       std::function<QCoro::Task<ApiResult<Velk::Model::Social::MessageDto>>()> call);
    std::optional<qint64> reply() const {
        return replyToMessageId > 0 ? std::optional(replyToMessageId) : std::nullopt;
    }

    std::shared_ptr<StickerApi> _api;
};
