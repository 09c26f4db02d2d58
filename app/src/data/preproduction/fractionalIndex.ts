/**
 * Keys that order records: one dropped between two others gets a key between theirs, and no other record changes.
 * They are compared with `<`. `localeCompare` would sort some of them otherwise in Danish or Czech.
 */
const digits = '0123456789abcdefghijklmnopqrstuvwxyz'
const middle = 'm'
const deepest = 50
const longestWalk = 100
/** Longer keys are no longer counted with: they are chained. */
const longest = 10

export const isKey = (key: string | null | undefined): key is string => !!key && /^[0-9a-z]+$/.test(key)

/** A key that sorts between two others; a missing one stands for the start or the end. */
export function fractionalKeyBetween(a?: string | null, b?: string | null, depth = 0): string {
  if (depth > deepest) return `${a || middle}${a ? middle : ''}`
  if (!a && !b) return middle
  if (!a) return fractionalKeyBetween('0', b, depth + 1)
  if (!b) return fractionalKeyBetween(a, 'z', depth + 1)
  if (!isKey(a) || !isKey(b)) return middle
  if (a >= b) return a + middle
  let key = ''
  for (let place = 0; place < longestWalk; place++) {
    const low = digits.indexOf(a[place] ?? '0')
    const high = digits.indexOf(b[place] ?? 'z')
    if (low === high) key += digits[low]
    else if (high - low > 1) return key + digits[Math.floor((low + high) / 2)]
    else return key + digits[low] + fractionalKeyBetween(a.slice(place + 1), 'z', depth + 1)
  }
  return key + middle
}

const numberOf = (key: string): bigint =>
  [...key].reduce((sum, digit) => sum * 36n + BigInt(digits.indexOf(digit)), 0n)

/** Evenly spaced keys of one length, all after the start. */
function spread(start: string, count: number): string[] {
  let width = start.length
  let from = numberOf(start)
  const room = () => 36n ** BigInt(width) - 1n - from
  while (room() < BigInt(count + 1) * 36n) {
    width += 1
    from *= 36n
  }
  const step = room() / BigInt(count + 1)
  return Array.from({ length: count }, (_, index) =>
    (from + BigInt(index + 1) * step).toString(36).padStart(width, '0'),
  )
}

/** Makes keys after this one, in ascending order. */
export function fractionalKeysAfter(key: string | null | undefined, count: number): string[] {
  if (!(count > 0)) return []
  if (!isKey(key)) return spread('0', count)
  if (key.length <= longest) return spread(key, count)
  const keys: string[] = []
  for (let last = key; keys.length < count; keys.push(last)) last = fractionalKeyBetween(last)
  return keys
}

/** Leaves room for so many more, so that keys stay short while a list grows at its end. */
const expected = 1000

/** Makes keys between two others, or null when none fit there: then the whole list needs new ones. */
export function fractionalKeysBetween(
  a: string | null | undefined,
  b: string | null | undefined,
  count: number,
): string[] | null {
  if (!b) return fractionalKeysAfter(a, Math.max(expected, count)).slice(0, count)
  if (count < 1) return []
  const key = fractionalKeyBetween(a, b)
  if ((a && key <= a) || key >= b) return null
  const before = fractionalKeysBetween(a, key, Math.floor((count - 1) / 2))
  const after = fractionalKeysBetween(key, b, Math.ceil((count - 1) / 2))
  return before && after && [...before, key, ...after]
}
