export type { AiFailure } from './answers'
export type { AiImportRow, AiImportSurface } from './inbox/aiImportRow'
export { aiProviders, modelOf } from './providers'
export { type BriefFields, normalizeBrief } from './reading/brief'
export {
  invoiceOfHeader,
  readImportedInvoice,
} from './reading/invoiceHeader'
export {
  manualQuotePromptInstructions,
  parseRentalQuoteWithAi,
  readImportedQuote,
  readQuoteJson,
} from './reading/quote'
export { readImportedReceipt } from './reading/receipt'
export { getUnlockedKey } from './services/aiCredentialStore'
export { imageFileToAiImage } from './services/aiImage'
export { type AskAi, createAskAi, testAiKey } from './services/askAi'
