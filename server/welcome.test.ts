/*
 * Calls `welcome` with invented settings and networks and looks for the lines that each
 * combination of open, watched and configured should bring or leave out.
 */
import type { NetworkInterfaceInfo } from 'node:os'
import { expect, it } from 'vitest'
import { settings } from './settings'
import { welcome } from './welcome'

const address = (address: string, internal = false) => [{ family: 'IPv4', address, internal }] as NetworkInterfaceInfo[]
const networks = { lo: address('127.0.0.1', true), wlan0: address('192.168.1.5'), docker0: address('172.17.0.1') }
const open = { ...settings, port: 3000, host: '0.0.0.0', isOpen: true, smsUrl: '', readyPassword: '' }

it('a start tells how to get in, and a log gets no more than it needs', async () => {
  expect(await welcome({ ...settings, port: 3000 }, false, networks)).toBe('Lumatra is ready: http://localhost:3000\n')

  const watched = await welcome(open, true, networks)
  // The line ends right after the one address, so neither the loopback nor docker's network is
  // offered to a phone.
  expect(watched).toContain('phone in the same network: http://192.168.1.5:3000\n')
  // The code for the phone's camera is drawn with such half blocks.
  expect(watched).toContain('▄')
  expect(watched).toContain('codes appear here')
  expect(watched).toContain('READY_PASSWORD')

  expect(await welcome({ ...open, host: 'fd00::2' }, false)).toContain('network: http://[fd00::2]:3000\n')
  expect(await welcome(open, false, networks)).not.toContain('▄')
  expect(await welcome({ ...open, readyPassword: '1', smsUrl: 'x' }, true, networks)).not.toMatch(/READY_PASSWORD|codes/)
})
