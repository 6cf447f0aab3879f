import { register } from 'tsx/esm/api'

// A thread starts without what runs the server's own files.
register()
void import('./thread.ts')
