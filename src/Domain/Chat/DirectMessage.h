#pragma once

#include <QCoro/QCoroTask>

//! Opens the conversation with a user, from the game at hand if there is one, and tells whether that worked.
QCoro::Task<bool> openDirectMessage(int userId);
