#pragma once

namespace Vorn {

// Another player plays from now on: forgets everything that the program and the device have kept of the one
// before. Volumes, battle speed and title voices stay, since they belong to the device.
void ForgetPlayer();

}
