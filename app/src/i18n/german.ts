import type { Dictionary } from './lookup'

/** A module of its own, so that German texts load only when German is active. */
export const namespaces = import.meta.glob<Dictionary>('./de/*.json', { eager: true, import: 'default' })
