/** The keys around each key of a QWERTY keyboard. */
export const KEYBOARD_NEIGHBORS: ReadonlyMap<string, string> = new Map(
  Object.entries({
    q: 'wa12',
    w: 'qeasd23',
    e: 'wrsd3f4',
    r: 'etdf4g5',
    t: 'ryfg5h6',
    y: 'tugh6j7',
    u: 'yihj7k8',
    i: 'uojk8l9',
    o: 'ipkl90',
    p: 'ol0',
    a: 'qwsz',
    s: 'wedxza',
    d: 'erfcxsw',
    f: 'rtgvcde',
    g: 'tyhbvfr',
    h: 'yujnbgt',
    j: 'uikmnhy',
    k: 'iolmju',
    l: 'opki',
    z: 'asx',
    x: 'sdcz',
    c: 'dfvx',
    v: 'fgbc',
    b: 'ghnv',
    n: 'hjmb',
    m: 'jkn',
    0: '9po',
    1: '2q',
    2: '13qw',
    3: '24we',
    4: '35er',
    5: '46rt',
    6: '57ty',
    7: '68yu',
    8: '79ui',
    9: '80io',
  }),
)

export const areKeysAdjacent = (a: string, b: string): boolean =>
  b !== '' && (KEYBOARD_NEIGHBORS.get(a)?.includes(b) ?? false)

/**
 * How many letters must be inserted, deleted, replaced or swapped with their neighbour to turn `a` into `b`.
 * Answers `maxDistance + 1` as soon as it is known to be more than that. With `keyboardAware` a replacement
 * by a letter that is not beside it on the keyboard costs 2.
 */
export function damerauLevenshtein(
  a: string,
  b: string,
  maxDistance = Number.POSITIVE_INFINITY,
  { keyboardAware = false } = {},
): number {
  if (!a) return b.length
  if (!b) return a.length
  if (Math.abs(a.length - b.length) > maxDistance || strangeLetters(a, b) > maxDistance)
    return maxDistance + 1

  for (let i = 0; i <= a.length; i++) last[i] = i
  for (let j = 1; j <= b.length; j++) {
    row[0] = j
    let smallest = j
    const to = b[j - 1] as string
    for (let i = 1; i <= a.length; i++) {
      const from = a[i - 1] as string
      const replacing = from === to ? 0 : keyboardAware && !areKeysAdjacent(from, to) ? 2 : 1
      let cost = Math.min(at(row, i - 1) + 1, at(last, i) + 1, at(last, i - 1) + replacing)
      if (i > 1 && j > 1 && from === b[j - 2] && a[i - 2] === to)
        cost = Math.min(cost, at(beforeLast, i - 2) + 1)
      row[i] = cost
      if (cost < smallest) smallest = cost
    }
    if (smallest > maxDistance) {
      return maxDistance + 1
    }
    ;[beforeLast, last, row] = [last, row, beforeLast]
  }
  return at(last, a.length)
}

// Kept between calls: this runs for every word of every record on each keystroke.
let beforeLast: number[] = []
let last: number[] = []
let row: number[] = []
const at = (cells: number[], index: number) => cells[index] as number

/** Letters of one text that the other lacks: the distance is never smaller, and this is quick to know. */
function strangeLetters(a: string, b: string): number {
  const inA = lettersOf(a)
  const inB = lettersOf(b)
  return Math.max(countBits(inA & ~inB), countBits(inB & ~inA))
}

function lettersOf(text: string): number {
  let letters = 0
  for (let index = 0; index < text.length; index++) letters |= 1 << (text.charCodeAt(index) & 31)
  return letters
}

function countBits(bits: number): number {
  let count = 0
  for (let rest = bits; rest; rest &= rest - 1) count++
  return count
}

const keyboardAware = { keyboardAware: true }

/** 100 equal, 90 begins with the term, 70 contains it, up to 65 for a likely typing error, else 0. */
export function similarityScore(text: string, term: string): number {
  if (!text || !term) return 0
  if (text === term) return 100
  if (text.startsWith(term)) return 90
  if (text.includes(term)) return 70
  const longer = Math.max(text.length, term.length)
  const budget = Math.min(3, Math.floor(longer / 2))
  const distance = damerauLevenshtein(text, term, budget, keyboardAware)
  if (distance > budget) return 0
  const share = 1 - distance / longer
  return share > 0.5 ? Math.round(30 + (share - 0.5) * 2 * 35) : 0
}

/** 20 to 32: more the earlier the term stands, and when it begins a word; 0 when it is not there. */
export function substringPositionScore(text: string, term: string, { withinToken = false } = {}): number {
  const position = text && term ? text.indexOf(term) : -1
  if (position < 0) return 0
  const startsWord = !withinToken && (position === 0 || text[position - 1] === ' ')
  return Math.min(32, 20 + Math.max(0, 9 - position) + (startsWord ? 3 : 0))
}

/** 30 when the term is made of the first letters of neighbouring words ("abd": anton bauer dionic). */
export function acronymScore(fieldTokens: readonly string[], term: string): number {
  const letters = term?.length ?? 0
  if (letters < 2 || letters > 6 || !Array.isArray(fieldTokens)) return 0
  for (let start = 0; start + letters <= fieldTokens.length; start++) {
    let matched = 0
    while (matched < letters && fieldTokens[start + matched]?.[0] === term[matched]) matched++
    if (matched === letters) return 30
  }
  return 0
}
