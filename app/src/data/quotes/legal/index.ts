// A door of its own: the worker that prints quotes needs these texts, and nothing of projects and timesheets.
export { followsEuropeanLaw } from './followsEuropeanLaw'
export type { LegalSeller } from './renderWiderrufsbelehrung'
export { resolveConsumerQuoteLegal } from './resolveConsumerQuoteLegal'
export { isViesValid, resolveQuoteTaxTreatment } from './resolveQuoteTaxTreatment'
