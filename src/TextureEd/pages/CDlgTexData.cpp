#include "TextureEd/pages/CDlgTexData.h"

#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/Keyboard.h"
#include "controls/number/CNumericEdit.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "foundation/Maths.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/files/Stream.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "materials/tree/CTreeModel.h"
#include "model/SceneContext.h"

#include <QApplication>

namespace zelto {

namespace {

/// What a record holds of a file's name.
constexpr size_t kMaxFileNameBytes = 254;

/// `Equals` would overlook a color's ranges, and the hue of a grey.
std::string RecordOf(const CTreeData& node)
{
    Stream stream;
    stream.OpenDefault(StreamMode::WriteBinary);
    node.Write(stream);
    return std::string(stream.GetBuffer());
}

} // namespace

CDlgTexData::CDlgTexData(const QString& title, const PageHost& host)
    : CDialogBaseNoObject(title, *this, &host.widget), m_host(host)
{
    SetHelpTopic(*this, HelpTopic::Materials);
    GetForm().UseOptions(host.context.state);
    GetForm().SetActive(false);
    hide();
}

void CDlgTexData::SetData(const CTreeModel& model, const CTreePosition& position)
{
    m_item = &model.GetItemAt(position);
    m_parentItem = &model.GetParentItemAt(position);
    m_workingCopy = m_item->GetData().Clone();
    m_position = position;
    OnWorkingCopyChanged();
    GetForm().SetActive(true);
    GetForm().Reload();
}

void CDlgTexData::ClearData()
{
    GetForm().SetActive(false);
    m_workingCopy.reset();
    m_item = m_parentItem = nullptr;
    OnWorkingCopyChanged();
}

void CDlgTexData::Flush()
{
    if (isAncestorOf(QApplication::focusWidget()))
        CommitTyping();
}

void CDlgTexData::Edit(Changes, const std::function<void()>& write)
{
    if (m_dragging)
        return write();
    const std::string before = RecordOf(*m_workingCopy);
    write();
    if (m_workingCopy && RecordOf(*m_workingCopy) != before)
        ApplyNow();
}

void CDlgTexData::EndLiveChange()
{
    if (std::exchange(m_dragging, false) && m_workingCopy)
        ApplyNow();
}

void CDlgTexData::ApplyNow()
{
    m_host.onDataChanged(m_workingCopy->Clone(), CTreePosition(m_position));
}

void CDlgTexData::Refuse(const QString& reason) const
{
    GetContext().user.Tell(reason.toStdString(), MessageIcon::Warning);
}

Form::Row<QWidget> CDlgTexData::AddVector(const QString& key, const QString& caption, Range range,
                                          Binding<Vector3> vector, int count)
{
    static constexpr std::pair<char, double Vector3::*> kParts[] = {
        {'X', &Vector3::x}, {'Y', &Vector3::y}, {'Z', &Vector3::z}};
    // Three of them must fit beside a caption, however many decimals they take.
    const int leastWidth = fontMetrics().horizontalAdvance("-00.000");
    return GetForm().Line(caption, [&] {
        for (const auto& [letter, part] : std::span(kParts).first(count)) {
            const auto get = [vector, part = part] { return vector.get().*part; };
            const auto set = [vector, part = part](double value) {
                Vector3 changed = vector.get();
                changed.*part = value;
                vector.set(changed);
            };
            GetForm().Number(key + letter, QChar(letter), range.Soft(), {get, set})->setMinimumWidth(leastWidth);
        }
    });
}

Form::Row<QWidget> CDlgTexData::AddFile(const FilePrompt& prompt, Binding<std::string> path)
{
    auto* button = new CCtrlBitmapButton(Icon("file-open"), tr("Choose a file"));
    connect(button, &QAbstractButton::clicked, this, [this, prompt, path] { Browse(prompt, path); });
    return GetForm().Line(tr("Filename:"), [&] {
        GetForm().Label("fileName", {}, [path] { return ToQString(FileNameOf(path.get())); });
        GetForm().Custom("browse", {}, button).Narrow();
    });
}

void CDlgTexData::Browse(const FilePrompt& prompt, const Binding<std::string>& path)
{
    CommitTyping();
    std::string chosen = path.get();
    if (!GetContext().files.PromptForFilename(chosen, prompt, FileMustExist) || !m_workingCopy || chosen == path.get())
        return;
    if (ToStoredText(chosen).size() > kMaxFileNameBytes)
        return Refuse(tr("The path of this file is longer than the %1 bytes that can be saved with a material. Please "
                         "move the file to a folder with a shorter path.")
                          .arg(kMaxFileNameBytes));
    GetForm().Commit(Change::Value, [&] { path.set(chosen); });
}

} // namespace zelto
