#include "editing/undo/UndoStack.h"

#include "editing/undo/UndoSeries.h"

#include <QCoreApplication>

#include <algorithm>

namespace zelto {

void UndoStack::SetCapacity(int capacity)
{
    m_capacity = std::clamp(capacity, kMinCapacity, kMaxCapacity);
    Trim(m_capacity);
}

const UndoRecord* UndoStack::GetTop() const
{
    const auto top = std::find_if(m_records.rbegin(), m_records.rend(), [](const auto& r) { return r->IsValid(); });
    return top == m_records.rend() ? nullptr : top->get();
}

std::string UndoStack::GetMenuText() const
{
    const UndoRecord* top = GetTop();
    return top ? top->GetMenuText() : QCoreApplication::translate("Undo", "Nothing to Undo").toStdString();
}

void UndoStack::Push(std::unique_ptr<UndoRecord> record)
{
    ++m_revision;
    std::erase_if(m_records, [](const auto& old) { return old->IsSpent(); });
    if (m_openSeries > 0 && !m_series) {
        auto series = std::make_unique<UndoSeries>();
        m_series = series.get();
        m_records.push_back(std::move(series));
    }
    if (m_series)
        m_series->Add(std::move(record));
    else
        m_records.push_back(std::move(record));
    Trim(m_capacity);
}

void UndoStack::BeginSeries()
{
    ++m_openSeries;
}

void UndoStack::EndSeries()
{
    if (--m_openSeries == 0)
        m_series = nullptr;
}

std::unique_ptr<UndoRecord> UndoStack::Pop()
{
    ++m_revision;
    m_series = nullptr;
    while (!m_records.empty()) {
        std::unique_ptr<UndoRecord> record = std::move(m_records.back());
        m_records.pop_back();
        if (record->IsValid())
            return record;
    }
    return nullptr;
}

void UndoStack::FollowMaterialRename(const std::string& from, const std::string& to)
{
    for (const auto& record : m_records)
        record->FollowMaterialRename(from, to);
}

void UndoStack::Clear()
{
    ++m_revision;
    m_series = nullptr;
    Trim(0);
}

void UndoStack::Trim(int count)
{
    while (GetCount() > count)
        m_records.pop_front();
}

} // namespace zelto
