#pragma once

#include <QListWidget>

#include <functional>

namespace zelto {

class CTBitmap;

/// A list whose items are a picture and several lines of text, the first one bold. Callbacks supply both for the
/// number that the item was added with.
///
/// In a line a tab goes to the next tab stop, `kFlushRight` sets the rest at the right edge, and `kNormalFont` ends
/// the bold type.
class CObjectTree : public QListWidget {
    Q_OBJECT

public:
    static constexpr QChar kFlushRight{0x01};
    static constexpr QChar kNormalFont{0x02};

    using TextCallback = std::function<QStringList(int item)>;
    using IconCallback = std::function<QIcon(int item)>;
    /// The bitmap has the screen's resolution; its painter is scaled to the picture size.
    using BitmapCallback = std::function<void(int item, CTBitmap& bitmap)>;

    explicit CObjectTree(QWidget* parent = nullptr);

    void SetItemCallback(TextCallback callback) { m_text = std::move(callback); }
    /// An item without an icon shows the program's.
    void SetIconCallback(IconCallback callback) { m_icon = std::move(callback); }
    /// Draws the pictures in place of icons.
    void SetBitmapCallback(BitmapCallback callback) { m_bitmap = std::move(callback); }
    /// An empty size leaves the picture column out.
    void SetPictureSize(QSize size) { m_pictureSize = size; }
    /// At most five, ascending, in pixels from the start of the text.
    void SetTabStops(const QList<int>& stops);

    void AddItem(int item);

    // ---- Called by no program so far.

    void ShowSeparators(bool show) { m_separators = show; }
    /// After the texts or one of the settings above have changed.
    void RemeasureItems() { doItemsLayout(); }

private:
    class Delegate;

    TextCallback m_text;
    IconCallback m_icon;
    BitmapCallback m_bitmap;
    QSize m_pictureSize{32, 32};
    QList<int> m_tabStops;
    bool m_separators = true;
};

} // namespace zelto
