// Files, undo, other plugins, and small helps.

#include "editing/SceneFiles.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "materials/library/LibraryImport.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/MaterialItems.h"
#include "plugins/callbacks/Records.h"
#include "plugins/callbacks/SceneCallbacks.h"

namespace zelto {

namespace {

// Gives plugins the host's file dialogs and path search, scene and library loading, notifications,
// undo records, access to other plugins' tables, and two helpers for matrices and names. Most
// entries check their pointers, enter the host through CallHost or CallHostToRestructure and
// answer with a result code; the two helpers compute without the host. Text buffers serve as both
// input and output, and must have room for the fixed size that the entry uses. The same file
// functions fill both the scene table and the files table.
FileSelector& GetFileSelector(PluginHost& host)
{
    return host.GetSession().GetContext().files;
}

int LoadFile(int kind, const char* name)
{
    if (!name)
        return ZELTO_ERROR_NULL;
    // Merging a scene or an object file adds to the open document, hence the restructuring call.
    // The name is resolved first, and nothing is loaded unless the resolved file exists.
    return CallHostToRestructure([&](PluginHost& host) -> int {
        const std::string path = GetFileSelector(host).ResolveFile(kind, name);
        if (!FileExists(path))
            return ZELTO_ERROR_NO_FILE;
        if (kind == FileKind::Scene || kind == FileKind::Object)
            return host.GetSession().GetFiles().MergeScene(path) ? ZELTO_OK : ZELTO_ERROR_FAILED;
        // For any other kind, OK only means that the file was found; nothing is read from it.
        if (kind != FileKind::TextureLibrary)
            return ZELTO_OK;
        CTextureDoc* materials = host.GetHandles().GetSceneMaterials();
        // A scene without a material document and a failed import end in the same error. Materials
        // are refreshed only after a successful import.
        const bool imported = materials && ImportMaterials(*materials, path, ImportMode::Merge, nullptr);
        return imported ? RefreshMaterials(host) : ZELTO_ERROR_MATERIAL_FILE;
    });
}

// `buffer` holds the proposed name on entry and the chosen path on success, and must have room for
// ZELTO_PATH_SIZE bytes. It is left as it was when the user cancels.
int PromptForFile(int kind, char* buffer, int flags)
{
    if (!buffer)
        return ZELTO_ERROR_NULL;
    return CallHostToRestructure([&](PluginHost& host) {
        // A kind that the selector does not know is refused before a dialog opens.
        if (!GetFileSelector(host).GetType(kind))
            return ZELTO_ERROR_RANGE;
        // Each plugin flag is translated by itself, so they combine: save together with
        // ask-overwrite opens a Save dialog that has AskOverwrite among its demands.
        const FileFlags demands = (flags & ZELTO_PROMPT_FILE_MUST_EXIST ? FileFlags(FileMustExist) : 0) |
                                  (flags & ZELTO_PROMPT_ASK_OVERWRITE ? FileFlags(AskOverwrite) : 0) |
                                  (flags & ZELTO_PROMPT_PATH_MUST_EXIST ? FileFlags(FolderMustExist) : 0);
        const FileDialog dialog = flags & ZELTO_PROMPT_SAVE ? FileDialog::Save : FileDialog::Open;
        std::string path = PluginText(buffer, ZELTO_PATH_SIZE);
        if (!GetFileSelector(host).PromptForFilename(path, kind, dialog, demands))
            return ZELTO_ERROR_CANCELLED;
        CopyText(buffer, ZELTO_PATH_SIZE, path);
        return ZELTO_OK;
    });
}

int ResolveFile(int kind, char* buffer)
{
    if (!buffer)
        return ZELTO_ERROR_NULL;
    return CallHost([&](PluginHost& host) {
        const std::string path = GetFileSelector(host).ResolveFile(kind, PluginText(buffer, ZELTO_PATH_SIZE));
        // The resolved path is written back even when no such file exists; the result code alone
        // tells the difference.
        CopyText(buffer, ZELTO_PATH_SIZE, path);
        return FileExists(path) ? ZELTO_OK : ZELTO_ERROR_NO_FILE;
    });
}

int NotifyHost(int type, intptr_t /*value*/)
{
    return CallHost([&](PluginHost& host) -> int {
        switch (type) {
        // The write function is empty because the plugin has nothing for the host to write; the
        // call only tells the session of a change to the scene. The redraw cases do the same
        // through Preview.
        case ZELTO_NOTIFY_MODIFIED: host.GetSession().Edit(nullptr, Change::Value, [] {}); return ZELTO_OK;
        case ZELTO_NOTIFY_PAGES:
        case ZELTO_NOTIFY_REDRAW: host.GetSession().Preview(nullptr, Change::Value, [] {}); return ZELTO_OK;
        case ZELTO_NOTIFY_MATERIALS: return RefreshMaterials(host);
        default: return ZELTO_ERROR_NOTIFICATION;
        }
    });
}

int PushUndoRecord(ZeltoPluginUndoRecord* record)
{
    // Besides refusing a bad record, this may lower its version in place, so the host never sees
    // one newer than it knows.
    if (const int refusal = CheckRecord(record, ZELTO_UNDO_VERSION))
        return refusal;
    // The oldest step may fall off the stack, and take objects with it.
    return CallHostToRestructure([&](PluginHost& host) {
        // Only a plugin registered with a scene interface under this id may push a step.
        if (!host.GetManager().Find<SceneInterface>(ToPluginId(record->id)))
            return ZELTO_ERROR_NO_INTERFACE;
        host.PushPluginUndo(*record);
        return ZELTO_OK;
    });
}

// The checks that GetPluginInfo and GetPluginTable share. The answer is cleared before the index
// is looked at, and `ask` runs only with a plugin that exists. A negative index is a range error,
// one with no plugin behind it a ZELTO_ERROR_PLUGIN_INDEX.
template <class Answer>
int AskForPlugin(int index, Answer** answer, const std::function<int(PluginDll&)>& ask)
{
    if (!answer)
        return ZELTO_ERROR_NULL;
    *answer = nullptr;
    if (index < 0)
        return ZELTO_ERROR_RANGE;
    return CallHost([&](PluginHost& host) {
        PluginDll* plugin = host.GetManager().GetDll(index);
        return plugin ? ask(*plugin) : ZELTO_ERROR_PLUGIN_INDEX;
    });
}

int GetPluginInfo(int index, ZeltoPluginInfo** info)
{
    return AskForPlugin(index, info, [&](PluginDll& plugin) {
        *info = plugin.GetInfo();
        // The caller receives the plugin's own pointer, not a copy of the information.
        return ZELTO_OK;
    });
}

int GetPluginTable(int index, int interfaceIndex, void** table)
{
    return AskForPlugin(index, table, [&](PluginDll& plugin) {
        if (interfaceIndex < 0)
            return ZELTO_ERROR_RANGE;
        // With 3 interfaces, index 3 ends here and -1 at the check above, each with its own code.
        // A plugin can thus count up until it meets this one.
        if (interfaceIndex >= std::ssize(plugin.GetInterfaces()))
            return ZELTO_ERROR_INTERFACE_INDEX;
        *table = plugin.GetInterfaces()[interfaceIndex]->GetFunctionTable();
        return ZELTO_OK;
    });
}

int FindPluginTable(const void* id, void** table)
{
    if (table)
        *table = nullptr;
    if (!id || !table)
        return ZELTO_ERROR_NULL;
    return CallHost([&](PluginHost& host) {
        PluginInterface* found = host.GetManager().FindInterface(ToPluginId(id));
        *table = found ? found->GetFunctionTable() : nullptr;
        // Success depends on the interface being found, not on its table, which may itself be
        // null.
        return found ? ZELTO_OK : ZELTO_ERROR_NO_INTERFACE;
    });
}

// Expects 16 doubles. The record is written only after every check has passed, so a failed call
// leaves it unchanged.
int DecomposeMatrix(const double* values, ZeltoDecomposedMatrix* record)
{
    if (!values || !record)
        return ZELTO_ERROR_NULL;
    // A NaN or an infinity is turned away before the decomposition, which separates bad input from
    // a matrix that is merely singular.
    if (!std::all_of(values, values + 16, [](double value) { return std::isfinite(value); }))
        return ZELTO_ERROR_RANGE;
    Matrix4 matrix;
    std::memcpy(matrix.m, values, sizeof matrix.m);
    Decomposition parts;
    if (!MatDecompose(matrix, parts))
        return ZELTO_ERROR_SINGULAR;
    CopyVector(record->scale, parts.scale);
    CopyVector(record->shear, parts.shear);
    CopyVector(record->rotation, parts.rotation);
    CopyVector(record->translation, parts.translation);
    return ZELTO_OK;
}

int MakeIdentifier(char* text)
{
    if (!text)
        return ZELTO_ERROR_NULL;
    // The buffer is source and target at once. CopyText first makes its own shortened string and
    // only then writes, so the two uses don't collide.
    CopyText(text, ZELTO_NAME_SIZE, MakePOVIdentifier(PluginText(text, ZELTO_NAME_SIZE)));
    return ZELTO_OK;
}

} // namespace

void FillServiceCallbacks(ZeltoSceneTable& table)
{
    table.LoadFile = LoadFile;
    table.PromptForFile = PromptForFile;
    table.ResolveFile = ResolveFile;
    table.NotifyHost = NotifyHost;
    table.PushUndoRecord = PushUndoRecord;
    table.GetPluginInfo = GetPluginInfo;
    table.GetPluginTable = GetPluginTable;
    table.FindPluginTable = FindPluginTable;
    table.DecomposeMatrix = DecomposeMatrix;
    table.MakeIdentifier = MakeIdentifier;
}

// Takes the very functions that the scene table has, so both tables behave alike.
void FillServiceCallbacks(ZeltoFilesTable& table)
{
    table.PromptForFile = PromptForFile;
    table.ResolveFile = ResolveFile;
}

} // namespace zelto
