export {
  type FilledWithdrawalTexts,
  type LegalSeller,
  renderWiderrufsbelehrung,
} from './legal/renderWiderrufsbelehrung'
export { resolveConsumerQuoteLegal } from './legal/resolveConsumerQuoteLegal'
export { isViesValid, resolveQuoteTaxTreatment } from './legal/resolveQuoteTaxTreatment'
export {
  canTransitionQuoteStatus,
  QUOTE_LOCKED_STATUSES,
  QUOTE_STATUS,
  QUOTE_TERMINAL_STATUSES,
} from './statuses'
