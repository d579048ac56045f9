#pragma once

#include <QObject>

#include <string>

class QProcess;

namespace zelto {

/// A `pvengine` that this program starts. It ends with this object, or with this program.
class EngineProcess : public QObject {
    Q_OBJECT

public:
    EngineProcess();
    ~EngineProcess() override;

    /// True as well when it is running already.
    bool Start(const std::string& program, const std::string& workingFolder, const QStringList& arguments = {});
    bool IsRunning() const;

signals:
    /// `output` is what it wrote to standard output.
    void ended(int exitCode, const std::string& output);

private:
    QProcess* m_process;
};

} // namespace zelto
