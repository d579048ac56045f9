#pragma once

#include "shell/app/CZeltoCommandLineInfo.h"

#include <QApplication>

#include <memory>

namespace zelto {

class CMainFrame;
class CSplashWnd;
class SingleInstance;
class UserInterface;
struct ProgramServices;

/// The program from its start to its end.
class CZeltoApp : public QApplication {
    Q_OBJECT

public:
    /// What has to be settled before there is an application object.
    static void PrepareProcess();

    CZeltoApp(int& argc, char** argv);
    ~CZeltoApp() override;

    /// Answers the exit status.
    int Run();

private:
    /// When it is not, the running instance has been handed the file.
    bool IsFirstInstance();
    // These four answer false when the program cannot run, and have told the user why.
    bool InitInstance();
    bool CheckPlatform();
    bool CheckDisplay();
    bool CreateMainFrame();
    /// The steps that wait until the window is on the screen.
    void FinishStartup();
    void ShowTipAtStartup();
    void NoteInstalledBuild() const;
    void OnLoadInitialScene();
    void OnStartedAgain(const QString& path);
    void OpenPassedFile(const QString& path);
    void SetSplashStatus(const QString& text);
    void CloseSplash();
    void ExitInstance();

    CZeltoCommandLineInfo m_commandLine;
    std::string m_homeFolder;
    std::unique_ptr<SingleInstance> m_singleInstance;
    std::unique_ptr<CSplashWnd> m_splash;
    std::unique_ptr<UserInterface> m_user;
    std::unique_ptr<ProgramServices> m_services;
    std::unique_ptr<CMainFrame> m_frame;
    bool m_started = false;
};

} // namespace zelto
