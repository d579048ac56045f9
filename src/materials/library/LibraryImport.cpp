/*
 * Brings the materials of a library file into a scene in one of four ways. ImportMaterials reads
 * the file into a document of its own and lets Apply choose: appending and merging go through
 * Join, while the replacing modes swap namesakes first and then, if asked, add what is missing.
 * CanImport and ConfirmImport are questions for the caller to put beforehand; ImportMaterials
 * doesn't call them. The answer of Apply decides between marking the scene as modified and telling
 * that nothing changed.
 */
#include "materials/library/LibraryImport.h"

#include "foundation/UserInterface.h"
#include "materials/CTextureDoc.h"
#include "materials/library/LibraryFile.h"

#include <fmt/format.h>

namespace zelto {

namespace {

// Each answers whether the target has changed.

bool Join(CTextureDoc& target, CTextureDoc& file, bool dropIdentical)
{
    const CTreeItem& root = target.GetModel().GetRoot();
    const int before = root.GetChildCount();
    target.MergeMaterials(file, {.askUseExisting = {}, .useExisting = dropIdentical});
    // Merging leaves out identical materials, so an unchanged count means that nothing was added.
    return root.GetChildCount() != before;
}

bool ReplaceExistingMaterials(CTextureDoc& doc, const CTextureModel& file)
{
    CTextureModel& target = doc.GetModel();
    const auto offered = file.IndexMaterials();
    // The file is thrown away, so its items can move. Only one that is wanted again, or lies deeper, is copied.
    std::unordered_map<const CTreeItem*, TreeItemPtr> movable;
    for (const TreeItemPtr& item : file.GetRoot().GetChildren())
        movable.try_emplace(item.get(), item);

    CTreeItem& root = target.GetRoot();
    // A copy of the list of pointers: the scene's own list stays as it is until all replacements
    // are known.
    std::vector<TreeItemPtr> items = root.GetChildren();
    for (TreeItemPtr& item : items) {
        const auto namesake = offered.find(GetItemNode(*item).GetName());
        // An identical namesake stays in place and doesn't count as a change.
        if (namesake == offered.end() || namesake->second->Equals(*item))
            continue;
        // Extracting makes sure that an item is moved once. If two scene items share the name
        // "Gold", the first gets the file's item and the second finds no entry left and gets a
        // clone.
        const auto moved = movable.extract(namesake->second);
        item = moved ? moved.mapped() : namesake->second->Clone();
        doc.GetPictures().MakeWayAt(GetItemNode(*item).GetName());
    }
    // Compares pointers, so the lists differ as soon as one item was replaced.
    if (items == root.GetChildren())
        return false;

    target.ClearCurrentPosition(); // it may lie inside an item that goes
    // The items that stay are still held by the local list, so emptying the root doesn't destroy
    // them.
    root.ReleaseAll();
    for (TreeItemPtr& item : items)
        root.AddChild(std::move(item));
    return true;
}

bool AppendMissingMaterials(CTextureDoc& doc, const CTextureModel& file)
{
    CTextureModel& target = doc.GetModel();
    auto present = target.IndexMaterials();
    const size_t before = present.size();
    for (const TreeItemPtr& item : file.GetRoot().GetChildren()) {
        // Adding the name at once means that a name occurring twice in the file is appended once.
        // After a replacement the names just swapped in are present too, and are skipped.
        if (!present.try_emplace(GetItemNode(*item).GetName(), item.get()).second)
            continue;
        target.GetRoot().AddChild(item->Clone());
        doc.GetPictures().MakeWayAt(GetItemNode(*item).GetName());
    }
    // The index grows by one for each item added, so its size tells whether there were any.
    return present.size() != before;
}

bool Apply(CTextureDoc& target, CTextureDoc& file, ImportMode mode)
{
    if (mode == ImportMode::Append || mode == ImportMode::Merge)
        return Join(target, file, mode == ImportMode::Merge);

    bool changed = ReplaceExistingMaterials(target, file.GetModel());
    // The assignment runs the append whether or not something was replaced. It has to follow the
    // replacement, or the new items would be compared with their own source.
    if (mode == ImportMode::ReplaceAndAppend)
        changed |= AppendMissingMaterials(target, file.GetModel());
    file.ClearMaterials(); // or what has moved would count as shared
    if (changed)
        target.GetModel().Refresh();
    return changed;
}

struct ModeTexts {
    std::string_view word;
    std::string_view nothingChanged;
};

/// By `ImportMode`.
constexpr ModeTexts kTexts[] = {
    {"add", ""},
    {"merge", "All materials in the file are identical \nto textures already present in the scene.\n"
              "No materials were merged."},
    {"replace existing only", "No materials in the file are used in the scene.\nNo materials were replaced."},
    {"replace existing and append", "All materials in the file are identical to \nthe ones in the scene and no extra \n"
                                    "materials were in the file."},
};

} // namespace

bool CanImport(const CTextureDoc& target, ImportMode mode, UserInterface& user)
{
    // An empty scene rules out just the mode that adds nothing; replacing and appending can still
    // append.
    if (mode != ImportMode::ReplaceOnly || !target.GetModel().IsEmpty())
        return true;
    user.Tell("There are no materials in the scene.\nNothing to replace.");
    return false;
}

bool ConfirmImport(ImportMode mode, std::string_view path, UserInterface& user)
{
    const std::string question =
        fmt::format("Import and '{}' textures from {}?\n\nThis action cannot be undone.", kTexts[int(mode)].word, path);
    // Closing the box or any answer other than Ok counts as a refusal.
    return user.ShowMessage(MessageIcon::Question, MessageButtons::OkCancel, question) == MessageAnswer::Ok;
}

bool ImportMaterials(CTextureDoc& target, std::string_view path, ImportMode mode, UserInterface* user)
{
    const auto tell = [user](std::string_view text, MessageIcon icon) {
        if (user)
            user->Tell(text, icon);
    };
    // Reading into a separate document keeps the target untouched when the file turns out to be
    // unreadable.
    CTextureDoc file;
    if (!ReadTextureLibrary(path, file.GetModel())) {
        tell(fmt::format("Error loading {}", path), MessageIcon::Error);
        return false;
    }

    // Tasks hold positions in the tree, which the import may shift. They are dropped once the file
    // is read, even if it then proves empty.
    target.GetForeman().DropTasks();
    if (file.GetModel().IsEmpty())
        tell("Material file contains no materials.", MessageIcon::Information);
    else if (Apply(target, file, mode))
        target.GetForeman().SetModified();
    else
        tell(kTexts[int(mode)].nothingChanged, MessageIcon::Information);
    // True says that the file was read, not that the scene has changed.
    return true;
}

} // namespace zelto
