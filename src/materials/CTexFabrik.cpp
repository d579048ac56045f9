#include "materials/CTexFabrik.h"

#include "foundation/Text.h"
#include "foundation/files/Stream.h"
#include "materials/nodes/tdFinish.h"
#include "materials/nodes/tdInterior.h"
#include "materials/nodes/tdLayeredTexture.h"
#include "materials/nodes/tdMaterial.h"
#include "materials/nodes/tdPigment.h"
#include "materials/nodes/tdRoot.h"
#include "materials/nodes/tdSolidColor.h"
#include "materials/nodes/tdStandardTexture.h"

namespace zelto {

std::unique_ptr<CTexData> CTexFabrik::CreateNode(NodeKind kind)
{
    switch (kind) {
    case NodeKind::Root: return std::make_unique<tdRoot>();
    case NodeKind::Material: return std::make_unique<tdMaterial>();
    case NodeKind::StandardTexture: return std::make_unique<tdStandardTexture>();
    case NodeKind::LayeredTexture: return std::make_unique<tdLayeredTexture>();
    case NodeKind::Pigment: return std::make_unique<tdPigment>();
    case NodeKind::Finish: return std::make_unique<tdFinish>();
    case NodeKind::Interior: return std::make_unique<tdInterior>();
    default: return tdSolidColor::IsColorKind(kind) ? std::make_unique<tdSolidColor>(kind) : nullptr;
    }
}

TreeItemPtr CTexFabrik::CreateItem(NodeKind kind, std::string_view name)
{
    std::unique_ptr<CTexData> node = CreateNode(kind);
    if (!node)
        return nullptr;
    node->SetName(Trim(name));
    return std::make_shared<CTreeItem>(std::move(node));
}

TreeItemPtr CTexFabrik::MakeSampleTree()
{
    TreeItemPtr root = CreateItem(NodeKind::SolidColor, "Root");
    for (const char* name : {"0", "1", "2"})
        root->AddChild(CreateItem(NodeKind::SolidColor, name));
    return root;
}

std::unique_ptr<CTreeData> CTexFabrik::ReadData(Stream& stream) const
{
    int kind = 0;
    if (!stream.ReadInt16(kind))
        return nullptr;
    std::unique_ptr<CTexData> node = CreateNode(NodeKind(kind));
    // A record does not tell its length, so nothing behind an unknown one can be read.
    if (node)
        node->Read(stream);
    else
        stream.SetError(StreamError::InvalidData);
    return stream.IsOK() ? std::move(node) : nullptr;
}

} // namespace zelto
