/*
 * Turns the log history into coloured rows and runs the console that shows them. A key, a tap or
 * QML opens the console, which then listens to the log system; each change of the history, the
 * filter or the collapse switch leads to update(), which has the model work out all rows afresh.
 * The model compares them with the rows it holds and reports only the differences, so that a view
 * need not start over with every new line.
 */
#include "Logging/VelkInGameConsole.h"

#include "Core/Device/AppDevice.h"
#include "Host/Input/Input.h"
#include "Logging/LogMarkup.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using host::LogKind;

static QColor colorOf(LogKind kind) {
    switch (kind) {
    case LogKind::Assert:
        return QColor::fromRgbF(0, 1, 1);
    case LogKind::Error:
    case LogKind::Exception:
        return QColor::fromRgbF(1, 0.3f, 0.3f);
    case LogKind::Warning:
        return QColor::fromRgbF(1, 0.85f, 0.2f);
    case LogKind::Log:
        break;
    }
    return Qt::white;
}

// Builds one row for each entry that passes the filter. With collapse on, three equal messages in
// a row give the first one's row and a grey "repeated 2 time(s)" row.
void LogRowsModel::show(const std::vector<LogEntry>& history, const QString& filter, bool collapse) {
    // A filter of blanks only counts as none.
    const QString wanted = filter.trimmed().toLower();
    std::vector<Row> rows;
    const LogEntry* previous = nullptr;
    int repeats = 0;
    const auto tellRepeats = [&] {
        if (repeats) rows.push_back({QString("    (repeated %1 time(s))").arg(repeats), Qt::gray, false});
        repeats = 0;
    };
    for (const LogEntry& entry : history) {
        if (!wanted.isEmpty() && !entry.message.toLower().contains(wanted)) continue;
        // Compares the bare messages, not the formatted ones on display. Entries that the filter
        // hides don't end a run, as `previous` is the last one that got a row.
        if (collapse && previous && previous->message == entry.message) {
            ++repeats;
            continue;
        }
        tellRepeats();
        rows.push_back({logMarkupToStyledText(entry.formattedMessage), colorOf(entry.type),
                        entry.type == LogKind::Error || entry.type == LogKind::Exception});
        previous = &entry;
    }
    // A run that lasts to the end of the history has no later entry to write its count.
    tellRepeats();
    replace(std::move(rows));
}

//! Lines go at the top and come at the end. Those that stay keep their place on the screen.
void LogRowsModel::replace(std::vector<Row> rows) {
    // Counts how many rows are equal, one after the other, from `from` in the old list and
    // `freshFrom` in the new one.
    const auto common = [&](size_t from, size_t freshFrom) {
        if (freshFrom > rows.size()) return size_t(0);
        const auto start = rows.begin() + long(freshFrom);
        return size_t(std::mismatch(m_rows.begin() + long(from), m_rows.end(), start, rows.end()).second -
                      start);
    };
    // Two rows may begin anew: a repeated line that loses its first one, and its count.
    // The last row may have changed: it counts repeats.
    size_t gone = 0, head = 0;
    // Tests whether the old rows, without their first `gone`, continue in the new list after
    // `head` new rows; all but the last must match. Old A, B, C and new B, C, D align at gone 1,
    // head 0. Old A, "repeated 2", B and new A, "repeated 1", B align at gone 2, head 2.
    const auto isAligned = [&] {
        for (head = 0; head <= std::min<size_t>(gone, 2); ++head)
            if (const size_t same = common(gone, head); same > 0 && same + 1 >= m_rows.size() - gone)
                return true;
        head = 0;
        return false;
    };
    // If nothing aligns, `gone` ends at the full size and the list is filled anew.
    while (gone < m_rows.size() && !isAligned())
        ++gone;
    if (gone > 0) {
        beginRemoveRows({}, 0, int(gone) - 1);
        m_rows.erase(m_rows.begin(), m_rows.begin() + long(gone));
        endRemoveRows();
    }
    if (head > 0) {
        beginInsertRows({}, 0, int(head) - 1);
        m_rows.insert(m_rows.begin(), rows.begin(), rows.begin() + long(head));
        endInsertRows();
    }
    // Counted again, since the top of the old list has changed by now. What follows the equal rows
    // is removed, such as an outdated repeat count.
    const size_t kept = common(0, 0);
    if (kept < m_rows.size()) {
        beginRemoveRows({}, int(kept), int(m_rows.size()) - 1);
        m_rows.resize(kept);
        endRemoveRows();
    }
    // An insertion of no rows must not be announced to the views.
    if (kept == rows.size()) return;
    beginInsertRows({}, int(kept), int(rows.size()) - 1);
    // Takes over the whole new list; its first `kept` rows equal those already there, so only the
    // rest counts as inserted.
    m_rows = std::move(rows);
    endInsertRows();
}

