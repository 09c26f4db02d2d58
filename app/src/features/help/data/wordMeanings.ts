import { tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import { englishWords, germanWords, sideWords } from './everydayWords'
import { stemOf } from './wordStems'

/** What several small words say together, which alone say nothing. */
const idioms: Readonly<Record<string, readonly (readonly [RegExp, string])[]>> = {
  de: [
    [/\bgibt(s| es)( \S+){0,2} nicht\b/giu, 'fehlt'],
    [/\bbezahlt (ge)?macht\b|\bmacht sich( \S+)? bezahlt\b/giu, 'amortisiert'],
    [/\bimmer (und immer )?wieder\b/giu, 'wiederholen'],
    [/\bwieder (da|hier)\b/giu, 'zurück'],
    [/\b(keine ahnung|(ich )?(weiß|weiss|versteh|verstehe) nicht)\b/giu, ' '],
    [/\b(geht|tut|läuft|klappt|will)( \S+)? nicht\b/giu, 'funktioniert nicht'],
    [/\b(hat|haben|habe)( \S+)? zeit\b|\bzeit (hat|haben|habe)\b/giu, 'verfügbar'],
    [/\b(noch |nicht |nix |nichts |nie )+bezahlt\b|\bzahlt( \S+)? nicht\b/giu, 'überfällig'],
    [/\bfinde\b(.*) nicht( mehr)?\b/giu, 'suche verschwunden$1'],
  ],
  en: [
    [/\b(does ?n[o']?t exist|(is ?n[o']?t|not) (there|listed))\b/giu, 'missing'],
    [/\b(over and over|again and again)( again)?\b/giu, 'repeat'],
    [/\btoo (many|much)\b/giu, 'too'],
    [/\b(no (idea|clue)|(do ?n[o']?t|not) (know|sure|understand))\b/giu, ' '],
    [/\b(does ?n[o']?t|won'?t|is ?n[o']?t|not)( \S+)? (work|working|turn on|start|open)\b/giu, 'not working'],
    [/\b(has|have|got) (\S+ )?time\b/giu, 'available'],
    [/\b(can'?t|cannot) find\b/giu, 'search disappeared'],
    [/\b(log|sign) ?(me )?in\b/giu, 'login'],
    [/\b(not|never|hasn'?t|haven'?t|didn'?t|won'?t)( \S+)? pa(y|id|yed)\b/giu, 'overdue'],
  ],
}

export const withoutIdioms = (question: string, lang: string): string =>
  (idioms[lang] ?? []).reduce((text, [idiom, meaning]) => text.replace(idiom, meaning), question)

const stemsIn = (text: string): string[] => tokenizeSearchQuery(text).map(stemOf)

const sideStems = new Set(stemsIn(sideWords))

export const isSideWord = (stem: string): boolean => sideStems.has(stem)

export type Meanings = ReadonlyMap<string, ReadonlySet<string>>

function readTable(table: string): Meanings {
  const meanings = new Map<string, Set<string>>()
  for (const line of table.trim().split('\n')) {
    const stems = stemsIn(line)
    for (const stem of stems) meanings.set(stem, new Set([...(meanings.get(stem) ?? []), ...stems]))
  }
  return meanings
}

const tables: Readonly<Record<string, string>> = { de: germanWords, en: englishWords }
const known = new Map<string, Meanings>()

/** The stems of all words for the same thing, by the stem of each. */
export function meaningsIn(lang: string): Meanings {
  const meanings = known.get(lang) ?? readTable(tables[lang] ?? englishWords)
  known.set(lang, meanings)
  return meanings
}

/** Everyday words, by which typing errors are seen. */
export const everydayTextIn = (lang: string): string => `${tables[lang] ?? englishWords} ${sideWords}`
