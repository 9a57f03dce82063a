#pragma once

#include "Core/Records/Shape.h"

#include <QStringList>
#include <memory>

//! The texts that a message carries. Copies share one list: what is appended to one, all have. snapshot()
//! gives a list of its own. Never null; a null in JSON reads as empty.
class PayloadList {
public:
    PayloadList() : m_texts(std::make_shared<QStringList>()) {}
    PayloadList(std::initializer_list<QString> texts) : m_texts(std::make_shared<QStringList>(texts)) {}
    PayloadList(const QStringList& texts) : m_texts(std::make_shared<QStringList>(texts)) {}

    qsizetype size() const { return m_texts->size(); }
    bool isEmpty() const { return m_texts->isEmpty(); }
    const QString& operator[](qsizetype index) const { return m_texts->at(index); }
    auto begin() const { return m_texts->cbegin(); }
    auto end() const { return m_texts->cend(); }
    void append(const QString& text) { m_texts->append(text); }

    PayloadList snapshot() const { return PayloadList(*m_texts); }
    QVariant toQml() const { return *m_texts; }

private:
    friend class records::ShapeFor<PayloadList>;
    std::shared_ptr<QStringList> m_texts;
};

template <>
class records::ShapeFor<PayloadList> final : public ValueShape<PayloadList> {
public:
    void write(const void* value, JsonWriter& out) const override {
        shapeOf<QStringList>()->write(in(value).m_texts.get(), out);
    }
    void readNull(void* value) const override { in(value) = PayloadList(); }
    Slot beginArray(void* value) const override {
        in(value) = PayloadList();
        return {in(value).m_texts.get(), shapeOf<QStringList>()};
    }
};
