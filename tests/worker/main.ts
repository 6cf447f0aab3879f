// Imports on the call, so the answer needs a file not loaded at the start.
window.build = async () => (await import('./build')).build
