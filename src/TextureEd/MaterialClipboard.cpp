#include "TextureEd/MaterialClipboard.h"

#include "controls/ClipboardBlock.h"
#include "foundation/files/Stream.h"
#include "foundation/text/QtText.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>

namespace zelto {

void CopyToClipboard(const CTreeItem& item, const FileResolver& resolveFile)
{
    Stream stream;
    stream.OpenMemory(StreamMode::WriteBinary | StreamMode::Memory);
    stream.SetVersion(CTextureModel::kLibraryVersion);
    CTexFabrik::WriteSubtree(stream, item);

    auto* content = new QMimeData;
    content->setText(ToQString(CTextureDoc::WriteMaterialPOV(item, {.resolveFile = resolveFile})));
    if (stream.IsOK())
        content->setData(kMaterialClipboardFormat, MakeClipboardBlock({stream.GetBuffer().data(), stream.GetLength()}));
    QGuiApplication::clipboard()->setMimeData(content);
}

bool HasTextureOnClipboard()
{
    const QMimeData* content = QGuiApplication::clipboard()->mimeData();
    return content && content->hasFormat(kMaterialClipboardFormat);
}

TreeItemPtr PasteFromClipboard()
{
    const QMimeData* content = QGuiApplication::clipboard()->mimeData();
    const auto bytes = content ? ReadClipboardBlock(content->data(kMaterialClipboardFormat)) : std::nullopt;
    if (!bytes)
        return nullptr;
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, {bytes->constData(), size_t(bytes->size())});
    stream.SetVersion(CTextureModel::kLibraryVersion);
    return CTexFabrik().ReadSubtree(stream);
}

} // namespace zelto
