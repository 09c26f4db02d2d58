import { exemptionNote } from '@common/sales/exemptionNote'
import { dayMs } from '@common/wallTime'
import type { Quote } from '@/data/records/customerQuotes'
import { legalLanguageOf } from './resolveConsumerQuoteLegal'

const treatments = ['standard', 'kleinunternehmer', 'reverse_charge', 'outside_eu'] as const

/** An answer of VIES counts for so many days. */
const viesDays = 30

const texts = {
  de: {
    validated: (id: string, date: string) => `USt-IdNr. ${id} validiert via VIES am ${date}`,
    warning: 'VIES nicht erreichbar — manuelle Verifikation empfohlen',
  },
  en: {
    validated: (id: string, date: string) => `VAT-ID ${id} validated via VIES on ${date}`,
    warning: 'VIES unreachable — manual verification recommended',
  },
}

/** Whether the customer's VAT id was known to be right when the quote was sent; for a draft, now. */
export function isViesValid({ viesValidatedAt, sentAt }: Quote, now = Date.now()): boolean {
  const asked = Date.parse(viesValidatedAt ?? '')
  const sent = Date.parse(sentAt ?? '') || now
  return Number.isFinite(asked) && sent - asked <= viesDays * dayMs
}

/** What a quote says about tax, and why it charges none by the law of its seller's country. */
export function resolveQuoteTaxTreatment(quote: Quote, lawOf?: string) {
  const treatment = treatments.find((known) => known === quote.taxTreatment) ?? 'standard'
  const language = legalLanguageOf(quote)
  const { ustIdNr = '', countryCode: buyerCountry } = quote.customerSnapshot ?? {}
  const { intraCommunityKind } = quote
  const needsVies = treatment === 'reverse_charge' && !!ustIdNr.trim()
  const isValid = needsVies && isViesValid(quote)
  const date = () =>
    new Date(quote.viesValidatedAt ?? '').toLocaleDateString(language === 'en' ? 'en-GB' : 'de', {
      dateStyle: 'long',
      timeZone: 'Europe/Berlin',
    })
  return {
    treatment,
    suppressVat: treatment !== 'standard',
    exemptionNote: exemptionNote(
      { taxTreatment: treatment, intraCommunityKind, buyerCountry, lawOf },
      language,
    ),
    requiresViesValidation: needsVies,
    viesValidatedAt: quote.viesValidatedAt ?? null,
    viesFootnote: isValid ? texts[language].validated(ustIdNr, date()) : null,
    viesWarning: needsVies && !isValid ? texts[language].warning : null,
    // A paper across a border has to name both numbers.
    displaySellerUstIdNr: treatment === 'reverse_charge' || treatment === 'outside_eu',
  }
}
