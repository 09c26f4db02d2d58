const codeOf = (letter: string, previous: string, next: string): string => {
  const nextIs = (letters: string) => next !== '' && letters.includes(next)
  const previousIs = (letters: string) => previous !== '' && letters.includes(previous)
  if ('aeijouy'.includes(letter)) return '0'
  if (letter === 'b') return '1'
  if (letter === 'p') return nextIs('h') ? '3' : '1'
  if ('dt'.includes(letter)) return nextIs('csz') ? '8' : '2'
  if ('fvw'.includes(letter)) return '3'
  if ('gkq'.includes(letter)) return '4'
  if (letter === 'c') {
    if (!previous) return nextIs('ahkloqrux') ? '4' : '8'
    return !previousIs('sz') && nextIs('ahkoqux') ? '4' : '8'
  }
  if (letter === 'x') return previousIs('ckq') ? '8' : '48'
  if (letter === 'l') return '5'
  if ('mn'.includes(letter)) return '6'
  if (letter === 'r') return '7'
  return 'sz'.includes(letter) ? '8' : ''
}

const umlauts: Record<string, string> = { ä: 'a', ö: 'o', ü: 'u' }
const foldUmlauts = (word: string) => word.toLowerCase().replace(/[äöü]/g, (letter) => umlauts[letter] ?? '')

/** The Cologne phonetic code: words that sound alike in German have the same digits. */
export function colognePhonetic(word: unknown): string {
  if (typeof word !== 'string' || !word) return ''
  const letters = foldUmlauts(word).replaceAll('ß', 'ss')
  let digits = ''
  for (let index = 0; index < letters.length; index++)
    digits += codeOf(letters[index] ?? '', letters[index - 1] ?? '', letters[index + 1] ?? '')
  const single = digits.replace(/(.)\1+/g, '$1')
  return single.slice(0, 1) + single.slice(1).replaceAll('0', '')
}

/** The first letter that is heard: h is not. */
export const phoneticFirstLetter = (word: unknown): string =>
  typeof word === 'string' ? (/[a-gi-z]/.exec(foldUmlauts(word).replaceAll('ß', 's'))?.[0] ?? '') : ''

export const PHONETIC_CACHE_LIMIT = 20_000

const cache = new Map<string, { code: string; first: string }>()

function soundOf(word: string) {
  let sound = cache.get(word)
  if (!sound) {
    sound = { code: colognePhonetic(word), first: phoneticFirstLetter(word) }
    if (cache.size >= PHONETIC_CACHE_LIMIT) cache.clear()
    cache.set(word, sound)
  }
  return sound
}

/** Whether two words sound alike ("Maier", "Meyer"). */
export function isPhoneticMatch(a: string, b: string): boolean {
  if (!a || !b || typeof a !== 'string' || typeof b !== 'string') return false
  const one = soundOf(a)
  const other = soundOf(b)
  return one.code !== '' && one.code === other.code && one.first !== '' && one.first === other.first
}
