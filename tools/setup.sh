# Sourced by ./play, ./test and bench/sound: gets ready what the game needs on a machine that has only the .NET SDK and git.
# shellcheck shell=bash
set -euo pipefail
# The last one keeps the SDK from a warning that it gives everybody who may not write into its own folder.
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_SKIP_FIRST_TIME_EXPERIENCE=1 DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1

if ! command -v dotnet >/dev/null; then
  echo "The .NET 10 SDK is missing: install it and make sure that 'dotnet' is on the PATH." >&2
  exit 1
fi

# Builds a project, or all of them. The first build is long, and in silence it would look like a hang.
build() { # build PROJECT [publish [OPTIONS...]]
  local clock status=0
  if [ -f build/content/.state.json ]; then
    echo "Building what has changed: some seconds."
  else
    echo "Building the game. This first time all its music and drawings are made too, which takes one to three minutes."
  fi
  show_clock &
  clock=$!
  dotnet "${2:-build}" "$1" "${@:3}" -c Release -v quiet -clp:NoSummary || status=$?
  kill "$clock" 2>/dev/null || true
  wait "$clock" 2>/dev/null || true
  [ ! -t 1 ] || printf '\r\033[K'
  return $status
}

# Counts the time in a terminal, until it is killed or the script has ended.
show_clock() {
  local start=$SECONDS
  while [ -t 1 ] && kill -0 $$ 2>/dev/null; do
    printf '\r  %d:%02d ' $(((SECONDS - start) / 60)) $(((SECONDS - start) % 60))
    sleep 1
  done
}

# The libraries that a window needs on Linux, and with "virtual" those of a virtual display.
need_packages() {
  [ "$(uname)" = Linux ] || return 0
  local known library missing=()
  # Read in one go: who hangs up on ldconfig at the first hit makes it fail. Many users don't have it on their PATH, some systems not at all.
  known=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p 2>/dev/null) || known=
  for library in libGL.so.1=libgl1 libXext.so.6=libxext6 libXcursor.so.1=libxcursor1 libXi.so.6=libxi6 libXrandr.so.2=libxrandr2; do
    [[ -z $known || $known == *"${library%=*}"* ]] || missing+=("${library#*=}")
  done
  if [ "${1:-}" = virtual ]; then
    command -v Xvfb >/dev/null || missing+=(xvfb)
    [ -n "$(ls /usr/lib*/dri/swrast_dri.so /usr/lib/*/dri/swrast_dri.so 2>/dev/null)" ] || missing+=(libgl1-mesa-dri)
  fi
  [ ${#missing[@]} -eq 0 ] && return 0
  if [ "$(id -u)" = 0 ] && command -v apt-get >/dev/null; then
    echo "Installing ${missing[*]} ..."
    apt-get update -qq
    DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
  else
    echo "A window needs a few system libraries: sudo apt-get install ${missing[*]}" >&2
    exit 1
  fi
}

# Starts a virtual display of its own and ends it with the script; elsewhere than on Linux windows need none.
start_virtual_display() {
  [ "$(uname)" = Linux ] || return 0
  need_packages virtual
  local number_file
  number_file=$(mktemp)
  Xvfb -displayfd 3 -screen 0 1920x1440x24 -nolisten tcp 3>"$number_file" 2>/dev/null &
  virtual_display=$!
  trap 'kill "$virtual_display" 2>/dev/null || true' EXIT
  for _ in $(seq 100); do
    [ -s "$number_file" ] && break
    sleep 0.1
  done
  DISPLAY=":$(cat "$number_file")"
  export DISPLAY
  rm -f "$number_file"
  [ "$DISPLAY" != ":" ] || { echo "The virtual display did not start." >&2; exit 1; }
}
