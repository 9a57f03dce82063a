#include <gtest/gtest.h>

#include <QCoreApplication>

#include <optional>

//! Threads and sockets need an application; gtest_main brings none. It lives within main(), as Qt wants it.
class ApplicationEnvironment : public testing::Environment {
    void SetUp() override { m_application.emplace(m_count, m_arguments); }
    void TearDown() override { m_application.reset(); }

    int m_count = 1;
    char m_name[9] = "platform";
    char* m_arguments[2] = {m_name, nullptr};
    std::optional<QCoreApplication> m_application;
};
static const auto* environment = testing::AddGlobalTestEnvironment(new ApplicationEnvironment);
