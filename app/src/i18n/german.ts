import { buildDictionary, type Dictionary } from './lookup'

/** A module of its own, so that German texts load only when German is active. One part per namespace. */
const german = buildDictionary(
  import.meta.glob<Dictionary>('./de/*.json', { eager: true, import: 'default' }),
)
export default german
