#pragma once

// What a device asks before it has a session, in this order: the entry server names the server to play on,
// where an account is made or taken over and then opened. What these five methods say is enciphered with the
// built-in key, all that follows with the session's.

#include "core/Shared/Service.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

struct RequirementVersionInfo {
  Text RequirementVersion;
  // This build is too old to log in.
  bool NeedUpdate = false;
  bool IsReview = false;
  // The host to play on.
  Text ApiServer;
  // The base address for the master archive.
  Text ResourceServer;
  FIELDS(RequirementVersion, NeedUpdate, IsReview, ApiServer, ResourceServer)
};

struct ResourceVersionInfo {
  Text Category;
  Text VersionCode;
  // The base address for everything else that is downloaded.
  Text ResourceUrl;
  FIELDS(Category, VersionCode, ResourceUrl)
};

// A session: the token that goes with every call, and the key that enciphers them. Never logged, never
// stored.
struct SessionData {
  Bytes Token;
  Bytes Key;
  Bytes IV;
  FIELDS(Token, Key, IV)
};

CONTRACT(IRequirementVersionService, RequirementVersionServiceClient,
  (GetRequirementVersionAsync, Plain, Ref<RequirementVersionInfo>()))

CONTRACT(IResourceVersionsService, ResourceVersionsServiceClient,
  (GetResourceVersionInfoAsync, Plain, List<Ref<ResourceVersionInfo>>()))

// Both answer with the account's user code. The uuid is the device's secret half of the account.
CONTRACT(IRegistrationService, RegistrationServiceClient,
  (CreateAccountAsync, Plain, uint64_t(Text uuid, Text name, UserGender gender)),
  (ExecuteInheritedPassword, Plain, uint64_t(uint64_t code, Text password, Text uuid)))

CONTRACT(IAuthenticationService, AuthenticationServiceClient,
  (CreateAccessTokenAsync, Plain, Ref<SessionData>(Text uuid, uint64_t code)))

}
