#include "shell/app/CZeltoApp.h"

int main(int argc, char** argv)
{
    // Without an application object, which needs a display.
    if (zelto::CZeltoCommandLineInfo::Parse(QStringList(argv + 1, argv + argc)).help) {
        std::fputs(qPrintable(zelto::CZeltoCommandLineInfo::Usage()), stdout);
        return EXIT_SUCCESS;
    }
    zelto::CZeltoApp::PrepareProcess();
    return zelto::CZeltoApp(argc, argv).Run();
}
