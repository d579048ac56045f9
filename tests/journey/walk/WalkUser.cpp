#include "journey/walk/WalkUser.h"

#include "foundation/files/FileSelectorType.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "journey/walk/Hands.h"
#include "support/Dice.h"
#include "support/TestFiles.h"

#include <QEventLoop>
#include <QFileDialog>
#include <QLineEdit>

#include <filesystem>

namespace zelto::test {
namespace {

constexpr char kOwnFolder[] = "Walk/";

/// What is posted gets delivered while a real one is open.
void RunLoopOfDialog()
{
    QEventLoop loop;
    QMetaObject::invokeMethod(&loop, &QEventLoop::quit, Qt::QueuedConnection);
    loop.exec();
}

} // namespace

WalkUser::WalkUser(Dice& dice, std::string home) : m_dice(dice), m_home(std::move(home))
{
    for (const char* picture : {"terrain/grey8.png", "imaging/rgb.png", "imaging/orange.jpg"})
        WriteFile(m_home + kOwnFolder + picture, ReadFile(DataFile(picture)));
    WriteFile(m_home + kOwnFolder + "roof.obj", "v 0 0 0\nv 1 0 0\nv 1 1 0\nv 0 1 0\nv 0 0 1\nf 4 3 2 1\nf 1 2 5\n");
}

MessageAnswer WalkUser::ShowMessage(MessageIcon, MessageButtons buttons, std::string_view text)
{
    using enum MessageAnswer;
    Narrate("    message: " + ToQString(text).simplified().left(120));
    RunLoopOfDialog();
    switch (buttons) {
    case MessageButtons::OkCancel: return m_dice.Pick({Ok, Ok, Cancel});
    case MessageButtons::YesNo: return m_dice.Pick({Yes, Yes, No});
    case MessageButtons::YesNoCancel: return m_dice.Pick({Yes, No, Cancel});
    case MessageButtons::RetryCancel: return m_dice.Pick({Retry, Cancel});
    case MessageButtons::AbortRetryIgnore: return m_dice.Pick({Abort, Retry, Ignore});
    default: return Ok;
    }
}

std::optional<std::string> WalkUser::AskFile(std::string_view, const FileSelectorType& kind, std::string_view,
                                             FileFlags flags)
{
    RunLoopOfDialog();
    const std::string path = m_dice.OneIn(10)     ? ""
                             : flags & SaveDialog ? PickFileToWrite(kind.extension)
                                                  : PickFileToRead(kind.filter);
    Narrate("    file: " + ToQString(path).mid(std::ssize(m_home)));
    return path.empty() ? std::nullopt : std::optional(path);
}

void WalkUser::Answer(QFileDialog& dialog)
{
    std::string path = m_home + kOwnFolder;
    if (dialog.fileMode() == QFileDialog::AnyFile)
        path = PickFileToWrite("txt");
    else if (dialog.fileMode() != QFileDialog::Directory)
        path = PickFileToRead(dialog.nameFilters().join(' ').toStdString());
    if (path.empty() || m_dice.OneIn(4))
        return dialog.reject();
    Narrate("    file: " + ToQString(path).mid(std::ssize(m_home)));
    if (auto* name = dialog.findChild<QLineEdit*>("fileNameEdit")) {
        name->setText(ToQString(path));
        static_cast<QDialog&>(dialog).accept();
    }
}

std::string WalkUser::PickFileToWrite(const std::string& extension)
{
    return m_home + kOwnFolder + m_dice.Pick({"one.", "two.", "three."}) + extension;
}

std::string WalkUser::PickFileToRead(const std::string& filter)
{
    constexpr std::uintmax_t kLargestFile = 200'000;
    const bool takesAny = m_dice.OneIn(10);
    const std::string patterns = ToLower(filter);
    std::vector<std::string> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(m_home)) {
        const std::string extension = ToLower(entry.path().extension().string());
        const bool fits = !extension.empty() && patterns.find('*' + extension) != std::string::npos;
        if ((takesAny || fits) && entry.is_regular_file() && entry.file_size() <= kLargestFile)
            paths.push_back(entry.path());
    }
    std::ranges::sort(paths);
    return paths.empty() ? "" : m_dice.Pick(paths);
}

} // namespace zelto::test
