#pragma once

#include "UI/Theme/Picture.h"

#include <QCoro/QCoroTask>

//! A picture of the server by its path, from the device where it was shown before. Until it is there, and
//! where there is none, `source` shows what it was set to. One that could not be had is asked for again when
//! the item is next shown, or the app next connects.
class ServerPicture : public Picture {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString path READ path WRITE setPath NOTIFY pathChanged)

public:
    using Picture::Picture;
    QString path() const { return m_path; }
    void setPath(const QString& path);

signals:
    void pathChanged();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void loadUnlessThere();
    static QCoro::Task<> load(QPointer<ServerPicture> self, QString path);

    QString m_path;
    QString m_fallback;
    bool m_isLoaded = false, m_isLoading = false;
    bool m_hasFailed = false; //!< ever
};
