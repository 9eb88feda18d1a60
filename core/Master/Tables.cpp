/*
 * Instantiates MasterTable explicitly for each container that VORN_TABLES lists.
 */
#include "core/Master/AllTables.h"

namespace Vorn {

#define VORN_TABLE(Container) template class MasterTable<Container>;
VORN_EACH(VORN_TABLE, VORN_TABLES)

}
