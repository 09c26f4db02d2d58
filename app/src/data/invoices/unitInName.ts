import type { LineUnit } from './closedLists'

// Not every German word that ends so counts days: "Montag", "Montage", "Reportage".
const dayKinds = [
  'dreh',
  'nachdreh',
  'halb',
  'arbeits',
  'einsatz',
  'reise',
  'anreise',
  'abreise',
  'rückreise',
  'test',
  'vorbereitungs',
  'prep',
  'aufbau',
  'abbau',
  'lade',
  'proben',
  'miet',
  'leih',
  'foto',
  'shooting',
  'produktions',
  'studio',
  'schnitt',
  'zusatz',
].join('|')

const words: readonly (readonly [LineUnit, RegExp])[] = [
  ['day', new RegExp(`^(days?|(${dayKinds})?tage?|tages(satz|gage))$`)],
  ['hour', /^(hours?|hrs|std|\p{L}*stunden?|stundensatz)$/u],
  ['km', /^(km|kilomet(er|re)s?|kilometergeld)$/],
]

/**
 * The unit that the name of a line says, such as days for "Drehtage". What the name itself counts says nothing: a "kit for 3
 * days" is one kit.
 */
export function unitInName(name: string): LineUnit | undefined {
  const [title = ''] = name.split('\n')
  const withoutOrdinals = title.toLowerCase().replace(/\d+\.(?!\d)/g, '')
  const said = withoutOrdinals.match(/[\p{L}\p{N}]+/gu) ?? []
  for (const [place, word] of said.entries()) {
    const unit = words.find(([, pattern]) => pattern.test(word))?.[0]
    const isCounted = said.slice(Math.max(0, place - 2), place).some((before) => /^\d+$/.test(before))
    if (unit && !isCounted) return unit
  }
  return undefined
}
