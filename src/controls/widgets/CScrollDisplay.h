#pragma once

#include <QScrollBar>

namespace zelto {

/// A slim vertical scroll bar without arrows, for panels that have no width to spare.
class CScrollDisplay : public QScrollBar {
    Q_OBJECT

public:
    /// The content reaches from `minimum` to `maximum`, and `page` of it shows from `position` on.
    struct ScrollInfo {
        int minimum = 0;
        int maximum = 0;
        int page = 0;
        int position = 0;

        bool operator==(const ScrollInfo&) const = default;
    };

    explicit CScrollDisplay(QWidget* parent = nullptr);

    // ---- Called by no program so far.

    /// The page is cut to the content, and kept inside it.
    void SetData(const ScrollInfo& info);
    ScrollInfo GetData() const;
};

} // namespace zelto
