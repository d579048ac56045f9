#include "editing/undo/UndoSeries.h"

#include <algorithm>

namespace zelto {

std::string UndoSeries::GetMenuText() const
{
    const auto own = std::ranges::find(m_records, UndoType::Plugin, &UndoRecord::GetType);
    return (own == m_records.end() ? m_records.front() : *own)->GetMenuText();
}

bool UndoSeries::IsValid() const
{
    return std::ranges::any_of(m_records, &UndoRecord::IsValid);
}

void UndoSeries::Undo(UndoContext& scene)
{
    for (auto record = m_records.rbegin(); record != m_records.rend(); ++record) {
        if ((*record)->IsValid())
            (*record)->Undo(scene);
    }
}

void UndoSeries::FollowMaterialRename(const std::string& from, const std::string& to)
{
    for (const auto& record : m_records)
        record->FollowMaterialRename(from, to);
}

} // namespace zelto
