#pragma once

#include <QCoro/QCoroTask>

#include <optional>

namespace api {

//! One member of a record that is still to come; its default when the record is absent.
template <class Record, class Member>
QCoro::Task<Member> memberOf(QCoro::Task<std::optional<Record>> call, Member Record::*member) {
    const std::optional<Record> record = co_await std::move(call);
    co_return record ? (*record).*member : Member();
}

} // namespace api
