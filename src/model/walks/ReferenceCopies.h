#pragma once

namespace zelto {

class CZeltoDoc;

/// How many objects the references of a scene show, counting each as often as it appears. Thirty groups that each
/// refer twice to the one before make it a billion; this takes no longer for that. There must be no circle.
double CountReferenceCopies(const CZeltoDoc& document);

} // namespace zelto
