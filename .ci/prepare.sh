# What ./play, ./serve and ./test have in common: everything the game needs on this machine.
# To be read with "source" by a script that has set $home to the folder of the game, without links: the SDK builds nothing through them.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
[[ -z ${CI-} ]] || export MSBUILDDISABLENODEREUSE=1
world="$home/out/world"
builder="$home/src/WorldBuilder/bin/Release/net10.0/worldbuilder"
program="$home/out/program/roomfolk"
# There while the SDK works.
unfinished="$home/out/unfinished"
# Empty files: what has one is made from the sources as they are.
marks="$home/out/built"
# The sources as a start last saw them: a list of what each holds, and one sum of their names, sizes and dates.
contents="$home/out/sources"
dates="$home/out/looked"

say() { echo "$*" >&2; }

# Installs the Debian packages that are missing, or says how to.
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
    if command -v apt-get >/dev/null; then
        say "Something is missing on this machine. This installs it:"
        say "    sudo apt-get install ${missing[*]}"
    else
        say "Missing on this machine, and it could not be installed from here: ${missing[*]}"
    fi
    return 1
}

# The .NET that builds the programs also starts them. Its own install script puts it into ~/.dotnet, where nobody looks unasked.
need_dotnet() {
    local path
    for path in "$PATH" "${HOME-}/.dotnet:$PATH"; do
        # "10.0.100 [/usr/share/dotnet/sdk]"
        [[ $'\n'$(PATH=$path dotnet --list-sdks 2>/dev/null) =~ $'\n'10\.[^[]*\[([^$'\n']*).sdk\] ]] && break
    done || {
        say "Missing on this machine: the .NET 10 SDK. It can be had at https://dotnet.microsoft.com/download."
        exit 1
    }
    export DOTNET_ROOT="${BASH_REMATCH[1]}"
    PATH="$DOTNET_ROOT:$PATH"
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

# Makes what is asked for, as far as it has changed: projects, "program" (the game as players get it) and "world". One start at a time
# does so in this folder; whatever else it starts does not keep the others waiting.
make_ready() {
    {
        # Any other answer than 1: some network disks know no turns.
        take_turn -n 2>/dev/null || (($? != 1)) || { say "Another start is building already. Waiting for it …"; take_turn; }
        make_in_turn "$@" 9<&-
    } 9<"$home/.ci"
}

# Until the folder that is open as 9 is closed, or the script ends in whatever way. macOS has no flock, but perl.
take_turn() {
    if command -v flock >/dev/null; then flock "$@" 9; else perl -e 'exit(flock(STDIN, @ARGV ? 6 : 2) ? 0 : $!{EWOULDBLOCK} ? 1 : 2)' -- "$@" <&9; fi
}

make_in_turn() {
    local thing mark
    if [[ -e $unfinished ]]; then
        say "The last build did not get to its end, so everything is built anew."
        made_by_sdk -prune -exec rm -rf {} +
        rm -rf "$marks"
    fi
    look_for_changes 2>/dev/null || true
    for thing in "$@"; do
        mark="$marks/${thing##*/}"
        case $thing in
            program) [[ -e $mark && -e $program ]] || build_program ;;
            world) [[ -e $mark && -e $world ]] || build_world ;;
            *) [[ -e $mark && -e $builder ]] || build "$thing" ;;
        esac || return 1
    done
}

