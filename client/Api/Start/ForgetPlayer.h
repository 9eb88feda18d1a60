#pragma once

namespace Vorn {

// Another player plays from now on: forgets everything that the program and the device have kept of the one
// before. Volumes, battle speed and title voices stay, since they belong to the device.
//
// Only the title calls this. Its start ends all calls of the last session (WebApi::ShutdownChannel), so no
// late answer brings anything of that player back.
void ForgetPlayer();

}
