#include "support/TestEnvironment.h"
#include "support/window/VirtualDisplay.h"

#include <QApplication>
#include <clocale>
#include <cstdio>
#include <gmock/gmock.h>

extern "C" [[gnu::weak]] void __lsan_do_leak_check();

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
    const int result = RUN_ALL_TESTS();
    std::fflush(nullptr);
    // Now, while the OpenGL driver is loaded: later its memory could not be told from ours.
    if (__lsan_do_leak_check)
        __lsan_do_leak_check();
    return result;
}
