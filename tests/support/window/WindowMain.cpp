#include "support/TestEnvironment.h"
#include "support/window/VirtualDisplay.h"

#include <QApplication>
#include <QTest>
#include <QWindow>
#include <clocale>
#include <cstdio>
#include <gmock/gmock.h>

extern "C" [[gnu::weak]] void __lsan_do_leak_check();

namespace {

/// Newer versions of Qt refuse clicks on a menu that opened before the mouse was seen.
void PutMouseSomewhere()
{
    QWindow window;
    window.resize(2, 2);
    QTest::mouseMove(&window, {1, 1});
}

} // namespace

int main(int argc, char** argv)
{
    testing::InitGoogleMock(&argc, argv);
    if (GTEST_FLAG_GET(list_tests))
        return RUN_ALL_TESTS();

    const zelto::test::TestEnvironment environment;
    const zelto::test::VirtualDisplay display;
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    const QApplication application(argc, argv);
    QApplication::setFont(QFont("DejaVu Sans", 9)); // whatever the desktop's is
    PutMouseSomewhere();
    std::setlocale(LC_NUMERIC, "C");
    const int result = RUN_ALL_TESTS();
    std::fflush(nullptr);
    // Now, while the OpenGL driver is loaded: later its memory could not be told from ours.
    if (__lsan_do_leak_check)
        __lsan_do_leak_check();
    return result;
}
