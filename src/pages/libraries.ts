/**
 * What draws: the view room and its packages. It starts nothing by itself; the build publishes what
 * page scripts read from it.
 */
export {}
