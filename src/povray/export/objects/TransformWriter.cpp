#include "povray/export/objects/TransformWriter.h"

#include "model/Object.h"
#include "model/objects/Coordinates.h"
#include "model/objects/TextureLink.h"
#include "povray/export/PovText.h"

#include <optional>

namespace zelto {

namespace {

/// "2.0*x" for a vector along one axis.
std::optional<std::string> AlongOneAxis(const Vector3& vector)
{
    for (int axis = 0; axis < 3; ++axis) {
        if (vector[(axis + 1) % 3] == 0.0 && vector[(axis + 2) % 3] == 0.0)
            return fmt::format("{}*{}", PovNumber(vector[axis]), "xyz"[axis]);
    }
    return std::nullopt;
}

void WriteUnlessZero(PovText& out, std::string_view keyword, const Vector3& vector)
{
    if (vector == Vector3())
        return;
    const auto shortForm = AlongOneAxis(vector);
    out.PovPrintf("{} {}\n", keyword, shortForm ? *shortForm : PovVector(vector));
}

/// `prefix` stands in front of each number.
void WriteScale(PovText& out, const Vector3& scale, std::string_view prefix = {})
{
    if (scale == Vector3(1.0))
        return;
    if (scale == Vector3(scale.x))
        out.PovPrintf("scale {}{}\n", prefix, PovNumber(scale.x));
    else
        out.PovPrintf("scale <{0}{1}, {0}{2}, {0}{3}>\n", prefix, PovNumber(scale.x), PovNumber(scale.y),
                      PovNumber(scale.z));
}

} // namespace

void WriteForwardTransform(PovText& out, const BaseObject& item)
{
    WriteScale(out, item.GetScale());
    WriteUnlessZero(out, "rotate", -item.GetRotate());
    WriteUnlessZero(out, "translate ", item.GetTranslate());
}

void WriteMaterialTransform(PovText& out, const TextureLink& link)
{
    WriteScale(out, link.GetScale());
    WriteUnlessZero(out, "rotate", -link.GetRotate());
    if (const Vector3 move = link.GetTranslate(); move != Vector3())
        out.PovPrintf("translate <{:f}, {:f}, {:f}>\n", move.x, move.y, move.z);
}

void WritePovTransform(PovText& out, const BaseObject& item)
{
    WriteUnlessZero(out, "translate ", -item.GetTranslate());
    if (const Vector3 angles = item.GetRotate(); AlongOneAxis(angles))
        WriteUnlessZero(out, "rotate", angles);
    else
        out.PovPrintf("rotate {}*z rotate {}*y rotate {}*x\n", PovNumber(angles.z), PovNumber(angles.y),
                      PovNumber(angles.x));
    WriteScale(out, item.GetScale(), "1.0/");

    if (const Object* object = item.AsObject(); object && object->GetCoordinates())
        WritePovTransform(out, *object->GetCoordinates());
}

} // namespace zelto
