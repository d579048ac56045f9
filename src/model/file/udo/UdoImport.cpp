/*
 * Builds user-defined objects from a description file: the path is resolved, the program's cache
 * lists the names of the definitions, and one object per name imports its own. Failures are
 * gathered and told in one message after the loop, so a bad definition does not stop those after
 * it.
 */
#include "model/file/udo/UdoImport.h"

#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "model/CZeltoDoc.h"
#include "model/file/udo/UdoCache.h"
#include "model/objects/UserObject.h"
#include "model/objects/groups/Group.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace zelto {

namespace {

constexpr size_t kMostReasons = 12;

void TellFailure(UserInterface& user, const std::string& path, const std::vector<std::string>& reasons)
{
    user.Tell(fmt::format("Cannot import {}.\n\n{}", path, fmt::join(reasons, "\n")), MessageIcon::Error);
}

} // namespace

std::unique_ptr<Object> ImportUserObjects(CZeltoDoc& document, const std::string& file)
{
    UserInterface& user = document.GetContext().user;
    const std::string path = document.GetContext().files.ResolveFile(FileKind::UserDefinedObject, file);
    const auto names = UdoCache::OfProgram().ListDefinitions(path, user.GetProgress());
    // A null list is told as a missing file, an empty one as a missing vertex section.
    if (!names || names->empty()) {
        TellFailure(user, path, {UdoStatus{names ? UdoError::NoVertexSection : UdoError::FileNotFound}.GetText()});
        return nullptr;
    }

    ObjectList objects;
    std::vector<std::string> reasons;
    for (const std::string& name : *names) {
        auto object = std::make_unique<UserObject>(document);
        object->SetName(name);
        // `Import` stands first in the condition so that it still runs once twelve reasons are
        // held. An object that failed stays in the list.
        if (!object->Import(path, name) && reasons.size() < kMostReasons)
            reasons.push_back(fmt::format("{}: {}", name, object->GetErrorText()));
        objects.push_back(std::move(object));
    }
    if (!reasons.empty())
        TellFailure(user, path, reasons);
    if (objects.size() == 1)
        return std::move(objects.front());

    auto group = std::make_unique<Group>(document);
    group->SetName(FileNameOf(path, false));
    for (auto& object : objects)
        group->AddObject(std::move(object));
    return group;
}

} // namespace zelto
