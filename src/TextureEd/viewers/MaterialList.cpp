/*
 * Fills a list with a model's materials, where a row's number is also its index in `m_materials`.
 * `FillMaterialList` makes the rows with a placeholder or an icon and starts `m_loading`, which
 * calls `LoadNextThumbnail` for one row at a time until the end. `ShowRenderOf` takes a row out of
 * this, and `EndRender` gives it its picture.
 */
#include "TextureEd/viewers/MaterialList.h"

#include "TextureEd/viewers/ItemLooks.h"
#include "TextureEd/viewers/ThumbnailPictures.h"
#include "controls/ToolTip.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureModel.h"
#include "materials/MaterialUtilities.h"

#include <set>

namespace zelto {

namespace {

constexpr int kIconSize = 24;
constexpr int kThumbnailSpacing = 4;

QString NameOf(const CTreeItem* material)
{
    return ToQString(GetItemNode(*material).GetName());
}

QIcon UntintedIcon(const QImage& image)
{
    const QPixmap picture = QPixmap::fromImage(image);
    QIcon icon(picture);
    // Given explicitly, since Qt would otherwise derive the selected picture by tinting this one.
    icon.addPixmap(picture, QIcon::Selected);
    return icon;
}

} // namespace

MaterialList::MaterialList(QWidget* parent) : QListWidget(parent)
{
    setTextElideMode(Qt::ElideMiddle);
    connect(&m_loading, &QTimer::timeout, this, &MaterialList::LoadNextThumbnail);
}

void MaterialList::FillMaterialList(const CTextureModel& model, std::optional<ThumbnailFolder> thumbnails, bool sorted)
{
    clear();
    m_thumbnails = std::move(thumbnails);
    m_materials = CollectMaterials(model.GetRoot());
    // Must happen before the rows are made, as they take their order from here. Names that differ
    // only in case keep the model's order.
    if (sorted)
        std::ranges::stable_sort(m_materials, {}, [](const CTreeItem* item) { return NameOf(item).toCaseFolded(); });

    setViewMode(m_thumbnails ? IconMode : ListMode);
    setMovement(Static);
    setResizeMode(Adjust);
    setSpacing(m_thumbnails ? kThumbnailSpacing : 0);
    setIconSize(QSize(1, 1) * (m_thumbnails ? kThumbnailSize : kIconSize));
    setUniformItemSizes(m_thumbnails.has_value()); // a list of names is as wide as the longest
    const QIcon loading = UntintedIcon(MakePlaceholder(Placeholder::Loading));
    for (const CTreeItem* material : m_materials) {
        auto* row = new QListWidgetItem(m_thumbnails ? loading : GetItemIcon(*material), NameOf(material), this);
        row->setToolTip(ToolTipOf(NameOf(material))); // below a thumbnail, a long name is cut
    }

    m_nextRow = 0;
    m_renderedRow.reset();
    // With its default interval of 0 the timer fires once the waiting events are handled. Without
    // thumbnails the first call stops it.
    m_loading.start();
}

void MaterialList::LoadNextThumbnail()
{
    if (!m_thumbnails || m_nextRow >= count())
        return m_loading.stop();
    // A row under render is passed over, or its old picture would replace the placeholder.
    if (const int row = m_nextRow++; row != m_renderedRow)
        LoadThumbnail(row);
}

void MaterialList::LoadThumbnail(int row)
{
    // Takes the name from the row's text and does not touch the material.
    item(row)->setIcon(UntintedIcon(LoadThumbnailImage(m_thumbnails->PathOf(item(row)->text().toStdString()))));
}

void MaterialList::ShowRenderOf(const CTreeItem* material)
{
    const int row = int(std::ranges::find(m_materials, material) - m_materials.begin());
    // An unlisted material gives the index behind the last row, which equals `count()`.
    if (!m_thumbnails || row == count())
        return;
    m_renderedRow = row;
    item(row)->setIcon(UntintedIcon(MakePlaceholder(Placeholder::Render)));
    scrollToItem(item(row));
}

void MaterialList::EndRender()
{
    if (const std::optional<int> row = std::exchange(m_renderedRow, std::nullopt))
        LoadThumbnail(*row);
}

std::vector<const CTreeItem*> MaterialList::GetSelectedMaterials() const
{
    std::vector<const CTreeItem*> selected;
    for (int row = 0; row < count(); ++row)
        if (item(row)->isSelected())
            selected.push_back(m_materials[row]);
    return selected;
}

void MaterialList::SelectMaterial(const std::string& name)
{
    // Of equal names the first row is taken; an unknown name changes nothing.
    if (const auto found = std::ranges::find(m_materials, ToQString(name), NameOf); found != m_materials.end())
        setCurrentRow(int(found - m_materials.begin()));
}

void MaterialList::SelectMaterials(const std::vector<const CTreeItem*>& materials)
{
    // Only addresses are compared and nothing is read through them, which lets the caller pass
    // pointers to items that are gone.
    const std::set<const CTreeItem*> wanted(materials.begin(), materials.end());
    QItemSelection rows;
    for (int row = 0; row < count(); ++row)
        if (wanted.contains(m_materials[row]))
            rows.select(model()->index(row, 0), model()->index(row, 0));
    selectionModel()->select(rows, QItemSelectionModel::ClearAndSelect);
}

} // namespace zelto
