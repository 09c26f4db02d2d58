/*
 * Derives a German-English word list from the interface dictionaries by pairing the texts that
 * share a key. `readWords` counts the pairs by German stem, keeps the commonest meaning of each
 * and appends the list written by hand. The virtual module exports the result as a Map whose keys
 * are stems, so a word must go through `germanStem` before it is looked up.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { germanStem } from '../src/features/documentation/lib/germanStem.ts'
import { textsByKey } from '../src/i18n/lookup.ts'

const moduleName = 'virtual:german-words'

function readTexts(language: 'de' | 'en') {
  const folder = fileURLToPath(new URL(`../src/i18n/${language}/`, import.meta.url))
  const files = readdirSync(folder).map((file) => [file, JSON.parse(readFileSync(folder + file, 'utf8'))])
  return textsByKey(Object.fromEntries(files))
}

/** What people say, and the application says otherwise. */
const spoken = {
  Packliste: 'gear list',
  Technikliste: 'gear list',
  Handy: 'phone',
  Netz: 'network',
  Sicherung: 'backup',
  Versehen: 'mistake',
  kaputt: 'broken',
  voll: 'full',
  leer: 'empty',
  verloren: 'lost',
  weg: 'lost',
  vergessen: 'forgotten',
  schicken: 'send',
  schreiben: 'write',
  veröffentlichen: 'publish',
}

/** What each German word is called most often where the application stands in English. */
function readWords(): [stem: string, english: string][] {
  const english = readTexts('en')
  const counts = new Map<string, Map<string, number>>()
  for (const [key, german] of Object.entries(readTexts('de'))) {
    const meaning = english[key]?.toLowerCase() ?? ''
    // Lets through a single German word of three or more letters whose English text has one to
    // three plain words. `Speichern` with `Save changes` passes, `Jetzt speichern` does not; a key
    // without English text gives an empty meaning and is skipped.
    if (!/^\p{L}{3,}$/u.test(german) || !/^[a-z]+([ -][a-z]+){0,2}$/.test(meaning)) continue
    const stem = germanStem(german)
    const meanings = counts.get(stem) ?? new Map<string, number>()
    // A stem paired twice with `cable` and once with `cord` holds 2 and 1, so `cable` wins below.
    counts.set(stem, meanings.set(meaning, (meanings.get(meaning) ?? 0) + 1))
  }
  const written = [...counts].flatMap(([stem, meanings]) => {
    // The sort is stable: with equal counts, the meaning met first wins.
    const [best] = [...meanings].sort((a, b) => b[1] - a[1])
    return best ? [[stem, best[0]] as [string, string]] : []
  })
  // The spoken words come last because a Map built from pairs keeps the last value of a repeated
  // key, so they override a counted meaning.
  return [
    ...written,
    ...Object.entries(spoken).map(([german, meaning]): [string, string] => [germanStem(german), meaning]),
  ]
}

/** The application's own dictionaries as a list of words, by which English documents answer German questions. */
export function germanWords(): Plugin {
  return {
    name: 'german-words',
    resolveId: (name) => (name === moduleName ? `\0${name}` : null),
    load: (id) =>
      id === `\0${moduleName}` ? `export default new Map(${JSON.stringify(readWords())})` : null,
  }
}
