#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace zelto {

/// What an `EditSession` has to ask or tell the user beyond a plain message box. The class itself
/// gives the answers for running without windows; the shell derives the one with dialogs.
class EditPrompts {
public:
    virtual ~EditPrompts() = default;

    /// The name for a new object, or nothing to drop the object.
    virtual std::optional<std::string> AskObjectName(const std::string& proposed) { return proposed; }

    /// The object cannot be deleted while these references show it. Returns the place in the list of the one that
    /// the user wants selected.
    virtual std::optional<std::size_t> ExplainReferences(const std::string& /*object*/,
                                                         const std::vector<std::string>& /*references*/)
    {
        return std::nullopt;
    }

    /// These references lack their target. True pastes the rest, false nothing.
    virtual bool ConfirmPasteWithout(const std::vector<std::string>& /*references*/) { return true; }

    /// What one merge asks about each material that equals the scene's one of that name: true uses the scene's,
    /// false makes a renamed copy.
    virtual std::function<bool(const std::string& material)> MakeMaterialQuestion()
    {
        return [](const std::string&) { return true; };
    }

    /// The scene needs these files, which are nowhere along the search paths. False cancels the check.
    virtual bool ConfirmMissingFiles(const std::vector<std::string>& /*files*/) { return true; }
};

} // namespace zelto
