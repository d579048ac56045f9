#pragma once

#include "povray/export/ExportRun.h"

namespace zelto {

class ObjectRef;

/// How one object that holds no others is written.
struct Shape {
    /// Who opens the declaration, where there must be one.
    enum class Opens {
        Nobody,     ///< The statement stands inside that of its group, or inside "object { }".
        Itself,     ///< In a group it begins with "#declare".
        AfterFiles, ///< It does so whenever `ExportRun::MustDeclare` says so, since an "#include" may stand in front.
    };

    Opens opens = Opens::Nobody;
    /// The progress steps of `write`.
    std::function<int()> countSteps{};
    /// POV-Ray has nothing to be given for it, so it is neither written nor named.
    std::function<bool(ExportRun&)> isVoid{};
    /// Then this stands in its place.
    std::function<std::string()> explainVoid{};
    /// The whole statement.
    std::function<void(ExportRun&)> write{};
};

Shape ShapeOf(Object& object, ObjectForm form = ObjectForm::Whole);
/// `targetName` is what the target is declared as for this place.
void WriteReference(ExportRun& run, const ObjectRef& reference, const std::string& targetName);

} // namespace zelto
