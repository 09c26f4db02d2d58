import { legalForm } from '@/shared/utils/legalForm'
import { matchesOwnName } from './ownNames'
import type { Found } from './receiptFields'

const heading =
  /^\W*(?:(?:taxi[ -]?)?quittung|rechnung|beleg|bon|kassenbon|kassenbeleg|kundenbeleg|bewirtungsbeleg|kopie|duplikat|gutschrift|receipt|invoice|tax invoice|sales receipt|customer copy|copy|credit note|willkommen|herzlich willkommen|welcome|vielen dank|thank you|datum|date|seite|page)(?!\p{L})/iu
/** "Do, 31. Dezember 2026", whose dot is often read as a comma, and "December 31, 2026". */
const writtenDay =
  /^(?:\p{L}{2,10}[.,]* )?(?:\d{1,2}[.,]* ?)?(?:jan|feb|mär|mar|apr|mai|may|jun|jul|aug|sept?|okt|oct|nov|dez|dec)(?:r?uary?|z|ch|il|[eiy]|ust|o?ber|em?ber)?[.,]* ?(?:\d{1,2}[.,]* )?\d{4}$/iu
const price = /\d[.,]\d{2}(?![.,]?\d)/
const squeeze = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]/gu, '')

/** Whether a text names somebody, however their name is spaced. "Wenn alles passt" names no "Enna". */
function doesName(text: string, vendor: string): boolean {
  const letters = [...squeeze(vendor)].join('[^\\p{L}\\p{N}]*')
  return new RegExp(`(?<![\\p{L}\\p{N}])${letters}(?![\\p{L}\\p{N}])`, 'iu').test(text)
}

/** A line without the specks that the recognition takes for signs. */
const clean = (line: string) =>
  line
    .replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}.)]+$/gu, '')
    .replace(/\s+/g, ' ')
    .slice(0, 120)

/** Letters name their sender in one line: "Kranich GmbH · Hafenstr. 12 · 20457 Hamburg". */
const addressBehind = /\s*(?:[·•|,]|\s[-–—])\s(?=.*\d).*$/u

export function extractVendor(
  lines: readonly string[],
  ownNames: readonly string[],
  knownVendors: readonly string[],
): Found<string> | undefined {
  const text = lines.join(' ')
  const known = knownVendors
    .filter((vendor) => squeeze(vendor).length >= 4 && doesName(text, vendor))
    .filter((vendor) => !matchesOwnName(vendor, ownNames))
    .sort((a, b) => b.length - a.length)[0]
  if (known) return { value: known, confidence: 0.9 }

  const firstPrice = lines.findIndex((line) => price.test(line))
  const names = lines
    .slice(0, firstPrice < 0 ? lines.length : firstPrice)
    .flatMap((line) => line.split(/\s{2,}/)) // Beside a letterhead stands a date, or an address.
    .map(clean)
    .filter((line) => /\p{L}{3}/u.test(line) && !heading.test(line) && !writtenDay.test(line))
    .map((line) => line.replace(addressBehind, ''))
    .filter((line) => !matchesOwnName(line, ownNames))
  const company = names.find((line) => legalForm.test(line))
  // Nobody has seen this name before, and specks are read as short words.
  if (company) return { value: company, confidence: /\p{L}{4}/u.test(company) ? 0.8 : 0.5 }
  return names[0] ? { value: names[0], confidence: 0.6 } : undefined
}
