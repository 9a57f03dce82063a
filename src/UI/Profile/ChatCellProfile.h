#pragma once

#include <QString>

//! The avatar of a chat row.
class IChatCellProfile {
public:
    virtual ~IChatCellProfile() = default;
    virtual void BindUser(int userId, const QString& avatarUrl) = 0;
};
