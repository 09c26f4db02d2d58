export {
  type FilledWithdrawalTexts,
  type LegalSeller,
  renderWiderrufsbelehrung,
} from './legal/renderWiderrufsbelehrung'
export { resolveConsumerQuoteLegal } from './legal/resolveConsumerQuoteLegal'
export { isViesValid, resolveQuoteTaxTreatment } from './legal/resolveQuoteTaxTreatment'
export {
  applySelfHostedSignature,
  buildSelfHostedEnvelope,
  issueEnvelope,
} from './signature/envelope'
export {
  canTransitionQuoteStatus,
  QUOTE_LOCKED_STATUSES,
  QUOTE_STATUS,
  QUOTE_TERMINAL_STATUSES,
} from './statuses'
