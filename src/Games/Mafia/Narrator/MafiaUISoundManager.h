#pragma once

#include "Games/Kit/TableWidget.h"

#include <functional>

//! Speaks for the narrator. There are no recordings: an announcement is a line on the screen with a short
//! sound, for as long as it takes to read it. Announcements are not queued; each has its own continuation.
class MafiaUISoundManager : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! Empty between announcements.
    Q_PROPERTY(QString caption MEMBER m_caption NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Clips are the words of an announcement; empty ones are passed over.
    void PlaySound(const QStringList& clips, std::function<void()> callback = {});

    static constexpr double AnnouncementTime = 3;

private:
    host::Routine announce(int number, std::function<void()> callback);

    QString m_caption;
    int m_announcements = 0;
};
