/*
 * Checks the label for an empty user agent and for ones that name several browsers or systems at
 * once, where the order of the tables decides.
 */
import { expect, it } from 'vitest'
import { deviceLabel } from './deviceLabel'

it.each([
  ['', 'Unknown device'],
  ['Mozilla/5.0 (Linux; Android 15) AppleWebKit/537 Chrome/140.0 Mobile Safari/537', 'Chrome on Android'],
  ['Mozilla/5.0 (Windows NT 10.0) AppleWebKit/537 Chrome/140.0 Safari/537 Edg/140.0', 'Edge on Windows'],
  ['Mozilla/5.0 (iPad; CPU OS 18 like Mac OS X) Version/18.0 Safari/604', 'Safari on iPad'],
])('calls %s %s', (userAgent, label) => {
  expect(deviceLabel(userAgent)).toBe(label)
})
