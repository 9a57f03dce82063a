#pragma once

#include <QQuickItem>

//! Lies in each page that shows how a match has ended, and so tells the rest of the table that it has. The
//! page comes unasked: a finger that is still tapping at the table doesn't close it.
class ResultSign : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit ResultSign(QQuickItem* parent = nullptr);
    ~ResultSign() override;

    static bool isAnyShown();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
};
