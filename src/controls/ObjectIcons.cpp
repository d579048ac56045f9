/*
 * Maps the numbers of object kinds and CSG operations to icon names and loads the icon of that
 * name.
 */
#include "controls/ObjectIcons.h"

#include "controls/Icons.h"

#include <map>

namespace zelto {

namespace {

// A number that is not in the table gives a null icon, so gaps such as 6 to 9 need no entries.
QIcon Find(const std::map<int, const char*>& names, int number)
{
    const auto name = names.find(number);
    return name == names.end() ? QIcon() : Icon(name->second);
}

} // namespace

QIcon ObjectIcons::ForType(int type)
{
    // Built once, at the first call. The keys repeat the numbers of `ObjectType` and must change
    // along with them.
    static const std::map<int, const char*> kNames{
        {1, "group"},        {2, "cube"},       {3, "sphere"},      {4, "cylinder"},      {5, "camera"},
        {10, "point-light"}, {11, "material"},  {12, "csg"},        {14, "bounding-box"}, {16, "height-field"},
        {17, "cone"},        {18, "torus"},     {19, "spot-light"}, {20, "area-light"},   {21, "plane"},
        {22, "disc"},        {25, "reference"}, {26, "blob"},       {27, "superquadric"}, {30, "local-coordinates"}};
    return Find(kNames, type);
}

QIcon ObjectIcons::ForCsg(int operation)
{
    static const std::map<int, const char*> kNames{
        {0, "csg"}, {1, "csg-intersection"}, {2, "csg-difference"}, {3, "csg-merge"}};
    return Find(kNames, operation);
}

} // namespace zelto
