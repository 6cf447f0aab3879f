import process from 'node:process'

// Whoever read the log may have ended, such as a terminal that was closed. That is no reason to stop with him.
for (const log of [process.stdout, process.stderr])
  log.on('error', () => {})
