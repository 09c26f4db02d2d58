// Reads a rental house’s quote and compares it with the gear list.

export { compareWithGearList } from './compareWithGearList'
export {
  generateComparisonReport,
  matchQuoteItemsToProject,
  type ProjectItem,
  type QuoteComparisonReport,
  type QuoteItemMatch,
} from './quoteParser'
export { linesBelowSums, readQuoteText } from './readQuoteText'
export { type QuoteItemCheck, validateQuoteItemsAgainstLibrary } from './validateQuoteItems'
export { withOffer, withOfferForNew } from './withOffer'
export { withQuotedPrices } from './withQuotedPrices'
