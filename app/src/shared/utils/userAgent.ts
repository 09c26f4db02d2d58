type Names = readonly (readonly [RegExp, string])[]
// The first that fits: many browsers also name others.
const systems: Names = [
  [/iPad/, 'iPad'],
  [/iPhone|iPod/, 'iPhone'],
  [/Android/, 'Android'],
  [/Windows/, 'Windows'],
  [/Mac OS X|Macintosh/, 'macOS'],
  [/CrOS/, 'ChromeOS'],
  [/Linux/, 'Linux'],
]
const browsers: Names = [
  [/Edg(e|A|iOS)?\//, 'Edge'],
  [/OPR\/|Opera/, 'Opera'],
  [/SamsungBrowser\//, 'Samsung Internet'],
  [/Firefox\/|FxiOS\//, 'Firefox'],
  [/Chrome\/|CriOS\//, 'Chrome'],
  [/Safari\//, 'Safari'],
]
const nameIn = (names: Names, text: string) => names.find(([pattern]) => pattern.test(text))?.[1] ?? ''

/** "macOS", by what a browser says of itself; empty where it is unknown. */
export const detectOperatingSystem = (userAgent: string): string => nameIn(systems, userAgent)

/** "Safari" */
export const detectBrowser = (userAgent: string): string => nameIn(browsers, userAgent)
