/**
 * Holds the build's name in a module that can load separately.
 */
export const build: string = import.meta.env.VITE_BUILD
