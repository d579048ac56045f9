#pragma once

#include "StillEditor.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"
#include "views/layout/PaneArrangement.h"

#include <QTest>

namespace zelto::test {

/// Four panes of 400 x 300 pixels on the screen, over an empty scene with the built-in colors.
class Panes : public testing::Test {
protected:
    void SetUp() override
    {
        views.resize(801, 601);
        views.show();
        ASSERT_TRUE(QTest::qWaitForWindowExposed(&views, 60000));
    }

    /// Tells the panes of the changes to the scene.
    void Update()
    {
        scene.Update();
        views.InvalidateViews();
    }

    Color Scheme(std::string_view section, std::string_view entry) const
    {
        return scene.state.GetColor(section, entry);
    }
    Color Background() const { return Scheme("Viewports", "Background"); }

    TestScene scene;
    StillEditor editor{scene.doc};
    ViewController views{editor, scene.context};
    BaseView& front = views.GetViewByIndex(0);
    BaseView& top = views.GetViewByIndex(1);
    BaseView& side = views.GetViewByIndex(2);
    BaseView& perspective = views.GetViewByIndex(3);
};

inline Color ColorAt(const QImage& picture, int x, int y)
{
    return picture.pixel(x, y) & 0xffffff;
}

} // namespace zelto::test
