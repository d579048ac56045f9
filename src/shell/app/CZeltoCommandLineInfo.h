#pragma once

#include <QStringList>

namespace zelto {

/// What the command line asks for.
struct CZeltoCommandLineInfo {
    /// `arguments` are without the program's name.
    static CZeltoCommandLineInfo Parse(const QStringList& arguments);
    static QString Usage();

    QString scene;
    QString picturesFolder; ///< Not empty: render the scene, leave pictures there and exit.
    bool errorLog = false;
    bool startLog = false;
    bool traceLog = false;
    bool pluginLog = false;
    bool help = false;
    QString error; ///< Why the command line cannot be used; empty when it can.
};

} // namespace zelto
