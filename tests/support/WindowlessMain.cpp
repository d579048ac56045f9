/*
 * Runs the tests under a Qt application without windows, made after the environment so that it
 * starts with the private folders and locale.
 */
#include "support/TestEnvironment.h"

#include <QCoreApplication>
#include <gmock/gmock.h>

int main(int argc, char** argv)
{
    testing::InitGoogleMock(&argc, argv);
    const zelto::test::TestEnvironment environment;
    const QCoreApplication application(argc, argv);
    return RUN_ALL_TESTS();
}
