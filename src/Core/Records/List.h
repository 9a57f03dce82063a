#pragma once

#include <QList>

//! A list that, like QString, tells "null" from "empty": a null list is left out of JSON, an empty one is
//! written as []. A new List is null; it stops being so with its first element, on assignment of a QList,
//! or by emptyList(). Use a plain QList for members that are never null.
template <class T>
class List : public QList<T> {
public:
    List() = default;
    List(std::initializer_list<T> values) : QList<T>(values), m_given(true) {}
    List(const QList<T>& values) : QList<T>(values), m_given(true) {}
    List(QList<T>&& values) noexcept : QList<T>(std::move(values)), m_given(true) {}
    List(const List&) = default;
    List(List&&) noexcept = default;
    List& operator=(const List&) = default;
    List& operator=(List&&) noexcept = default;

    static List emptyList() { return List(QList<T>()); }

    bool isNull() const { return !m_given && this->isEmpty(); }
    //! Removes the elements; the list is empty afterwards, not null.
    void clear() {
        QList<T>::clear();
        m_given = true;
    }

private:
    bool m_given = false;
};
