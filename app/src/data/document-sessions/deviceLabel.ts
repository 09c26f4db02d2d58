/**
 * Names a browser and a device from a user agent by the first match in each of two ordered tables.
 */
const browsers: readonly [name: string, isIt: RegExp, isnt?: RegExp][] = [
  ['Edge', /Edg\//],
  ['Opera', /OPR\/|Opera/],
  ['Firefox', /Firefox\//],
  ['Chrome', /Chrome\//, /Chromium/],
  ['Safari', /Safari\//, /Chrome\//],
]
/**
 * Order matters: an iPad also says "Mac OS X" and Android also says "Linux", so the narrower names
 * have to come first.
 */
const devices: readonly [name: string, isIt: RegExp][] = [
  ['iPhone', /iPhone/],
  ['iPad', /iPad/],
  ['Android', /Android/],
  ['MacBook', /Macintosh|Mac OS X/],
  ['Windows', /Windows/],
  ['Linux', /Linux/],
]

/** "Chrome on Android": how people tell their devices apart. */
export function deviceLabel(userAgent: string): string {
  if (!userAgent) return 'Unknown device'
  const browser = browsers.find(([, isIt, isnt]) => isIt.test(userAgent) && !isnt?.test(userAgent))
  const device = devices.find(([, isIt]) => isIt.test(userAgent))
  return `${browser?.[0] ?? 'Browser'} on ${device?.[0] ?? 'device'}`
}
