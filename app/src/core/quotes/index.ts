export { hashQuote, signatureOf } from './hashQuote'
export { collectQuotePaper, makeQuotePdf } from './quotePaper'
export { keepTerms, readTerms } from './quoteTerms'
