#include "support/TestEnvironment.h"
#include "support/window/VirtualDisplay.h"

#include <QApplication>
#include <clocale>
#include <gmock/gmock.h>

int main(int argc, char** argv)
{
    testing::InitGoogleMock(&argc, argv);
    if (GTEST_FLAG_GET(list_tests))
        return RUN_ALL_TESTS();

    const zelto::test::TestEnvironment environment;
    const zelto::test::VirtualDisplay display;
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    const QApplication application(argc, argv);
    std::setlocale(LC_NUMERIC, "C");
    return RUN_ALL_TESTS();
}
