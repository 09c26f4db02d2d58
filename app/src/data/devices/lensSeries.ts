const number = String.raw`\d+(?:[.,]\d+)?`
const range = `${number}(?:\\s?[-–]\\s?${number})?`

/** What tells one lens of a series from the next, in the order in which it is taken off the name. */
const ownOfLens = [
  new RegExp(String.raw`${range}\s*mm\b`, 'gi'),
  new RegExp(String.raw`\bT${range}`, 'gi'),
  new RegExp(String.raw`\bf\/${range}`, 'gi'),
  new RegExp(String.raw`\s[-–]${number}(?=\s|$)`, 'g'),
  // "CN-E" is a series, the mount stands alone.
  /(?<!\S)(?:PL|EF|E|RF|LPL)(?!\S)/g,
  /(?<!\S)x\d+(?!\S)/g,
]

/** "Signature Prime" of "ARRI Signature Prime 35mm T1.8". */
export function lensSeriesOf(brand: string | undefined, name: string): string {
  let series = name.trim()
  const maker = brand?.trim()
  if (maker && series.toLowerCase().startsWith(maker.toLowerCase())) series = series.slice(maker.length)
  for (const part of ownOfLens) series = series.replace(part, ' ')
  return series
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N})]+$/gu, '')
}
