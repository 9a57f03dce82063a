/*
 * Holds the state of the log console and the list model that QML draws its lines from. The start
 * values are copied into the live switches when the component starts, and changing them later has
 * no effect on those. QML rereads the properties on the one `changed` signal, while the rows stay
 * the same object and report their own insertions and removals.
 */
#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Logging/VelkLogSystem.h"

#include <QAbstractListModel>
#include <QColor>

//! The shown log lines: filtered, repeats counted.
class LogRowsModel : public QAbstractListModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("made by the console")

public:
    // Starts above Qt::UserRole, so the roles don't clash with Qt's own.
    enum Role { Text = Qt::UserRole + 1, Color, Boxed };
    struct Row {
        QString text;
        QColor color;
        bool boxed;
        // The model finds the rows that may stay by this comparison, so a new field that affects
        // the display must take part in it.
        bool operator==(const Row&) const = default;
    };
    // Expects the full history each time, oldest entry first, not just the new lines.
    void show(const std::vector<LogEntry>& history, const QString& filter, bool collapse);

    int rowCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

private:
    // Makes `rows` the content with as few row signals as it can.
    void replace(std::vector<Row> rows);

    std::vector<Row> m_rows;
};

//! A developer overlay of the captured log. Opens with a key or a tap of several fingers at once.
class VelkInGameConsole : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int toggleKey MEMBER toggleKey)
    Q_PROPERTY(int mobileTouchCount MEMBER mobileTouchCount NOTIFY changed)
    Q_PROPERTY(bool showOnStartup MEMBER showOnStartup)
    Q_PROPERTY(bool collapseOnStart MEMBER collapseOnStart)
    Q_PROPERTY(bool autoScrollOnStart MEMBER autoScrollOnStart)
    Q_PROPERTY(int fontSize MEMBER fontSize)
    Q_PROPERTY(bool show READ isOpen WRITE setOpen NOTIFY changed)
    Q_PROPERTY(bool collapse READ collapse WRITE setCollapse NOTIFY changed)
    Q_PROPERTY(bool autoScroll READ autoScroll WRITE setAutoScroll NOTIFY changed)
    Q_PROPERTY(QString searchFilter READ searchFilter WRITE setSearchFilter NOTIFY changed)
    Q_PROPERTY(QString notice READ notice NOTIFY changed)
    Q_PROPERTY(QString sessionId READ sessionId NOTIFY changed)
    Q_PROPERTY(LogRowsModel* rows READ rows CONSTANT)

public:
    using SceneComponent::SceneComponent;

    int toggleKey = Qt::Key_QuoteLeft;
    // Exactly this many, not at least.
    int mobileTouchCount = 3;
    bool showOnStartup = false;
    bool collapseOnStart = true;
    bool autoScrollOnStart = true;
    int fontSize = 0; //!< 0: from the screen's width

    bool isOpen() const { return m_show; }
    void setOpen(bool open);
    bool collapse() const { return m_collapse; }
    void setCollapse(bool collapse);
    bool autoScroll() const { return m_autoScroll; }
    void setAutoScroll(bool autoScroll);
    QString searchFilter() const { return m_searchFilter; }
    void setSearchFilter(const QString& filter);
    //! What stands in place of the rows when there are none.
    QString notice() const;
    QString sessionId() const;
    // Belongs to the console and lives as long as it does.
    LogRowsModel* rows() { return &m_rows; }

    //! Pixels of a label's text on a screen this wide.
    Q_INVOKABLE int labelSize(int screenWidth) const;
    Q_INVOKABLE void clear();
    Q_INVOKABLE void copyPath();
    Q_INVOKABLE void CopyAllLogsToClipboard();

signals:
    void changed();

protected:
    void onStarted() override;
    void onFrame() override;

private:
    void update();

    // `m_collapse` and `m_autoScroll` hold only until onStarted sets them from the start values.
    bool m_show = false, m_collapse = true, m_autoScroll = true;
    QString m_searchFilter;
    LogRowsModel m_rows;
    // Kept so that closing can end the connection; before the first opening it is empty and
    // disconnecting it does nothing.
    QMetaObject::Connection m_history;
};
