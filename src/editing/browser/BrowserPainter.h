#pragma once

#include "editing/browser/BrowserLayout.h"

#include <QColor>

class QPainter;

namespace zelto {

class EditSession;

/// Paints the part of a `BrowserLayout` that lies in a rectangle, at a cost that does not grow with the rest.
class BrowserPainter {
public:
    /// The painter has the layout's font and coordinates.
    BrowserPainter(QPainter& painter, const BrowserLayout& layout, const EditSession& session, const QRect& clip);

    void Paint();

private:
    struct Look {
        QColor fill;
        QColor text;
        bool belowSelected;
    };

    QColor SchemeColor(const char* entry) const;
    Look GetLook(const Object& object) const;
    void BrowserDraw(const std::vector<BrowserBox>& siblings);
    void BrowserDrawConnector(const BrowserBox& group);
    void BrowserDrawNode(const BrowserBox& box);
    void PaintDetails(const BrowserBox& box, const Look& look);
    /// Returns where the texts may begin.
    int PaintMarks(const Object& object, int left, int middle);
    void PaintLayers(const Object& object, QRect row);
    void PaintText(const QRect& row, const std::string& text);
    void PaintFramed(const QRect& rect, const QColor& fill);

    QPainter& m_painter;
    const BrowserLayout& m_layout;
    const EditSession& m_session;
    const BaseObject* m_selected;
    QRect m_clip;
};

} // namespace zelto
