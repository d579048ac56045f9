#include "views/input/PaneCursor.h"

#include <QCursor>
#include <QPainter>
#include <QPixmap>
#include <QSvgRenderer>

namespace zelto {
namespace {

constexpr int kSide = 32;
constexpr QPoint kArrowTip{3, 2};
constexpr QPoint kMiddle{16, 16};

struct CursorPicture {
    PaneCursor cursor;
    const char* name;
    QPoint hotSpot;
};

constexpr CursorPicture kPictures[] = {
    {PaneCursor::Select, "select", kArrowTip},
    {PaneCursor::SecondSelect, "select-object", kArrowTip},
    {PaneCursor::Move, "move", kArrowTip},
    {PaneCursor::InverseKinematics, "inverse-kinematics", kArrowTip},
    {PaneCursor::Rotate, "rotate", kArrowTip},
    {PaneCursor::Scale, "scale", kArrowTip},
    {PaneCursor::RenderRegion, "render-region", kArrowTip},
    {PaneCursor::InsertNode, "insert-node", kArrowTip},
    {PaneCursor::DeleteNode, "delete-node", kArrowTip},
    {PaneCursor::AddPoints, "add-points", kArrowTip},
    {PaneCursor::RemovePoints, "remove-points", kArrowTip},
    {PaneCursor::TogglePoints, "toggle-points", kArrowTip},
    {PaneCursor::MoveFaces, "face-move-along-normal", kArrowTip},
    {PaneCursor::ExtrudeFaces, "face-extrude", kArrowTip},
    {PaneCursor::ScaleFaces, "face-scale", kArrowTip},
    {PaneCursor::InsetFaces, "face-inset", kArrowTip},
    {PaneCursor::Pan, "pan", kMiddle},
    {PaneCursor::Pan3D, "pan-camera", kMiddle},
    {PaneCursor::Zoom, "zoom", {14, 14}},
    {PaneCursor::Track, "track", kMiddle},
    {PaneCursor::Dolly, "dolly", kMiddle},
    {PaneCursor::Orbit, "orbit", kMiddle},
};

} // namespace

QCursor MakePaneCursor(PaneCursor cursor, double pixelRatio)
{
    const auto* picture = std::ranges::find(kPictures, cursor, &CursorPicture::cursor);
    if (picture == std::end(kPictures))
        return Qt::ArrowCursor;
    QPixmap pixmap(QSize(kSide, kSide) * pixelRatio);
    pixmap.fill(Qt::transparent);
    QPainter painter(&pixmap);
    QSvgRenderer(QString(":/cursors/%1.svg").arg(picture->name)).render(&painter);
    painter.end();
    pixmap.setDevicePixelRatio(pixelRatio);
    return QCursor(pixmap, picture->hotSpot.x(), picture->hotSpot.y());
}

} // namespace zelto