int LogRowsModel::rowCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : int(m_rows.size());
}

QVariant LogRowsModel::data(const QModelIndex& index, int role) const {
    const Row& row = m_rows.at(size_t(index.row()));
    switch (role) {
    case Text:
        return row.text;
    case Color:
        return row.color;
    case Boxed:
        return row.boxed;
    default:
        return {};
    }
}

QHash<int, QByteArray> LogRowsModel::roleNames() const {
    return {{Text, "line"}, {Color, "lineColor"}, {Boxed, "boxed"}};
}

void VelkInGameConsole::onStarted() {
    m_collapse = collapseOnStart;
    m_autoScroll = autoScrollOnStart;
    setOpen(showOnStartup);
    // setOpen returns early when the console stays closed, so the start values are announced here.
    emit changed();
}

void VelkInGameConsole::onFrame() {
    const host::Input* input = host::Input::instance();
    if (!input) return;
    if (input->wentDown(toggleKey)) setOpen(!m_show);
    const auto touches = input->touches();
    // The fingers must all land in the same frame; one that already rests on the screen prevents
    // the toggle.
    if (int(touches.size()) == mobileTouchCount &&
        std::all_of(touches.begin(), touches.end(), [](const auto& touch) { return touch.began; }))
        setOpen(!m_show);
}

void VelkInGameConsole::setOpen(bool open) {
    if (open == m_show) return;
    m_show = open;
    // A closed console doesn't listen, so new log lines cost it nothing.
    disconnect(m_history);
    if (open && VelkLogSystem::Instance())
        m_history = connect(VelkLogSystem::Instance(), &VelkLogSystem::historyChanged, this,
                            &VelkInGameConsole::update);
    // Fills the rows on opening, as the history may have grown meanwhile; on closing it only
    // announces the change.
    update();
}

void VelkInGameConsole::setCollapse(bool collapse) {
    m_collapse = collapse;
    update();
}

void VelkInGameConsole::setAutoScroll(bool autoScroll) {
    m_autoScroll = autoScroll;
    emit changed();
}

void VelkInGameConsole::setSearchFilter(const QString& filter) {
    if (filter == m_searchFilter) return;
    m_searchFilter = filter;
    update();
}

void VelkInGameConsole::update() {
    if (const VelkLogSystem* log = VelkLogSystem::Instance(); log && m_show)
        m_rows.show(log->GetLogHistory(), m_searchFilter, m_collapse);
    emit changed();
}

// Looks at the history and not at the rows, so a filter without a match gives no notice.
QString VelkInGameConsole::notice() const {
    const VelkLogSystem* log = VelkLogSystem::Instance();
    if (!log) return "<font color=\"red\">VelkLogSystem not initialized!</font>";
    return log->GetLogHistory().empty() ? "<i>No logs yet...</i>" : QString();
}

QString VelkInGameConsole::sessionId() const {
    const VelkLogSystem* log = VelkLogSystem::Instance();
    return log ? log->GetSessionId() : QString();
}

int VelkInGameConsole::labelSize(int screenWidth) const {
    // Without a set size, a width of 1080 gives 21 pixels and one of 500 gives the minimum of 12.
    return fontSize >= 1 ? fontSize : std::max(12, screenWidth / 50);
}

void VelkInGameConsole::clear() {
    if (VelkLogSystem* log = VelkLogSystem::Instance()) log->ClearHistory();
}

void VelkInGameConsole::copyPath() {
    const VelkLogSystem* log = VelkLogSystem::Instance();
    if (!log) return;
    const QString path = log->GetLogFilePath();
    if (path.isEmpty()) {
        VelkLog::Warning("Log file path is empty (SaveToFile disabled?).");
        return;
    }
    appDevice().clipboard->setText(path);
    VelkLog::Info("Log file path copied to clipboard: " + path);
}

void VelkInGameConsole::CopyAllLogsToClipboard() {
    const VelkLogSystem* log = VelkLogSystem::Instance();
    if (!log) return;
    const auto history = log->GetLogHistory();
    if (history.empty()) {
        appDevice().clipboard->setText("No logs available.");
        return;
    }
    QString text;
    // Takes the whole history, whatever the filter hides, and leaves the colour tags in the text.
    for (const LogEntry& entry : history)
        text += (entry.formattedMessage.isNull() ? entry.message : entry.formattedMessage) + '\n';
    appDevice().clipboard->setText(text);
    // Logged after the copy, so this line isn't part of it.
    VelkLog::Info(QString("Copied %1 log(s) to clipboard.").arg(history.size()));
}
