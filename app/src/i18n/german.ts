import { type Dictionary, textsByKey } from './lookup'

/** All German texts, for development and tests. A build parts them by the pages that show them. */
export default textsByKey(import.meta.glob<Dictionary>('./de/*.json', { eager: true, import: 'default' }))
