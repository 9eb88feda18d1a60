#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>

#include "base/Home.h"
#include "base/Log.h"
#include "core/Tools/Settings.h"
#include "server/GameServer.h"
#include "server/ServerSettings.h"

// The port would be given up for good if the process ran out of files while somebody connects, and shells
// often allow 1024.
static void AllowManyFiles() {
  rlimit limit{};
  getrlimit(RLIMIT_NOFILE, &limit);
  limit.rlim_cur = limit.rlim_max;
  setrlimit(RLIMIT_NOFILE, &limit);
}

// Runs until it is told to stop, by an order or by a signal. Ends with 2 when this home has a server already.
int main(int count, char** words) {
  if (count > 1) {
    std::puts("vorn-server: the game's local server; ./play starts it. It takes no options.\n"
              "VORN_HOME names the folder with its state, its log, its address and vorn.ini.");
    return std::string_view(words[1]) == "--help" || std::string_view(words[1]) == "-h" ? 0 : 1;
  }
  // Else each of the many threads would keep what it has freed for itself. With a single heap they would wait
  // for one another while many calls come in.
  mallopt(M_ARENA_MAX, 8);
  AllowManyFiles();
  // Else gRPC tells the player's terminal of every port that is taken and every client that breaks off.
  setenv("GRPC_VERBOSITY", "NONE", 0);
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGINT);
  sigaddset(&signals, SIGTERM);
  // Every thread made from here on leaves them to the one that waits for them.
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  // A client that goes away in the middle of a download must not end the server.
  signal(SIGPIPE, SIG_IGN);
  try {
    base::Log::SetFile(base::Home::Path("server.log"));
    base::Log::KeepTerminalQuiet();
    // The game tells of all other sections.
    Vorn::Settings::Tell(Vorn::Settings::MistakesIn(server::ServerSettings::Section));
    server::GameServer server(base::Home::Path());
    server.WaitForStop().Then([] { kill(getpid(), SIGTERM); });
    int signal = 0;
    sigwait(&signals, &signal);
    return 0;
  } catch (const server::HomeIsTaken& error) {
    // No failure: the game opens on that server.
    std::puts(error.what());
    return 2;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "vorn-server: %s\n", error.what());
    return 1;
  }
}
