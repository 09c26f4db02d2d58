/**
 * Writes a count as letters, Roman numerals or digits, as the format's name asks. Letters repeat
 * instead of carrying: 27 is "aa" and 53 "aaa", up to 20 signs.
 */
const letters = (value: number) =>
  String.fromCharCode(97 + ((value - 1) % 26)).repeat(Math.min(20, Math.ceil(value / 26)))

/**
 * Must fall in size, with pairs such as "cm" in between: 1994 then becomes "mcmxciv".
 */
const romans: readonly [number, string][] = [
  [1000, 'm'],
  [900, 'cm'],
  [500, 'd'],
  [400, 'cd'],
  [100, 'c'],
  [90, 'xc'],
  [50, 'l'],
  [40, 'xl'],
  [10, 'x'],
  [9, 'ix'],
  [5, 'v'],
  [4, 'iv'],
  [1, 'i'],
]
function toRoman(value: number): string {
  // The limit keeps huge values from growing endless rows of "m".
  let left = Math.min(value, 9999)
  let text = ''
  for (const [size, sign] of romans) {
    while (left >= size) {
      text += sign
      left -= size
    }
  }
  return text
}

/** A number as lists and notes write it. The formats have the names that office files use; others are plain numbers. */
export function formatNumber(value: number, format: string): string {
  if (format === 'none') return ''
  // Zero and negative values have no letters or numerals.
  if (value < 1) return String(value)
  switch (format) {
    case 'lowerLetter':
      return letters(value)
    case 'upperLetter':
      return letters(value).toUpperCase()
    case 'lowerRoman':
      return toRoman(value)
    case 'upperRoman':
      return toRoman(value).toUpperCase()
    case 'decimalZero':
      return String(value).padStart(2, '0')
    default:
      return String(value)
  }
}
