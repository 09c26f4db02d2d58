import { plainLetters } from './plainLetters'

const germanLetters: Record<string, string> = { ä: 'ae', ö: 'oe', ü: 'ue', ß: 'ss' }

/** A name as it stands in addresses: "Große Fahrt #2" becomes "grosse-fahrt-2"; "" where no letter is left. */
export const slugify = (name: string | null | undefined, longest: number): string =>
  plainLetters((name ?? '').normalize('NFC').toLowerCase())
    .replace(/[äöüß]/g, (letter) => germanLetters[letter] ?? letter)
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-+/, '')
    .slice(0, longest)
    .replace(/-+$/, '')
