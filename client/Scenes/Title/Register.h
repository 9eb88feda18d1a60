#pragma once

namespace Vorn {

void RegisterTitle();

}
