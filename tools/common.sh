# What ./test and the tools share. They read it from the project's folder.
cd -P .  # the build knows the folder by one name, also behind a link

# What is started with this ends with whoever started it, however that comes about.
export tied='setpriv --pdeathsig TERM'

make_build_folder() {
    mkdir -p build
    local owner  # of what is in the way: root, where somebody has once started this with sudo
    owner=$(find build ! -user "$EUID" ! -type l ! -writable -printf %u -quit 2>/dev/null) || true
    [[ ! $owner ]] || { echo "$PWD/build holds files of $owner. As root, run: rm -rf ${PWD@Q}/build" >&2; exit 1; }
}

source_files() {
    find engine framework game services client devtools localserver programs bench tests \
        \( -name '*.h' -o -name '*.cpp' \) 2>/dev/null | sort
}
