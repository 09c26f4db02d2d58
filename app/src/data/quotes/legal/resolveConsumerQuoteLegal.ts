import { dayNumber } from '@common/wallTime'
import type { Quote } from '@/data/records/customerQuotes'
import { followsEuropeanLaw } from './followsEuropeanLaw'
import { type LegalSeller, renderWiderrufsbelehrung } from './renderWiderrufsbelehrung'

const priceDeclaration = {
  de: 'Alle Preise sind Gesamtpreise. Sie enthalten alle Steuern und sonstigen Preisbestandteile.',
  en: 'All prices are total prices. They include all taxes and other charges.',
}

const longTerm = {
  de: 'Diese Miete dauert länger als ein Jahr. Bitte prüfen Sie Laufzeit und Gesamtpreis, bevor Sie zusagen.',
  en: 'This rental lasts longer than a year. Please check its duration and total price before you accept.',
}

export const legalLanguageOf = ({ language }: Pick<Quote, 'language'>) => (language === 'en' ? 'en' : 'de')

const filledTexts = (seller: LegalSeller, language: 'de' | 'en') => {
  try {
    return renderWiderrufsbelehrung(seller, language)
  } catch {
    return null // the paper says that the seller's data are missing
  }
}

const lastsOverAYear = ({ contractType = 'mietvertrag', ...quote }: Quote): boolean =>
  contractType === 'mietvertrag' &&
  dayNumber(quote.leistungsdatumEnd) - dayNumber(quote.leistungsdatumStart) + 1 > 365

/** All that is different when the customer is a consumer. */
export function resolveConsumerQuoteLegal(quote: Quote, seller: LegalSeller | null | undefined) {
  const isConsumer = quote.customerSnapshot?.customerType === 'consumer'
  const language = legalLanguageOf(quote)
  const mayWithdraw = isConsumer && followsEuropeanLaw(quote, seller?.countryCode)
  const texts = mayWithdraw && seller ? filledTexts(seller, language) : null
  const isLong = lastsOverAYear(quote)
  return {
    isConsumer,
    requiresWiderrufsbelehrung: mayWithdraw,
    forceGrossDisplay: isConsumer,
    requiresPaymentMethodDisclosure: isConsumer,
    requiresLieferbeschraenkungDisclosure: isConsumer,
    requiresRetrievablePdfLink: isConsumer,
    widerrufsbelehrung: texts?.widerrufsbelehrung ?? null,
    musterWiderrufsformular: texts?.musterWiderrufsformular ?? null,
    longTermWarning: { active: isLong, text: isLong ? longTerm : null },
    additionalPriceDeclaration: isConsumer ? priceDeclaration[language] : null,
  }
}
