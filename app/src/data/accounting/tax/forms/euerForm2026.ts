import type { EuerForm } from './euerForm2025'

export const euerForm2026: EuerForm = {
  year: 2026,
  source: 'E77 2026: not looked up yet',
  fields: {},
  standard: {},
}
