import process from 'node:process'

const stops = ['SIGINT', 'SIGTERM', 'SIGHUP']

/** Tells a process that this one has started when this one is to end. Answers whether it was told. */
export function passStops(child) {
  let told = false
  const tell = (signal) => {
    told = true
    child.kill(signal)
  }
  stops.forEach(signal => process.on(signal, tell))
  child.on('exit', (_, signal) => {
    told ||= stops.includes(signal)
    stops.forEach(name => process.off(name, tell))
  })
  return () => told
}
