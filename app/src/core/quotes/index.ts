export { collectQuotePaper, makeQuotePdf } from './quotePaper'
export { keepTerms, readTerms } from './quoteTerms'
