import { getLocale } from '@/i18n'
import { nationalNumber } from '../people'

/** "E-Mail 2: Adresse" and "Tel./Mobil" each say several words. */
const wordsIn = (heading: string): string[] => heading.toLowerCase().match(/\p{L}+/gu) ?? []

/** Crew lists also say whom to call in an emergency, and actors have an agency: those are other people. */
const ofOthers = /^(?:emergency|notfall|assisten|assistan|agent|agency|spouse|partner)/
const isLabel = /^(?:type?|label|display|angezeigt|name|mailing|fax|telefax|pager)/
const email = /mail(?:add?ress?e?)?$|^courriel$/
const mobile = /^(?:mobil|cell|handy|smartphone|natel|portable$)/
const phone =
  /(?:phones?|telefon|téléphone|telefono)$|^(?:tel|telnr|telefonn\p{L}+|festnetz\p{L}*|landline|rufnummer)$/u
const home = /^(?:home|privat)/

/** In which order the columns of a table reach somebody; undefined for those that say something else. */
type Rank = (words: readonly string[]) => number | undefined

const has = (words: readonly string[], pattern: RegExp) => words.some((word) => pattern.test(word))

const rankOfEmail: Rank = (words) => (has(words, email) ? 1 : undefined)

/** Mobile numbers first: those reach people on a shooting day. */
const rankOfPhone: Rank = (words) => {
  if (has(words, mobile)) return 0
  if (!has(words, phone)) return undefined
  return has(words, home) ? 2 : 1
}

function columnsBy(rankOf: Rank, headings: readonly string[]): number[] {
  const found = headings.flatMap((heading, column) => {
    const words = wordsIn(heading)
    const rank = has(words, ofOthers) || has(words, isLabel) ? undefined : rankOf(words)
    return rank === undefined ? [] : [{ column, rank }]
  })
  return found.toSorted((one, other) => one.rank - other.rank).map(({ column }) => column)
}

/** The columns with email addresses and with numbers, whatever a program or a person calls them, the best first. */
export const reachColumns = (headings: readonly string[]) => ({
  emails: columnsBy(rankOfEmail, headings),
  phones: columnsBy(rankOfPhone, headings),
})

/** How people part several numbers or addresses of one cell. A slash may also stand within a number. */
const separators = [/[\n;,|]|\s(?:oder|or|und|and)\s/, /\s\/\s/, /\//]
/** Address books on the web part them by colons. */
const partsOf = (cell: string, isWhole: (part: string) => boolean): string[] =>
  separators.reduce(
    (entries, separator) =>
      entries.flatMap((entry) => {
        const parts = entry.split(separator).map((part) => part.trim())
        return parts.every(isWhole) ? parts : entry.trim()
      }),
    cell.split(' ::: '),
  )

export const emailsIn = (cell: string): string[] => partsOf(cell, (part) => part.includes('@'))

/** German and Austrian mobile numbers without their zero. Those of Thailand, which begin with 66, are as long. */
const longMobile = /^(?:1[5-7]\d|6(?:5\d|6[0-57]|[7-9]\d))\d{8}$/

/**
 * Spreadsheets take a phone number without blanks for a sum, and its first zero is gone, or its plus. In German-speaking
 * countries no number of an area begins otherwise; those from abroad are longer, or as long as a mobile one.
 */
export function wholePhone(phone: string): string {
  if (!getLocale().startsWith('de') || !/^[1-9]\d{8,14}$/.test(phone)) return phone
  const isNational = phone.length < 11 || longMobile.test(phone)
  return (isNational ? '0' : '+') + phone
}

const isNumber = (text: string) => nationalNumber(text).length > 5

/** "0171/1234567" is one number, and so is "+49 (0)171/1234567": a code alone is none. */
export const phonesIn = (cell: string): string[] => partsOf(cell, isNumber).map(wholePhone)

/** What a column is called that holds both: "0171 1234567, ida@example.com". */
export const mixedHeaders = ['kontakt', 'kontaktdaten', 'contact', 'contactdetails', 'contactinfo']
const emailForm = /[^\s,;:|/<>()]+@[^\s,;:|/<>()]+/g
export const emailsAmong = (cell: string): string[] => cell.match(emailForm) ?? []
export const phonesAmong = (cell: string): string[] =>
  cell
    .replace(emailForm, '\n')
    .split(/[\n,;|]|\s\/\s/)
    .filter(isNumber)
    .flatMap(phonesIn)
