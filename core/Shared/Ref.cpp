/*
 * Gives AbsentRecord a message that names the type of the record.
 */
#include "core/Shared/Ref.h"

#include <cstdlib>
#include <string>

#include "base/TypeName.h"

namespace VORN {

AbsentRecord::AbsentRecord(const std::type_info& type)
    : std::runtime_error("There is no " + base::TypeName(type)) {}

}
