// Writes the images that the shipped scenes need into the current folder.

#include "gallery/Maps.h"

#include <QImage>

using namespace zelto::gallery;

int main()
{
    return DrawMountains().save(kMountainsFile) && DrawMarbledPaper().save(kMarbledPaperFile) ? 0 : 1;
}
