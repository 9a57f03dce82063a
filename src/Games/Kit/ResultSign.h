#pragma once

#include <QQuickItem>

//! Lies in each page that shows how a match has ended, and so tells the rest of the table that it has.
class ResultSign : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit ResultSign(QQuickItem* parent = nullptr);
    ~ResultSign() override;

    static bool isAnyShown();
};
