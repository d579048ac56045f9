#include "editing/mesh/SystemClipboard.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>

namespace zelto {

void PutFacesOnClipboard(const CopiedFaces& faces)
{
    auto* data = new QMimeData;
    data->setData(kMeshClipboardFormat, WriteMeshBlock(faces));
    QGuiApplication::clipboard()->setMimeData(data);
}

bool ClipboardHasFaces()
{
    const QMimeData* data = QGuiApplication::clipboard()->mimeData();
    return data && data->hasFormat(kMeshClipboardFormat);
}

std::optional<CopiedFaces> GetFacesFromClipboard()
{
    const QMimeData* data = QGuiApplication::clipboard()->mimeData();
    return data ? ReadMeshBlock(data->data(kMeshClipboardFormat)) : std::nullopt;
}

} // namespace zelto
