#include "shell/app/CZeltoApp.h"

int main(int argc, char** argv)
{
    zelto::CZeltoApp::PrepareProcess();
    return zelto::CZeltoApp(argc, argv).Run();
}