# Runs find on all that the SDK has made.
made_by_sdk() { find "$home"/{src,tests}/*/{bin,obj} "$home"/bench/{bin,obj} "$home/out/program" "$@" 2>/dev/null || true; }

# Runs find on all sources, from the game's folder, so that a copy has the same names. What is made among them is passed over, and hidden
# files, which some systems lay beside others.
sources() {
    (cd "$home" && find src tests bench world *.props *.slnx \( -name bin -o -name obj -o -name node_modules -o -name '.*' \) -prune -o -type f "$@" 2>/dev/null)
}

# Of the sources, without reading them, and of the kind of machine.
sum_of_dates() {
    local show=(stat -c '%n %s %.Y %.Z')
    [[ $OSTYPE != darwin* ]] || show=(/usr/bin/stat -f '%N %z %Fm %Fc')
    { uname -sm; sources -exec "${show[@]}" {} +; } | cksum
}

# Takes away the marks of all that is made from something that has changed.
look_for_changes() {
    local now holds changed part
    # Who may not build here plays what there is.
    [[ -w $marks || ! -e $marks ]] || return
    # Without the picture set there are stand-ins, and each start tries to fetch it.
    [[ -e $home/world/node_modules/.fetched-lock.json ]] || rm -f "$marks/world"
    # Twice, since it changes dates itself.
    for _ in 1 2; do
        now=$(sum_of_dates)
        [[ $now != "$(cat "$dates")" ]] || return
        mkdir -p "$marks"
        # On another kind of machine no line is the same.
        holds=$(sources -exec cksum {} + | sed "s/^/$(uname -sm) /")
        changed=$({ echo "$holds"; cat "$contents"; } | LC_ALL=C sort | uniq -u | cut -d ' ' -f 5-)
        for part in $(cut -d / -f 1 <<<"$changed" | sort -u); do
            case $part in
                world) rm -f "$marks/world" ;;
                tests | bench | *.slnx) rm -f "$marks/Roomfolk.slnx" ;;
                *) rm -f "$marks"/* ;;
            esac
        done
        # The SDK goes by dates. Those of an update, or of what was put back during the last build, may be older than that build.
        { echo "$changed"; sources -cnewer "$dates" -print; } | grep -v '^world/' | tr '\n' '\0' | (cd "$home" && xargs -0 touch -c)
        # A full disk would not take the list again.
        [[ ! $changed ]] || echo "$holds" >"$contents"
        echo "$now" >"$dates"
    done
}

# Not if anything has changed since the start looked: it may be in there or not.
set_mark() { [[ $(sum_of_dates) != "$(cat "$dates")" ]] || touch "$mark"; }

# Runs the SDK and sets the mark. What it has to say when it fails is in $complaints.
run_sdk() {
    # It takes half-written files for finished ones. Whoever finds this one at the start clears them away.
    complaints=$({ mkdir -p "$marks" && touch "$unfinished"; } 2>&1) || return 1
    # What it made while the clock was ahead would count as newer than any change.
    made_by_sdk -newer "$unfinished" -exec touch -t 200001010000 {} +
    if complaints=$(dotnet "$@" -c Release -m:1 -v quiet -clp:ErrorsOnly 2>&1); then
        # That file must not be gone before the disk has all the rest.
        sync
        rm "$unfinished"
        set_mark
        return
    fi
    # Mistakes in the sources, and packages that are out of reach, leave nothing half-written.
    local errors
    errors=$(grep ': error ' <<<"$complaints") || return 1
    grep -qvE '\.cs\([0-9,]+\): error |: error NU' <<<"$errors" || rm "$unfinished"
    return 1
}

complain() {
    if is_disk_full; then
        say "The disk is full."
    elif [[ $complaints == *"error NU1301"* ]]; then
        say "The packages that the game is built with could not be fetched. The first start needs the internet."
    else
        say "$complaints"
    fi
}

is_disk_full() { [[ $complaints == *"No space left"* || $complaints == *"quota exceeded"* ]]; }

# Builds a project, or all of them.
build() {
    say "Building $(basename "$1") …"
    run_sdk build "$home/$1" && return
    complain
    return 1
}

# The program as players get it. Compiled ahead it starts a quarter of a second sooner, but that takes a package more,
# which may be out of reach, and does not work in every folder.
build_program() {
    # Seen from the project: a whole path may hold a comma or a semicolon, which end a property.
    local publish=(publish "$home/src/Desktop" -p:PublishDir=../../out/program/)
    say "Building the game …"
    run_sdk "${publish[@]}" -p:PublishReadyToRun=true && return
    [[ $complaints == *": error "* ]] && ! is_disk_full && run_sdk "${publish[@]}" && return
    complain
    return 1
}

# Pictures, sounds, fonts and rooms; only what has changed is made again.
build_world() {
    command -v npm >/dev/null || install_missing npm:npm || true
    become "$builder" --world "$home/world" --out "$world" | { grep -v ': 0 made' || true; } || return 1
    sync
    set_mark
}

# Goes on as another program. On a stick no file may be executed; there dotnet starts it.
become() {
    [[ ! -x $1 ]] || exec "$@"
    exec dotnet "$1.dll" "${@:2}"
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
