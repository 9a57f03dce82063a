#include <gtest/gtest.h>

#include <QCoreApplication>

//! Threads and sockets need an application; gtest_main brings none.
class ApplicationEnvironment : public testing::Environment {
    int m_count = 1;
    char m_name[9] = "platform";
    char* m_arguments[2] = {m_name, nullptr};
    QCoreApplication m_application{m_count, m_arguments};
};
static const auto* environment = testing::AddGlobalTestEnvironment(new ApplicationEnvironment);
