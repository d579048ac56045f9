/*
 * Reads the command line into one record and supplies the help text that describes it. Parse goes
 * through the whole list once and does not stop at a problem: it leaves a message in error, where
 * a later problem replaces an earlier one. So error has to be looked at before the other fields
 * are acted on.
 */
#include "shell/app/CZeltoCommandLineInfo.h"

#include <QObject>
#include <QRegularExpression>

namespace zelto {

CZeltoCommandLineInfo CZeltoCommandLineInfo::Parse(const QStringList& arguments)
{
    static const QRegularExpression kSwitchMark("^(--?|/)");

    CZeltoCommandLineInfo info;
    for (qsizetype i = 0; i < arguments.size(); ++i) {
        const QString& argument = arguments[i];
        // The log switches are compared in capitals and without their mark: "-log", "--Log",
        // "/LOG" and a bare "log" all become "LOG". The options further down are compared as they
        // were typed.
        const QString word = argument.toUpper().remove(kSwitchMark);
        if (word == "LOG") {
            info.errorLog = true;
        } else if (word == "STARTLOG") {
            info.errorLog = info.startLog = true;
        } else if (word == "TRACELOG") {
            info.errorLog = info.traceLog = true;
        } else if (word == "PLUGLOG") {
            info.pluginLog = true;
        } else if (argument == "--help" || argument == "-h") {
            info.help = true;
        } else if (argument == "--pictures") {
            // Takes the next argument whatever it looks like, and steps over it. Behind the last
            // argument value() gives an empty string, which ends in the error below.
            info.picturesFolder = arguments.value(++i);
            if (info.picturesFolder.isEmpty())
                info.error = QObject::tr("--pictures needs a folder.");
        } else if (argument.startsWith('-')) {
            info.error = QObject::tr("Unknown option %1.").arg(argument);
        } else if (info.scene.isEmpty()) {
            // The first plain argument wins; further ones are ignored.
            info.scene = argument;
        }
    }
    return info;
}

QString CZeltoCommandLineInfo::Usage()
{
    return QObject::tr("Usage: ZeltoWin [options] [scene.mdl]\n"
                       "\n"
                       "  --pictures <folder>  render the scene, write window.png and render.png there, and exit\n"
                       "  --log                write errors to Zelto.ERR\n"
                       "  --startlog           the same, with the steps of start-up and shut-down\n"
                       "  --tracelog           the same, with commands, and the time that drawing and loading take\n"
                       "  --pluglog            write the loading of plugins to LoadPlugins.log\n"
                       "  --help               show this text\n");
}

} // namespace zelto
