// Opening, merging, pasting and saving.

#include "editing/EditSession.h"

#include "editing/ChangeQueue.h"
#include "editing/undo/StructureRecords.h"
#include "foundation/SceneMaterials.h"
#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/Stream.h"
#include "foundation/log/Log.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/file/PluginSections.h"
#include "model/file/SceneFile.h"
#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"

namespace zelto {

namespace {

void ReportReadError(UserInterface& user, FileStatus status, const Stream& stream)
{
    QString reason = ToQString(FileStatusText(status, &stream));
    if (status == FileStatus::DosVersion)
        return user.Tell(reason.toStdString(), MessageIcon::Warning);
    if (reason.endsWith('.'))
        reason.chop(1);
    const QString file = stream.GetFileName().empty() ? EditSession::tr("on the clipboard")
                                                      : ToQString(FileNameOf(stream.GetFileName()));
    user.Tell(EditSession::tr("An error occurred while reading the file %1\n\n%2.").arg(file, reason).toStdString(),
              MessageIcon::Error);
}

/// True when all went well.
bool CheckWritten(UserInterface& user, FileStatus status, const Stream& stream)
{
    if (status == FileStatus::Ok)
        return true;
    const QString text =
        EditSession::tr("An error occurred while writing the file %1. The error was '%2'.")
            .arg(ToQString(FileNameOf(stream.GetFileName())), ToQString(FileStatusText(status, &stream)));
    user.Tell(text.toStdString(), MessageIcon::Error);
    return false;
}

void ReportSkippedObjects(UserInterface& user, const LoadReport& report)
{
    if (report.skippedObjects == 0)
        return;
    const QString text = EditSession::tr("The file holds objects of kinds that this program cannot read (%1). "
                                         "They were left out.");
    user.Tell(text.arg(report.skippedObjects).toStdString(), MessageIcon::Warning);
}

void DestroyLostReferences(CZeltoDoc& document, LoadReport& report)
{
    for (ObjectRef* reference : std::exchange(report.lostReferences, {})) {
        ErrorLog("SCENE: Reference [{}] has no target", reference->GetName());
        if (report.activeObject && report.activeObject->IsWithin(*reference))
            report.activeObject = nullptr;
        document.RemoveObject(*reference);
    }
}

} // namespace

void EditSession::ReplaceDocument(std::unique_ptr<CZeltoDoc> document, const SceneExtras& extras)
{
    EndLiveChange();
    SelectObject(nullptr);
    SetHighlightedObject(nullptr);
    emit sceneClosing();
    m_changes->Clear();
    m_undo.Clear();
    m_document.swap(document); // the old one lives until everybody has turned to the new one
    m_document->SetModified(false);
    emit sceneReplaced(extras);
    emit titleChanged();
}

void EditSession::NewScene()
{
    auto document = std::make_unique<CZeltoDoc>(m_context);
    document->StartNew(*m_document);
    ReplaceDocument(std::move(document), {});
}

OpenResult EditSession::OpenScene(const std::string& path, bool keepName)
{
    auto document = std::make_unique<CZeltoDoc>(m_context);
    Stream stream;
    stream.SetFileName(path);
    LoadReport report;
    const FileStatus status = LoadScene(stream, *document, report);

    const bool partlyRead = (status == FileStatus::OutOfMemory || status == FileStatus::StreamError) &&
                            document->CountTopLevelObjects() + document->GetCameraList().GetCount() > 0;
    if (status != FileStatus::Ok && !partlyRead) {
        ReportReadError(m_context.user, status, stream);
        return OpenResult::Failed;
    }

    // What is not whole stays untitled, so that saving cannot put it in the place of the file.
    const bool lacksPlugins = !FindNeededPlugins(report.extras).empty();
    const bool whole = status == FileStatus::Ok && report.skippedObjects == 0 && !lacksPlugins;
    if (whole && keepName)
        document->SetScenePath(path);
    DestroyLostReferences(*document, report);
    ReplaceDocument(std::move(document), report.extras);
    SelectObject(report.activeObject);

    if (status != FileStatus::Ok)
        ReportReadError(m_context.user, status, stream);
    if (!lacksPlugins) // their notice tells of skipped objects
        ReportSkippedObjects(m_context.user, report);
    return whole ? OpenResult::Opened : OpenResult::Damaged;
}

std::optional<EditSession::Merged> EditSession::Merge(Stream& stream)
{
    EndLiveChange();
    CZeltoDoc loaded(m_context);
    LoadReport report;
    if (const FileStatus status = LoadScene(stream, loaded, report); status != FileStatus::Ok) {
        ReportReadError(m_context.user, status, stream);
        return std::nullopt;
    }
    ReportSkippedObjects(m_context.user, report);

    std::vector<std::string> lost;
    for (const ObjectRef* reference : report.lostReferences)
        lost.push_back(reference->GetName());
    if (!lost.empty() && !m_prompts.ConfirmPasteWithout(lost))
        return std::nullopt;
    DestroyLostReferences(loaded, report);
    if (report.isObjectFile && loaded.CountTopLevelObjects() + loaded.GetCameraList().GetCount() == 0)
        return Merged{};

    MaterialMergeRules rules;
    rules.useExisting = GetState().UseTexRefIfSame;
    const bool pasting = stream.GetFileName().empty();
    if (!pasting || !GetState().DontAskTexOnPaste)
        rules.askUseExisting = m_prompts.MakeMaterialQuestion();
    Merged merged{m_document->Merge(loaded, rules), report.activeObject};

    const Batch batch(*this);
    for (Object* object : merged.objects)
        emit objectJoined(object);
    m_changes->Post(nullptr, Change::Tree);
    SetSceneModified();
    emit titleChanged(); // the materials may have marked the scene first
    return merged;
}

bool EditSession::MergeScene(const std::string& path)
{
    Stream stream;
    stream.SetFileName(path);
    const std::optional<Merged> merged = Merge(stream);
    if (merged && merged->active)
        SelectObject(merged->active);
    return merged.has_value();
}

Object* EditSession::PasteObject(const QByteArray& bytes, Group* into)
{
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, {bytes.constData(), std::size_t(bytes.size())});
    const std::vector<Object*> joined = Merge(stream).value_or(Merged{}).objects;
    if (joined.empty())
        return nullptr;

