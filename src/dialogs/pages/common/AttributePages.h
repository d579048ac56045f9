#pragma once

#include "dialogs/pages/CDialogBase.h"
#include "foundation/Colors.h"

namespace zelto {

/// The rows for what most kinds of object have. Each of the pages below shows some of them.
class AttributePage : public CDialogBase {
    Q_OBJECT

protected:
    enum class FlagSet {
        Full, ///< With UV mapping; the export is out of reach below a group that isn't exported.
        Plain,
    };

    using CDialogBase::CDialogBase;

    void AddMaterialRows();
    void AddColorRow();
    void AddVisibilityRow();
    void AddFlagRows(FlagSet set);
    void AddBoundRow();

    void OnBound() override;

private:
    void PreviewColor(Color color);
    void ChooseLayers();

    QPushButton* m_layersButton = nullptr;
    bool m_showsExport = false;
    Color m_colorBeforePopup = kNoColor;
};

/// Material, color and visibility.
class CDlgObjectParam : public AttributePage {
    Q_OBJECT

public:
    explicit CDlgObjectParam(const PageContext& context);
};

/// Flags and bound.
class CDlgObjectFlags : public AttributePage {
    Q_OBJECT

public:
    explicit CDlgObjectFlags(const PageContext& context);
};

/// For objects that take a material and have no other attributes.
class CDlgObjectTextureOnly : public AttributePage {
    Q_OBJECT

public:
    explicit CDlgObjectTextureOnly(const PageContext& context);
};

/// For objects that have all attributes but a material of their own.
class CDlgObjectParamColor : public AttributePage {
    Q_OBJECT

public:
    explicit CDlgObjectParamColor(const PageContext& context);
};

} // namespace zelto
