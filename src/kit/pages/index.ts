/**
 * An empty export makes this a module without any exported names.
 */
export {}