    Object& object = *joined.front();
    if (into && m_document->CanJoin(object, *into) == JoinAnswer::Yes)
        MoveObject(object, {into, into->GetChildCount()});
    else
        SelectObject(&object);
    m_undo.Push(std::make_unique<UndoPaste>(object, std::vector(joined.begin() + 1, joined.end())));
    return &object;
}

bool EditSession::SaveSceneCopy(const std::string& path)
{
    SceneExtras extras;
    if (const BaseObject* selected = GetSelectedObject())
        extras.activeObject = selected->AsObject() ? selected->AsObject() : selected->GetParent()->AsObject();
    emit sceneSaving(extras);
    Stream stream;
    stream.SetFileName(path);
    return CheckWritten(m_context.user, zelto::SaveScene(stream, *m_document, extras), stream);
}

bool EditSession::SaveScene(const std::string& path)
{
    EndLiveChange();
    if (!SaveSceneCopy(path))
        return false;
    m_document->SetScenePath(path);
    m_document->SetModified(false);
    emit titleChanged();
    return true;
}

bool EditSession::SaveObject(const Object& object, const std::string& path)
{
    Stream stream;
    stream.SetFileName(path);
    return CheckWritten(m_context.user, zelto::SaveObject(stream, object), stream);
}

QByteArray EditSession::CopyObject(const Object& object)
{
    Stream stream;
    if (const FileStatus status = zelto::SaveObject(stream, object); status != FileStatus::Ok) {
        m_context.user.Tell(FileStatusText(status, &stream), MessageIcon::Error);
        return {};
    }
    return {stream.GetBuffer().data(), stream.GetLength()};
}

} // namespace zelto
