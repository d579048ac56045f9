#pragma once

#include <QVBoxLayout>

#include <cstdint>
#include <vector>

namespace zelto {

/// The layout of the view: strips along its edges are kept free for the windows of plugins, the panes get the rest.
class ScreenSpaces : public QVBoxLayout {
public:
    /// As plugins number them. A strip with another side has no place.
    enum Side { Left = 1, Right, Top, Bottom };

    struct Strip {
        std::uintptr_t number; ///< Never 0, and never that of another strip.
        int side;
        int size;
        QRect place = {};

        bool HasSide() const { return side >= Left && side <= Bottom; }
    };

    ScreenSpaces(QWidget& view, QWidget& panes);

    /// Inside the strips that are there. It has its place after the next `LayoutScreenSpaces`.
    std::uintptr_t Reserve(int side, int size);
    void Release(std::uintptr_t number);
    /// Null for a number that no strip has.
    const Strip* Find(std::uintptr_t number) const;

    /// Places the strips and the panes at once.
    void LayoutScreenSpaces();
    void setGeometry(const QRect& whole) override;

private:
    std::vector<Strip> m_strips;
    std::uintptr_t m_lastNumber = 0;
};

} // namespace zelto
