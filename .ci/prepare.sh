# What ./play and ./test have in common: everything the game needs on this machine.
# To be read with "source" by a script that has set $home to the folder of the game, without links: the SDK builds nothing through them.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
[[ -z ${CI-} ]] || export MSBUILDDISABLENODEREUSE=1
world="$home/out/world"
builder="$home/src/WorldBuilder/bin/Release/net10.0/worldbuilder"
program="$home/out/program/roomfolk"

say() { echo "$*" >&2; }

# Installs the Debian packages that are missing, or says in one line which ones are.
# Each is given as file:package; a file is a program or a shared library.
install_missing() {
    [[ $(uname) == Linux ]] || return 0
    local libraries missing=() pair
    libraries=$(PATH="$PATH:/sbin:/usr/sbin" ldconfig -p 2>/dev/null)
    for pair in "$@"; do
        [[ $libraries == *"${pair%%:*}"* ]] || command -v "${pair%%:*}" >/dev/null || missing+=("${pair#*:}")
    done
    ((${#missing[@]})) || return 0

    local as_root=()
    if ((EUID != 0)); then as_root=(sudo -n); fi
    if command -v apt-get >/dev/null && "${as_root[@]}" true 2>/dev/null; then
        say "Installing ${missing[*]} (once) …"
        "${as_root[@]}" apt-get update -qq >/dev/null 2>&1
        DEBIAN_FRONTEND=noninteractive "${as_root[@]}" apt-get install -y -qq "${missing[@]}" >/dev/null 2>&1 && return 0
    fi
    say "Missing on this machine, and it could not be installed from here: ${missing[*]}"
    return 1
}

need_dotnet() {
    if ! command -v dotnet >/dev/null || ! dotnet --list-sdks | grep -q '^10\.'; then
        say "Missing on this machine: the .NET 10 SDK."
        exit 1
    fi
    if [[ $home =~ %[0-9A-Fa-f]{2} ]]; then
        say "The .NET SDK cannot build in a folder with \"${BASH_REMATCH[0]}\" in its name: rename $home."
        exit 1
    fi
}

# The drawing library and the window look for these when they start.
need_window_libraries() {
    install_missing libGL.so.1:libgl1 libEGL.so.1:libegl1 libX11.so.6:libx11-6 libXext.so.6:libxext6 \
        libXcursor.so.1:libxcursor1 libXi.so.6:libxi6 libXrandr.so.2:libxrandr2 libxkbcommon.so.0:libxkbcommon0 \
        libdecor-0.so.0:libdecor-0-plugin-1-cairo
}

# True when nothing in these folders and files has changed since the stamp was made.
unchanged_since() {
    local stamp=$1
    shift
    [[ -e $stamp && -z $(find "$@" \( -name bin -o -name obj -o -name node_modules \) -prune -o -newer "$stamp" -print -quit) ]]
}

# Builds a project, or all of them.
build() {
    local stamp output project
    stamp="$home/out/built/$(basename "$1")"
    [[ -x $builder ]] && unchanged_since "$stamp" "$home/src" "$home/tests" "$home/bench" "$home"/*.props "$home"/*.slnx && return
    say "Building $(basename "$1") …"
    # Made later, by the first build of another project, they would look like a change of the sources.
    for project in "$home"/{src,tests}/*/ "$home/bench/"; do mkdir -p "$project"{bin,obj}; done
    if ! output=$(dotnet build "$home/$1" -c Release -m:1 -v quiet -clp:ErrorsOnly 2>&1); then
        say "$output"
        return 1
    fi
    mkdir -p "$home/out/built" && touch "$stamp"
}

# The program as players get it. Compiled ahead it starts a quarter of a second sooner, but that takes a package more,
# which may be out of reach.
build_program() {
    local stamp="$home/out/built/program"
    # Seen from the project: a whole path may hold a comma or a semicolon, which end a property.
    local publish=(dotnet publish "$home/src/Desktop" -c Release -m:1 -v quiet -p:PublishDir=../../out/program/)
    [[ -x $program ]] && unchanged_since "$stamp" "$home/src" "$home"/*.props && return
    say "Building the game …"
    "${publish[@]}" -p:PublishReadyToRun=true >/dev/null 2>&1 || "${publish[@]}" -clp:ErrorsOnly >&2 || return 1
    touch "$stamp"
}

# Pictures, sounds, fonts and rooms; only what has changed is made again.
build_world() {
    local stamp="$home/out/built/world" fetched="$home/world/node_modules/.fetched-lock.json"
    [[ -e $fetched ]] && unchanged_since "$stamp" "$home/world" "$home/src" && return
    command -v npm >/dev/null || install_missing npm:npm
    "$builder" --world "$home/world" --out "$world" | { grep -v ': 0 made' || true; } || return 1
    touch "$stamp"
}

has_screen() {
    [[ $(uname) != Linux || -n ${DISPLAY-} || -n ${WAYLAND_DISPLAY-} ]]
}

# A screen that exists in memory alone, until the script ends. It stays as it is between two windows, or the second one may find none.
start_virtual_screen() {
    install_missing Xvfb:xvfb || return 1
    local number
    number=$(mktemp)
    Xvfb -displayfd 3 -screen 0 1600x1000x24 -nolisten tcp -noreset 3>"$number" 2>/dev/null &
    # shellcheck disable=SC2064
    trap "kill $! 2>/dev/null; rm -f '$number'" EXIT
    for _ in {1..100}; do
        [[ -s $number ]] && break
        sleep 0.1
    done
    [[ -s $number ]] || { say "The virtual screen did not start."; return 1; }
    unset WAYLAND_DISPLAY
    DISPLAY=":$(<"$number")"
    export DISPLAY
}
