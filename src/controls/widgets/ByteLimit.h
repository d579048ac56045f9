#pragma once

#include <cstddef>

class QLineEdit;

namespace zelto {

/// Lets the field take no more than so many bytes of UTF-8, whole characters only.
void LimitBytes(QLineEdit& field, std::size_t bytes);

} // namespace zelto
