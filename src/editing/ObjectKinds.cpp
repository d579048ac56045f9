/*
 * Holds the table of object kinds and answers which icon or title belongs to them. The constructor
 * copies the constant table into rows with loaded icons and translated captions; Add later inserts
 * further kinds and signals the change. The rows must stay sorted by group, because Add finds its
 * place by binary search. Icons can be asked for by object, which takes added rows into account,
 * or by type alone, which uses only the constant table.
 */
#include "editing/ObjectKinds.h"

#include "controls/Icons.h"
#include "model/objects/groups/CSG.h"

#include <algorithm>

namespace zelto {

namespace {

using enum CommandId;
using enum KindGroup;
constexpr bool kPlain = true;

// The defaults serve the rows at the end of the table that have no command. Their group is
// Cameras, the last one used there, which keeps the table sorted.
struct OwnKind {
    ObjectType type;
    const char* icon;
    CommandId command = None;
    const char* caption = "";
    KindGroup group = Cameras;
    int barPlace = 0;
    bool plain = false;
};

// clang-format off
constexpr OwnKind kOwnKinds[] = {
    {ObjectType::Cube, "cube", CreateCube, "Cube", Primitives, 101, kPlain},
    {ObjectType::Sphere, "sphere", CreateSphere, "Sphere", Primitives, 102, kPlain},
    {ObjectType::Cylinder, "cylinder", CreateCylinder, "Cylinder", Primitives, 108, kPlain},
    {ObjectType::Cone, "cone", CreateCone, "Cone", Primitives, 106, kPlain},
    {ObjectType::Torus, "torus", CreateTorus, "Torus", Primitives, 103, kPlain},
    {ObjectType::Plane, "plane", CreatePlane, "Plane", Primitives, 105, kPlain},
    {ObjectType::Disc, "disc", CreateDisc, "Disc", Primitives, 104, kPlain},
    {ObjectType::SuperQuad, "superquadric", CreateSuperQuad, "SuperQ", Primitives, 107, kPlain},
    {ObjectType::HeightField, "height-field", CreateHeightField, "Heightfield", Primitives, 111},
    {ObjectType::TranslationalSweep, "translational-sweep", CreateTranslationalSweep, "Trans", Splines, 301, kPlain},
    {ObjectType::RotationalSweep, "rotational-sweep", CreateRotationalSweep, "Rotat", Splines, 302, kPlain},
    {ObjectType::TaperingSweep, "tapering-sweep", CreateTaperingSweep, "Taper", Splines, 303, kPlain},
    {ObjectType::Patch, "bezier-patch", CreateBezierPatch, "Bezier", Splines, 109},
    {ObjectType::UserObject, "user-object", CreateUserObject, "UserDef", Others, 503},
    {ObjectType::TriangleMesh, "triangle-mesh", CreateTriangleMesh, "RAW", Others, 502},
    {ObjectType::Blob, "blob", CreateBlob, "Blobs", Others, 501},
    {ObjectType::TrueType, "text", CreateText, "Text", Others, 110, kPlain},
    {ObjectType::Light, "point-light", CreatePointLight, "Point", Lights, 401, kPlain},
    {ObjectType::SpotLight, "spot-light", CreateSpotLight, "Spot", Lights, 402, kPlain},
    {ObjectType::AreaLight, "area-light", CreateAreaLight, "Area", Lights, 403, kPlain},
    {ObjectType::CSG, "csg", CreateCsg, "CSG", Composites, 202, kPlain},
    {ObjectType::Group, "group", CreateGroup, "Group", Composites, 201, kPlain},
    {ObjectType::Camera, "camera", CreateCamera, "Camera", Cameras, 601, kPlain},

    {ObjectType::Mesh, "mesh"},
    {ObjectType::PluginObject, "plugin-object"},
    {ObjectType::ObjectRef, "reference"},
    {ObjectType::BoundingBox, "bounding-box"},
    {ObjectType::TextureLink, "material"},
    {ObjectType::Coordinates, "local-coordinates"},
};
// clang-format on

/// In the order of `CsgOperation`.
constexpr const char* kOperationIcons[] = {"csg-union", "csg-intersection", "csg-difference", "csg-merge"};

} // namespace

ObjectKinds::ObjectKinds()
{
    for (const OwnKind& own : kOwnKinds)
        m_rows.push_back({own.type, own.command, Icon(own.icon), tr(own.caption), own.group, own.barPlace, own.plain});
}

void ObjectKinds::Add(ObjectKind kind)
{
    // The first row of a later group, or the end. A new kind among the lights thus lands behind
    // the area light and before CSG.
    const auto place = std::ranges::upper_bound(m_rows, kind.group, {}, &ObjectKind::group);
    m_rows.insert(place, std::move(kind));
    emit changed();
}

QIcon ObjectKinds::IconOf(const BaseObject& object) const
{
    // The operation's value is the index, so 0 gives the union icon. A new operation needs an
    // entry at the same position.
    if (object.GetType() == ObjectType::CSG)
        return Icon(kOperationIcons[static_cast<int>(static_cast<const CSG&>(object).GetOperation())]);

    // The loop runs to the end, so the last fitting row wins. Rows of the Plugins group lie behind
    // the general row for plugin objects and override its icon if they match; rows without an icon
    // are passed over.
    QIcon icon;
    for (const ObjectKind& kind : m_rows) {
        if (kind.type == object.GetType() && !kind.icon.isNull() && (!kind.matches || kind.matches(object)))
            icon = kind.icon;
    }
    return icon;
}

QIcon ObjectKinds::IconOf(ObjectType type)
{
    const OwnKind* own = std::ranges::find(kOwnKinds, type, &OwnKind::type);
    // A type that is not in the table gets a null icon.
    return own == std::end(kOwnKinds) ? QIcon() : Icon(own->icon);
}

QString ObjectKinds::GetTitle(KindGroup group)
{
    // Indexed by the group's value, so the titles must keep the order of KindGroup.
    const QString titles[] = {tr("Primitives"), tr("Spline Objects"), tr("Others"),        tr("Lights"),
                              tr("Composites"), tr("Cameras"),        tr("Plugin Objects")};
    return titles[static_cast<int>(group)];
}

} // namespace zelto
